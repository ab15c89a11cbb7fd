import { member } from '../base/access.ts'
import { route } from '../base/route.ts'
import { listMembers } from './queries.ts'

export const workspaceRoutes = [
  route('GET /api/workspaces/:workspaceId/members', member, ({ database, workspace }) =>
    listMembers(database, workspace.id),
  ),
]
