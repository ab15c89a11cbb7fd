import type { Id } from '../../contract/api/common.ts'
import { groupBy } from '../../contract/groupBy.ts'
import { recordActivity } from '../activities/rules.ts'
import type { Change } from '../base/change.ts'
import { list, type Reader } from '../database/database.ts'
import type { Membership } from '../http/access.ts'
import { notify } from './rules.ts'

/** Who has to read anew what they received when something about these documents changes. */
export function receiversOf(database: Reader, publishedDocumentIds: readonly Id[]): readonly Id[] {
  const shares = database.all<{ id: Id }>`
    SELECT id FROM direct_shares
    WHERE published_document_id IN (SELECT value FROM json_each(${list(publishedDocumentIds)}))
      AND status <> 'DECLINED'`
  const receivers = receiversByShare(
    database,
    shares.map((share) => share.id),
  )
  return [...new Set(receivers.map(({ userId }) => userId))]
}

/** Has everybody whom these shares name read anew what they received. */
export function tellReceivers({ database, send }: Change, shareIds: readonly Id[]) {
  send.notifications(receiversByShare(database, shareIds).map(({ userId }) => userId))
}

interface Receiver {
  readonly userId: Id
  /** Through which workspace; null when it was shared with the user directly. */
  readonly workspaceId: Id | null
}

/** Everybody whom these shares name. Who got something directly comes last. */
function receiversByShare(database: Reader, shareIds: readonly Id[]): readonly Receiver[] {
  return database.all<Receiver>`
    SELECT DISTINCT coalesce(accounts.id, members.user_id) AS userId,
      target_workspace_id AS workspaceId
    FROM (
        SELECT DISTINCT target_email, target_workspace_id FROM direct_shares
        WHERE id IN (SELECT value FROM json_each(${list(shareIds)})))
      LEFT JOIN accounts ON username = target_email
      LEFT JOIN members ON workspace_id = target_workspace_id
    WHERE coalesce(accounts.id, members.user_id) IS NOT NULL
    ORDER BY target_workspace_id IS NULL, target_workspace_id, userId`
}

/** Everybody who accepted the document. */
function readersOf(database: Reader, publishedDocumentId: Id): readonly Receiver[] {
  const accepted = database.all<{ id: Id }>`
    SELECT id FROM direct_shares
    WHERE published_document_id = ${publishedDocumentId} AND status = 'ACCEPTED'`
  return receiversByShare(
    database,
    accepted.map((share) => share.id),
  )
}

interface NewVersion {
  readonly publishedDocumentId: Id
  readonly documentId: Id
  readonly title: string
  readonly versionNumber: number
}

/** Tells everybody who accepted the document that it has another version. */
export function announceVersion(
  publisher: Change & Pick<Membership, 'user' | 'member'>,
  { publishedDocumentId, documentId, title, versionNumber }: NewVersion,
) {
  const { database, user, now, send } = publisher
  const receivers = readersOf(database, publishedDocumentId)
  const informed = receivers.filter(({ userId }) => userId !== user.id)
  for (const [workspaceId, group] of groupBy(informed, (receiver) => receiver.workspaceId)) {
    const userIds = group.map(({ userId }) => userId)
    notify(publisher, userIds, {
      subject: publishedSubject(publishedDocumentId),
      type: 'PUBLISHED_DOCUMENT_UPDATED',
      title,
      message: '최신 배포가 올라왔습니다. 받은 문서함에서 바로 확인할 수 있습니다.',
      targetWorkspaceId: workspaceId,
      sourceDocumentId: documentId,
      publishedDocumentId,
      versionNumber,
      publishedAt: now,
    })
  }
  // The others have no news, but their lists show the new version, too.
  const informedIds = new Set(informed.map(({ userId }) => userId))
  send.notifications(
    receiversOf(database, [publishedDocumentId]).filter((userId) => !informedIds.has(userId)),
  )
  for (const workspaceId of new Set(receivers.map((receiver) => receiver.workspaceId))) {
    if (workspaceId === null) continue
    recordActivity(publisher, workspaceId, publisher, {
      kind: 'RECEIVED_UPDATE',
      title,
      values: [versionNumber],
    })
  }
}

/** Takes that news back from those whom the document no longer reaches. */
export function forgetVersions({ database }: Change, publishedDocumentId: Id) {
  const readers = readersOf(database, publishedDocumentId).map(({ userId }) => userId)
  database.run`
    DELETE FROM notifications WHERE subject = ${publishedSubject(publishedDocumentId)}
      AND user_id NOT IN (SELECT value FROM json_each(${list(readers)}))`
}

function publishedSubject(publishedDocumentId: Id): string {
  return `published:${publishedDocumentId}`
}
