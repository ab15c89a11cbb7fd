import type { DashboardSummary } from '../../contract/api/dashboard.ts'
import type { Reader } from '../database/database.ts'
import type { Membership } from '../http/access.ts'
import { countReceived, countRequests, viewpointIn } from '../received/queries.ts'

type ShareCounts = Pick<
  DashboardSummary,
  | 'receivedDocumentCount'
  | 'receivedUpdateCount'
  | 'pendingReceivedShareRequestCount'
  | 'activePublicLinkCount'
>

/** What the member has received, looking from this workspace, and the workspace's own links. */
export function countShares(database: Reader, membership: Membership): ShareCounts {
  const viewpoint = viewpointIn(membership)
  const received = countReceived(database, viewpoint)
  return {
    receivedDocumentCount: received.documents,
    receivedUpdateCount: received.updates,
    pendingReceivedShareRequestCount: countRequests(database, viewpoint),
    activePublicLinkCount: database.count`
      SELECT count(*) FROM public_links
      WHERE workspace_id = ${membership.workspace.id} AND revoked_at IS NULL`,
  }
}
