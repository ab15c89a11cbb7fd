import { member } from '../http/access.ts'
import { route } from '../http/route.ts'
import { readSummary } from './summary.ts'

export const dashboardRoutes = [
  route('GET /api/workspaces/:workspaceId/dashboard-summary', member, (call) =>
    readSummary(call.database, call),
  ),
]
