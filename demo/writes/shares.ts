import type { DirectShareRequest, DirectShareResult } from '../../contract/api/shares.ts'
import { findDemoDocumentByPublishedId } from '../answers/published.ts'
import type { StoredShare } from '../records.ts'
import { store } from '../store.ts'
import { NO_MAIL } from '../story/names.ts'
import { PARTNER_TARGET } from '../story/shares.ts'

/** The requests stay unanswered. The partner's is the only other workspace, so any id means it. */
export function shareDemoDocuments({
  publishedDocumentIds,
  sourceType,
  targetEmail,
}: DirectShareRequest): DirectShareResult {
  const target = targetEmail ? userTarget(targetEmail) : PARTNER_TARGET
  const { targetType, targetLabel } = target
  const sent = store.directShares.filter((share) => share.targetLabel === targetLabel)
  const firstId = Math.max(...store.directShares.map(({ shareId }) => shareId)) + 1
  const created = publishedDocumentIds
    .map(findDemoDocumentByPublishedId)
    .filter(({ id }) => sent.every((share) => share.sourceDocumentId !== id))
    .map(
      ({ id }, index): StoredShare => ({
        ...target,
        shareId: firstId + index,
        shareStatus: 'PENDING',
        sourceType,
        sourceDocumentId: id,
        sharedAt: new Date().toISOString(),
      }),
    )
  store.directShares = [...store.directShares, ...created]
  return {
    targetType,
    targetLabel,
    createdCount: created.length,
    skippedCount: publishedDocumentIds.length - created.length,
    mailSent: false,
    mailStatusMessage: created.length > 0 ? NO_MAIL : null,
  }
}

function userTarget(email: string) {
  return {
    targetType: 'USER',
    targetLabel: email,
    targetWorkspaceId: null,
    targetWorkspaceName: null,
    targetUsername: email,
    targetDisplayName: null,
  } as const
}
