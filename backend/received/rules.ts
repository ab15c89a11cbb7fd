import type { Id } from '../../contract/api/common.ts'
import type { Change } from '../base/change.ts'
import { list } from '../database/database.ts'
import type { SignedIn } from '../http/access.ts'
import { tellReceivers } from '../notifications/receivers.ts'
import { shareFailure } from '../shares/failures.ts'
import { type SharePlace, tellSettled } from '../shares/rules.ts'

/** Answers how many shares were still waiting: a colleague may have been faster, which is no error. */
export function answerRequests(
  change: Change & SignedIn,
  shareIds: readonly Id[],
  answer: 'ACCEPTED' | 'DECLINED',
): number {
  const { database, now, user } = change
  const shares = database.all<SharePlace & { readonly status: string }>`
    SELECT shares.id, request, published.id AS publishedDocumentId,
      published.workspace_id AS sourceWorkspaceId, status
    FROM direct_shares AS shares
      JOIN published_documents AS published ON published.id = published_document_id
    WHERE shares.id IN (SELECT value FROM json_each(${list(shareIds)}))
      AND (target_email = ${user.username} OR target_workspace_id IN (
        SELECT workspace_id FROM members WHERE user_id = ${user.id} AND role = 'ADMIN'))`
  if (shares.length < shareIds.length) throw shareFailure('REQUEST_NOT_FOUND')
  const waiting = shares.filter(({ status }) => status === 'PENDING')
  const ids = waiting.map(({ id }) => id)
  database.run`
    UPDATE direct_shares SET status = ${answer}, answered_at = ${now},
      declined_version_id = iif(${answer} = 'DECLINED', (
        SELECT version_id FROM published_documents WHERE id = published_document_id), NULL)
    WHERE id IN (SELECT value FROM json_each(${list(ids)}))`
  tellSettled(change, waiting)
  tellReceivers(change, ids)
  return waiting.length
}
