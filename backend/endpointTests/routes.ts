import { member } from '../http/access.ts'
import { callerOf, route } from '../http/route.ts'
import { endpointTest } from './input.ts'
import { writeResult } from './result.ts'
import { runEndpointTest } from './run.ts'

export const endpointTestRoutes = [
  route('POST /api/workspaces/:workspaceId/endpoint-tests/execute', member, {
    long: 'BODY',
    largeBody: true,
    body: endpointTest,
    answer: async ({ user, body, services, request }) => {
      const answer = await runEndpointTest(user.id, body, services.outside.privateAddresses)
      // Several may end at once, and their user may take none of them.
      const write = () => writeResult(answer)
      return services.turns.takeTurn('test results', callerOf(request), write)
    },
  }),
]
