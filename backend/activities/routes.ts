import { member } from '../http/access.ts'
import { route } from '../http/route.ts'
import { listActivities } from './queries.ts'

export const activityRoutes = [
  route('GET /api/workspaces/:workspaceId/activities', member, ({ database, workspace, ...call }) =>
    listActivities(database, workspace.id, call.member.role === 'ADMIN' ? null : call.user.id),
  ),
]
