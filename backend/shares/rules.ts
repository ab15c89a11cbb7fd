import type { Id } from '../../contract/api/common.ts'
import type { ShareSourceType } from '../../contract/api/shares.ts'
import { findAccount } from '../accounts/queries.ts'
import { recordActivity } from '../activities/rules.ts'
import type { Membership } from '../base/access.ts'
import type { Change } from '../base/change.ts'
import { list, type Reader } from '../base/database.ts'
import { newToken } from '../base/secrets.ts'
import { fill } from '../base/text.ts'
import { notify, withdrawNotifications } from '../notifications/rules.ts'
import { requireShareable } from './access.ts'
import { shareFailure } from './failures.ts'
import { forgetVersions, receiversByShare } from './receivers.ts'
import { describeSource } from './source.ts'

export type NewShare = Target & {
  readonly publishedDocumentIds: readonly Id[]
  readonly sourceType: ShareSourceType
}

type Target =
  | { readonly targetType: 'USER'; readonly targetEmail: string }
  | { readonly targetType: 'WORKSPACE'; readonly targetWorkspaceId: Id }

export interface Shared {
  readonly targetLabel: string
  readonly createdCount: number
  readonly skippedCount: number
  /** Who is to hear of it by mail; nobody when nothing is new. */
  readonly mailTo: readonly string[]
}

/** Offers documents to somebody. What they have already, or still have to answer, is left alone. */
export function shareDocuments(sharer: Change & Membership, sent: NewShare): Shared {
  const { database, now, send, user, workspace } = sharer
  const documents = requireShareable(sharer, sent.publishedDocumentIds)
  const { email, workspaceId, label, ...recipient } = requireRecipient(sharer, sent)
  const known = new Set(
    database.all<{ id: Id }>`
      SELECT published_document_id AS id FROM direct_shares
      WHERE target_email IS ${email} AND target_workspace_id IS ${workspaceId}
        AND status IN ('PENDING', 'ACCEPTED')`.map((row) => row.id),
  )
  const fresh = documents.filter(({ publishedDocumentId }) => !known.has(publishedDocumentId))
  const request = newToken()
  for (const { publishedDocumentId } of fresh) {
    database.run`
      INSERT INTO direct_shares (request, published_document_id, source_type, target_email,
        target_workspace_id, shared_by, shared_at)
      VALUES (${request}, ${publishedDocumentId}, ${sent.sourceType}, ${email}, ${workspaceId},
        ${user.id}, ${now})`
  }
  const result = {
    targetLabel: label,
    createdCount: fresh.length,
    skippedCount: documents.length - fresh.length,
  }
  const [lead] = fresh
  if (!lead) return { ...result, mailTo: [] }

  const { title } = describeSource(sent.sourceType, fresh)
  const isCategory = sent.sourceType === 'CATEGORY'
  notify(sharer, recipient.userIds, {
    subject: requestSubject(request),
    type: 'PENDING_SHARE_REQUESTED',
    title,
    message: isCategory
      ? fill('{0}님이 카테고리 문서 {1}건의 공유를 요청했습니다.', user.displayName, fresh.length)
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
  send.toTeam('share-management-updated', { workspaceId: workspace.id })
  return { ...result, mailTo: recipient.mailTo }
}

/** Takes shares back, answered or not. The recipients lose what no other share brings them. */
export function revokeShares(
  change: Change & Pick<Membership, 'workspace'>,
  shareIds: readonly Id[],
): number {
  const { database, workspace } = change
  const shares = database.all<SharePlace>`
    SELECT shares.id, request, published_document_id AS publishedDocumentId,
      workspace_id AS sourceWorkspaceId
    FROM direct_shares AS shares
      JOIN published_documents AS published ON published.id = published_document_id
    WHERE workspace_id = ${workspace.id}
      AND shares.id IN (SELECT value FROM json_each(${list(shareIds)}))`
  const receivers = receiversByShare(
    database,
    shares.map(({ id }) => id),
  )
  for (const { id } of shares) database.run`DELETE FROM direct_shares WHERE id = ${id}`
  for (const { publishedDocumentId } of shares) forgetVersions(change, publishedDocumentId)
  tellSettled(change, shares, receivers)
  return shares.length
}

export interface SharePlace {
  readonly id: Id
  readonly request: string
  readonly publishedDocumentId: Id
  readonly sourceWorkspaceId: Id
}

/** Tells both sides that these shares were answered or taken back. */
export function tellSettled(
  change: Change,
  shares: readonly SharePlace[],
  receivers: readonly { readonly userId: Id }[],
) {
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
  send.notifications([...new Set(receivers.map(({ userId }) => userId))])
}

function requestSubject(request: string): string {
  return `share:${request}`
}

interface Recipient {
  readonly label: string
  readonly email: string | null
  readonly workspaceId: Id | null
  /** Those who may answer: their accounts and their addresses. */
  readonly userIds: readonly Id[]
  readonly mailTo: readonly string[]
}

/** An address needs no account yet: the offer waits for whoever signs up with it. */
function requireRecipient(
  { database, workspace }: { readonly database: Reader } & Pick<Membership, 'workspace'>,
  target: Target,
): Recipient {
  if (target.targetType === 'USER') {
    const email = target.targetEmail
    const account = findAccount(database, email)
    const userIds = account ? [account.id] : []
    return { label: email, email, workspaceId: null, userIds, mailTo: [email] }
  }
  const workspaceId = target.targetWorkspaceId
  if (workspaceId === workspace.id) throw shareFailure('OWN_WORKSPACE')
  const found = database.one<{ name: string }>`
    SELECT name FROM workspaces WHERE id = ${workspaceId} AND NOT sample`
  if (!found) throw shareFailure('TARGET_NOT_FOUND')
  const admins = database.all<{ id: Id; username: string }>`
    SELECT accounts.id, username FROM members JOIN accounts ON accounts.id = user_id
    WHERE workspace_id = ${workspaceId} AND role = 'ADMIN' ORDER BY members.id`
  return {
    label: found.name,
    email: null,
    workspaceId,
    userIds: admins.map(({ id }) => id),
    mailTo: admins.map(({ username }) => username),
  }
}
