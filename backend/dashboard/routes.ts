import { member } from '../base/access.ts'
import { route } from '../base/route.ts'
import { readSummary } from './summary.ts'

export const dashboardRoutes = [
  route('GET /api/workspaces/:workspaceId/dashboard-summary', member, (call) =>
    readSummary(call.database, call),
  ),
]
