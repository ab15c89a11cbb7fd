import { hash } from 'node:crypto'
import type { ExpectedDeletion, Id, Time } from '../../contract/api/common.ts'
import type { WorkspaceImpact } from '../../contract/api/workspaces.ts'
import type { Change } from '../base/change.ts'
import { documentFailure } from '../content/failures.ts'
import { readReach } from '../content/reach.ts'
import type { Reader } from '../database/database.ts'

export function workspaceImpact(database: Reader, workspaceId: Id, now: Time): WorkspaceImpact {
  const received = database.only<Omit<WorkspaceImpact, 'state'>>`
    SELECT count(DISTINCT published.id) AS receivedDocumentCount,
      count(DISTINCT coalesce(target_email, target_workspace_id)) AS recipientCount
    FROM direct_shares JOIN published_documents AS published ON published.id = published_document_id
    WHERE workspace_id = ${workspaceId} AND status = 'ACCEPTED'`
  return { ...received, state: stateOf(database, workspaceId, now) }
}

export function requireConfirmed(
  { database, now }: Change,
  workspaceId: Id,
  { expectedState }: ExpectedDeletion,
) {
  if (expectedState !== undefined && expectedState !== stateOf(database, workspaceId, now)) {
    throw documentFailure('DELETION_CHANGED')
  }
}

function stateOf(database: Reader, workspaceId: Id, now: Time): string {
  const documents = database.all<{ id: Id }>`
    SELECT id FROM documents WHERE workspace_id = ${workspaceId}`
  const categories = database.all<{ id: Id }>`
    SELECT id FROM categories WHERE workspace_id = ${workspaceId}`
  const newDocuments = database.all<{ id: Id }>`
    SELECT id FROM drafts
    WHERE workspace_id = ${workspaceId} AND is_open AND source_id IS NULL ORDER BY id`
  const accepted = database.all<{ id: Id }>`
    SELECT direct_shares.id FROM direct_shares
      JOIN published_documents AS published ON published.id = published_document_id
    WHERE workspace_id = ${workspaceId} AND status = 'ACCEPTED' ORDER BY direct_shares.id`
  const idsOf = (rows: readonly { readonly id: Id }[]) => rows.map(({ id }) => id)
  const { state } = readReach(database, idsOf(documents), idsOf(categories), now)
  return hash('sha1', JSON.stringify([state, idsOf(newDocuments), idsOf(accepted)]), 'base64url')
}
