import type { DirectShare } from '../../../contract/api/shares.ts'
import type { Workspace } from '../../../contract/api/workspaces.ts'
import { groupBy } from '../../../contract/groupBy.ts'
import { deliveryTime, shareTimeMillis } from '../../core/display/shareStatus.ts'
import { canManageSharing } from '../../core/workspaces/access.ts'

export type DeliveryFilter = 'ALL' | 'PENDING' | 'ACCEPTED'

/** What one recipient was given. */
export interface DeliveryGroup {
  readonly latest: DirectShare
  readonly documentCount: number
}

export function showsDeliveries(workspace: Workspace): boolean {
  return canManageSharing(workspace) || workspace.sampleWorkspace
}

export function deliveryTargetKey(share: DirectShare): string {
  return `${share.targetType}:${share.targetWorkspaceId ?? share.targetUsername ?? share.targetLabel}`
}

/** The recipient served last comes first. A group knows only of the shares that pass the filter. */
export function groupDeliveries(
  shares: readonly DirectShare[],
  filter: DeliveryFilter,
  search: string,
): DeliveryGroup[] {
  const term = search.trim().toLowerCase()
  const newestFirst = shares
    .filter(({ shareStatus }) => filter === 'ALL' || shareStatus === filter)
    .filter(({ targetLabel, title, endpoint }) =>
      [targetLabel, title, endpoint].join(' ').toLowerCase().includes(term),
    )
    .map((share) => ({ share, time: shareTimeMillis(deliveryTime(share)) }))
    .sort((a, b) => b.time - a.time)
    .map(({ share }) => share)
  return [...groupBy(newestFirst, deliveryTargetKey).values()].map((group) => ({
    latest: group[0],
    documentCount: new Set(group.map((share) => share.sourceDocumentId)).size,
  }))
}
