import type { Id, Time } from '../../contract/api/common.ts'
import type { PublicLinkCreateResult } from '../../contract/api/links.ts'
import type { ShareSourceType } from '../../contract/api/shares.ts'
import { recordActivity } from '../activities/rules.ts'
import type { Change } from '../base/change.ts'
import { newToken } from '../base/secrets.ts'
import { list } from '../database/database.ts'
import type { Membership } from '../http/access.ts'
import { requireShareable } from '../shares/access.ts'
import { describeSource } from '../shares/source.ts'
import { linkFailure } from './failures.ts'

interface NewLink {
  readonly targetType: ShareSourceType
  readonly publishedDocumentIds: readonly Id[]
  readonly label: string
  readonly expiresAt: Time | null
  readonly requestKey: string | null
}

/**
 * A link to exactly these documents: what joins their category later is not in it. The same key gives the same link
 * with other terms, because its maker has never seen it.
 */
export function createLink(
  sharer: Change & Membership,
  { targetType, publishedDocumentIds, label, expiresAt, requestKey }: NewLink,
  passwordHash: string | null,
): PublicLinkCreateResult {
  const { database, now, send, user, workspace } = sharer
  const documents = requireShareable(sharer, publishedDocumentIds)
  if (expiresAt !== null && expiresAt <= now) throw linkFailure('EXPIRY_PASSED')
  const freshToken = newToken()
  const { id, token, createdAt } = database.only<
    Pick<PublicLinkCreateResult, 'id' | 'token' | 'createdAt'>
  >`
    INSERT INTO public_links (workspace_id, token, label, target_type, password_hash, created_by,
      created_at, expires_at, request_key)
    VALUES (${workspace.id}, ${freshToken}, ${label}, ${targetType}, ${passwordHash}, ${user.id},
      ${now}, ${expiresAt}, ${requestKey})
    ON CONFLICT (workspace_id, created_by, request_key) DO UPDATE SET
      label = excluded.label, target_type = excluded.target_type,
      password_hash = excluded.password_hash, expires_at = excluded.expires_at
    RETURNING id, token, created_at AS createdAt`
  database.run`DELETE FROM public_link_documents WHERE link_id = ${id}`
  database.run`
    INSERT INTO public_link_documents (link_id, position, published_document_id)
    SELECT ${id}, key, value FROM json_each(${list(publishedDocumentIds)})`
  if (token === freshToken) {
    const { title } = describeSource(targetType, documents)
    recordActivity(sharer, workspace.id, sharer, { kind: 'LINK_CREATED', title })
  }
  send.toTeam('share-management-updated', { workspaceId: workspace.id })
  return {
    id,
    token,
    label,
    targetType,
    passwordProtected: passwordHash !== null,
    expiresAt,
    createdAt,
    documentCount: documents.length,
  }
}

/** The link stays in the lists, as a deleted one. */
export function revokeLink(change: Change & Pick<Membership, 'workspace'>, linkId: Id) {
  const { database, now, send, workspace } = change
  database.run`
    UPDATE public_links SET revoked_at = ${now}, request_key = NULL
    WHERE id = ${linkId} AND revoked_at IS NULL`
  send.toTeam('share-management-updated', { workspaceId: workspace.id })
}
