import type { Id } from '../../contract/api/common.ts'
import type { ShareSourceType } from '../../contract/api/shares.ts'
import { recordActivity } from '../activities/rules.ts'
import type { Change } from '../base/change.ts'
import { newToken } from '../base/secrets.ts'
import { fill } from '../base/text.ts'
import { list } from '../database/database.ts'
import type { Membership } from '../http/access.ts'
import { forgetVersions, tellReceivers } from '../notifications/receivers.ts'
import { notify, withdrawNotifications } from '../notifications/rules.ts'
import type { Publication } from '../published/queries.ts'
import { requireShareable } from './access.ts'
import { type Recipient, requireRecipient, type Target } from './recipient.ts'
import { describeSource } from './source.ts'

type Sharer = Change & Membership

type NewShare = Target & {
  readonly publishedDocumentIds: readonly Id[]
  readonly sourceType: ShareSourceType
}

export interface Shared {
  readonly targetLabel: string
  readonly createdCount: number
  readonly skippedCount: number
  /** Who is to hear of it by mail; nobody when nothing is new. */
  readonly mailTo: readonly string[]
}

/** Offers documents to somebody. What they have already, or still have to answer, is left alone. */
export function shareDocuments(sharer: Sharer, sent: NewShare): Shared {
  const { database, now, send, user, workspace } = sharer
  const documents = requireShareable(sharer, sent.publishedDocumentIds)
  const recipient = requireRecipient(sharer, sent)
  const { email, workspaceId } = recipient
  const known = new Set(
    database.all<{ id: Id }>`
      SELECT published_document_id AS id FROM direct_shares
      WHERE (target_email = ${email} OR target_workspace_id = ${workspaceId})
        AND status IN ('PENDING', 'ACCEPTED')`.map((row) => row.id),
  )
  const fresh = documents.filter(({ publishedDocumentId }) => !known.has(publishedDocumentId))
  const request = newToken()
  database.run`
    INSERT INTO direct_shares (request, published_document_id, source_type, target_email,
      target_workspace_id, shared_by, shared_at)
    SELECT ${request}, value, ${sent.sourceType}, ${email}, ${workspaceId}, ${user.id}, ${now}
    FROM json_each(${list(fresh.map((document) => document.publishedDocumentId))})`
  if (fresh.length > 0) {
    announceRequest(sharer, request, recipient, sent.sourceType, fresh)
    send.toTeam('share-management-updated', { workspaceId: workspace.id })
  }
  return {
    targetLabel: recipient.label,
    createdCount: fresh.length,
    skippedCount: documents.length - fresh.length,
    mailTo: fresh.length > 0 ? recipient.mailTo : [],
  }
}

function announceRequest(
  sharer: Sharer,
  request: string,
  { label, workspaceId, userIds }: Recipient,
  sourceType: ShareSourceType,
  documents: readonly Publication[],
) {
  const { now, user, workspace } = sharer
  const [lead] = documents
  if (!lead) return
  const { title } = describeSource(sourceType, documents)
  const isCategory = sourceType === 'CATEGORY'
  notify(sharer, userIds, {
    subject: requestSubject(request),
    type: 'PENDING_SHARE_REQUESTED',
    title,
    message: isCategory
      ? fill(
          '{0}님이 카테고리 문서 {1}건의 공유를 요청했습니다.',
          user.displayName,
          documents.length,
        )
      : fill('{0}님이 문서 공유를 요청했습니다.', user.displayName),
    targetWorkspaceId: workspaceId,
    sourceDocumentId: lead.sourceDocumentId,
    publishedDocumentId: lead.publishedDocumentId,
    versionNumber: lead.versionNumber,
    publishedAt: now,
  })
  recordActivity(sharer, workspace.id, sharer, {
    kind: 'SHARED',
    title: [label, isCategory ? title : `${title} v${lead.versionNumber}`].join(' · '),
  })
  if (workspaceId !== null) {
    recordActivity(sharer, workspaceId, sharer, { kind: 'SHARE_REQUEST_RECEIVED', title })
  }
}

/** Takes shares back, answered or not. The recipients lose what no other share brings them. */
export function revokeShares(
  change: Change & Pick<Membership, 'workspace'>,
  shareIds: Iterable<Id>,
): number {
  const { database, workspace } = change
  const shares: SharePlace[] = []
  for (const id of shareIds) {
    const share = database.one<SharePlace>`
      SELECT shares.id, request, published_document_id AS publishedDocumentId,
        workspace_id AS sourceWorkspaceId
      FROM direct_shares AS shares
        JOIN published_documents AS published ON published.id = published_document_id
      WHERE workspace_id = ${workspace.id} AND shares.id = ${id}`
    if (!share) continue
    tellReceivers(change, [id])
    database.run`DELETE FROM direct_shares WHERE id = ${id}`
    forgetVersions(change, share.publishedDocumentId)
    shares.push(share)
  }
  tellSettled(change, shares)
  return shares.length
}

export interface SharePlace {
  readonly id: Id
  readonly request: string
  readonly publishedDocumentId: Id
  readonly sourceWorkspaceId: Id
}

/** Tells the senders that these shares were answered or taken back, and ends requests with nothing left. */
export function tellSettled(change: Change, shares: readonly SharePlace[]) {
  const { database, send } = change
  const requests = [...new Set(shares.map(({ request }) => request))]
  const open = database.all<{ request: string }>`
    SELECT DISTINCT request FROM direct_shares
    WHERE request IN (SELECT value FROM json_each(${list(requests)})) AND status = 'PENDING'`
  const waiting = new Set(open.map(({ request }) => request))
  withdrawNotifications(
    change,
    requests.filter((request) => !waiting.has(request)).map(requestSubject),
  )
  for (const workspaceId of new Set(shares.map((share) => share.sourceWorkspaceId))) {
    send.toTeam('share-management-updated', { workspaceId })
  }
}

function requestSubject(request: string): string {
  return `share:${request}`
}
