import type { Id } from '../../contract/api/common.ts'
import type { DashboardSummary } from '../../contract/api/dashboard.ts'
import type { Reader } from '../base/database.ts'

type ShareCounts = Pick<
  DashboardSummary,
  | 'receivedDocumentCount'
  | 'receivedUpdateCount'
  | 'pendingReceivedShareRequestCount'
  | 'activePublicLinkCount'
>

/** What the user has received in this workspace, and the workspace's links. There are none of either yet. */
export function countShares(_database: Reader, _workspaceId: Id, _userId: Id): ShareCounts {
  return {
    receivedDocumentCount: 0,
    receivedUpdateCount: 0,
    pendingReceivedShareRequestCount: 0,
    activePublicLinkCount: 0,
  }
}
