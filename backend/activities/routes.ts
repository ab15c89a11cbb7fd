import { member } from '../base/access.ts'
import { route } from '../base/route.ts'
import { listActivities } from './queries.ts'
import { readSummary } from './summary.ts'

export const activityRoutes = [
  route('GET /api/workspaces/:workspaceId/dashboard-summary', member, (call) =>
    readSummary(call.database, call),
  ),

  route('GET /api/workspaces/:workspaceId/activities', member, ({ database, workspace, ...call }) =>
    listActivities(database, workspace.id, call.member.role === 'ADMIN' ? null : call.user.id),
  ),
]
