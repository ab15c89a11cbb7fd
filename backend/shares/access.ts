import type { Id } from '../../contract/api/common.ts'
import type { Standing } from '../../contract/calls.ts'
import { failure } from '../base/errors.ts'
import { list, type Reader } from '../database/database.ts'
import { type Access, admin, inWorkspace, type Membership } from '../http/access.ts'
import { publishesAnything } from '../published/access.ts'
import { publishedFailure } from '../published/failures.ts'
import { type Publication, withPublications } from '../published/queries.ts'
import { shareFailure } from './failures.ts'

/** Sees everything that was shared. */
export const sharingReader = inWorkspace('ADMIN', () => failure('FORBIDDEN'), publishesAnything)

/** May share something; `requireShareable` then looks at the documents. */
export const sharer = outsideSamples(
  inWorkspace('ADMIN', () => shareFailure('SHARE_FORBIDDEN'), publishesAnything),
)

export const sharingAdmin = outsideSamples(admin)

/** Nothing leaves a sample workspace. */
export function outsideSamples<Needs, Grant extends Membership, Least extends Standing>(
  access: Access<Needs, Grant, Least>,
): Access<Needs, Grant, Least> {
  return {
    ...access,
    admit: (caller, parameters) => {
      const grant = access.admit(caller, parameters)
      if (grant.workspace.sample) throw failure('SAMPLE_WORKSPACE')
      return grant
    },
  }
}

/** The documents that are to be shared, in the order given. Half of them would be worse than none. */
export function requireShareable(
  { database, workspace, rights }: { readonly database: Reader } & Membership,
  publishedDocumentIds: readonly Id[],
): readonly Publication[] {
  if (publishedDocumentIds.length === 0) throw shareFailure('NOTHING_SELECTED')
  const rows = database.all<{ versionId: Id; documentId: Id; categoryId: Id | null }>`
    SELECT version_id AS versionId, document_id AS documentId, documents.category_id AS categoryId
    FROM json_each(${list(publishedDocumentIds)}) AS named
      -- CROSS: else the whole list is read once for each document of the workspace.
      CROSS JOIN published_documents AS published ON published.id = named.value
      JOIN documents ON documents.id = document_id
    WHERE published.workspace_id = ${workspace.id} ORDER BY named.key`
  if (rows.length < publishedDocumentIds.length) {
    throw publishedFailure('PUBLISHED_DOCUMENT_NOT_FOUND')
  }
  const mayShare = rows.every(({ documentId, categoryId }) =>
    rights.onDocument('publish', { id: documentId, categoryId }),
  )
  if (!mayShare) throw shareFailure('SHARE_FORBIDDEN')
  return withPublications(database, rows).map(([, publication]) => publication)
}
