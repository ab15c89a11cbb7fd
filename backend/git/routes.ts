import type { GitAutomationSummary } from '../../contract/api/git.ts'
import { member } from '../base/access.ts'
import { route } from '../base/route.ts'

/** Nothing can be connected yet. */
const NOTHING_CONNECTED: GitAutomationSummary = {
  enabled: false,
  githubReady: false,
  bitbucketReady: false,
  canManage: false,
  branchCount: 0,
  repositories: [],
  connections: [],
}

export const gitRoutes = [
  route('GET /api/workspaces/:workspaceId/git-automation', member, () => NOTHING_CONNECTED),
]
