import { member } from '../base/access.ts'
import { route } from '../base/route.ts'
import { endpointTest } from './input.ts'
import { runEndpointTest } from './run.ts'

export const endpointTestRoutes = [
  route('POST /api/workspaces/:workspaceId/endpoint-tests/execute', member, {
    long: 'BODY',
    largeBody: true,
    body: endpointTest,
    prepare: ({ user, body, services }) =>
      runEndpointTest(user.id, body, services.outside.privateAddresses),
  }),
]
