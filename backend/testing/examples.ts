import type { Id } from '../../contract/api/common.ts'
import type { Change } from '../base/change.ts'
import { EMPTY_API } from '../content/content.ts'
import { toStored } from '../content/stored.ts'
import { addDocument, addVersion } from '../documents/rules.ts'

/**
 * One thing of each kind in a team workspace, by the names that paths use for their ids. Whatever has an
 * author belongs to `authorId`.
 */
export function addExamples(change: Change, workspaceId: Id, authorId: Id) {
  const { database, now } = change
  const categoryId = database.insert`
    INSERT INTO categories (workspace_id, name, sort_order) VALUES (${workspaceId}, '결제', 0)`
  const content = toStored({ ...EMPTY_API, title: '결제 승인' })
  const documentId = addDocument(change, workspaceId, categoryId, content)
  const invitationId = database.insert`
    INSERT INTO invitations (workspace_id, email, role, token, created_at, expires_at)
    VALUES (${workspaceId}, 'guest@example.com', 'VIEWER', ${`token-${workspaceId}`}, ${now}, ${now})`
  const memberId = database.count`
    SELECT id FROM members WHERE workspace_id = ${workspaceId} AND user_id = ${authorId}`
  const addDraft = (kind: string, sourceId: Id) => database.insert`
    INSERT INTO drafts (workspace_id, kind, author_user_id, source_id, source_fingerprint, title,
      fingerprint, content, created_at, updated_at)
    VALUES (${workspaceId}, ${kind}, ${authorId}, ${sourceId}, '', '결제', '', ${JSON.stringify({ ...EMPTY_API, name: '결제' })},
      ${now}, ${now})`
  const versionId = addVersion(change, documentId, content, null).id
  const publishedDocumentId = database.insert`
    INSERT INTO published_documents (workspace_id, document_id, version_id, category_id)
    VALUES (${workspaceId}, ${documentId}, ${versionId}, ${categoryId})`
  const linkId = database.insert`
    INSERT INTO public_links (workspace_id, token, label, target_type, created_at)
    VALUES (${workspaceId}, ${`token-${workspaceId}`}, '결제', 'DOCUMENT', ${now})`
  const repositoryId = database.insert`
    INSERT INTO git_repositories (provider, path, listed)
    VALUES ('LOCAL', ${`${workspaceId}.git`}, 0)`
  const connectionId = database.insert`
    INSERT INTO git_connections (workspace_id, repository_id, branch_name, document_source, path)
    VALUES (${workspaceId}, ${repositoryId}, 'main', 'OPENAPI', 'openapi.json')`
  return {
    workspaceId,
    categoryId,
    documentId,
    versionId,
    publishedDocumentId,
    linkId,
    repositoryId,
    connectionId,
    invitationId,
    memberId,
    draftId: addDraft('DOCUMENT', documentId),
    categoryDraftId: addDraft('CATEGORY', categoryId),
    token: `token-${workspaceId}`,
  }
}

/** The path of a route with these examples in its places. */
export function examplePath(path: string, examples: Readonly<Record<string, unknown>>): string {
  return path.replace(/:(\w+)/g, (_, parameter) => {
    const name = path.includes(`/category-drafts/:${parameter}`) ? 'categoryDraftId' : parameter
    if (!(name in examples)) throw new Error(`addExamples has no ${name}`)
    return String(examples[name])
  })
}
