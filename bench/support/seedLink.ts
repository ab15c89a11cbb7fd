/*
 * Writes a public link and all that it rests on straight into the database of a data folder: an
 * account, its workspace, the link, and documents in categories with one published version each.
 * Everything happens in one `changeFolder` callback, where each row takes the ids of those
 * inserted before it. The answer holds these ids, the token of the link and a session cookie of
 * the owner, so a caller can visit as a stranger or as the owner.
 */
import { hashPassword, newToken } from '../../backend/base/secrets.ts'
import { createSession } from '../../backend/base/sessions.ts'
import { addCategory } from '../../backend/categories/rules.ts'
import { toStored } from '../../backend/content/stored.ts'
import { addDocument, addVersion } from '../../backend/documents/rules.ts'
import { createWorkspace } from '../../backend/workspaces/rules.ts'
import type { Id } from '../../contract/api/common.ts'
import { apiDocument, changeFolder } from '../backend/seed.ts'

const PER_CATEGORY = 20

export interface LinkSeed {
  readonly documentCount?: number
  readonly password?: string
  readonly expiresAt?: string
  /** Of the workspace and of the link, and the beginning of every other name and path. */
  readonly name?: string
}

/** A link to documents "Change shop/0" and so on, in categories "shop 0" and so on. */
export async function seedLink(
  dataFolder: string,
  { documentCount = 2, password, expiresAt, name = 'shop' }: LinkSeed = {},
) {
  // Hashed beforehand, because the callback below is synchronous and cannot await. An empty
  // password counts as none and is stored as null.
  const passwordHash = password ? await hashPassword('bench', password) : null
  const token = newToken()
  return changeFolder(dataFolder, (change) => {
    const { database, now } = change
    // The new token is part of the username, so seeding the same folder again makes another
    // account.
    const owner = database.insert`
      INSERT INTO accounts (username, display_name, created_at)
      VALUES (${`${token}@example.com`}, 'Anna', ${now})`
    const workspaceId = createWorkspace(change, owner, { name, scope: 'TEAM' })
    const linkId = database.insert`
      INSERT INTO public_links (workspace_id, token, label, target_type, password_hash, created_by,
        created_at, expires_at)
      VALUES (${workspaceId}, ${token}, ${name}, 'CATEGORY', ${passwordHash}, ${owner}, ${now},
        ${expiresAt ?? null})`
    const documentIds: Id[] = []
    let categoryId = 0
    for (let index = 0; index < documentCount; index++) {
      // Indexes 0, 20, 40 and so on open a category, which the next 19 documents share: 45
      // documents fill "shop 0" and "shop 1" and put five into "shop 2". Index 0 always opens one,
      // so the initial 0 is never used as an id.
      if (index % PER_CATEGORY === 0) {
        categoryId = addCategory(change, workspaceId, null, {
          name: `${name} ${index / PER_CATEGORY}`,
          baseUrl: 'https://api.example.com',
          headers: [],
          guideContent: '<p>How to call these.</p>',
        })
      }
      const stored = toStored(apiDocument(`${name}/${index}`))
      const documentId = addDocument(change, workspaceId, categoryId, stored)
      documentIds.push(documentId)
      const versionId = addVersion(change, documentId, stored, null).id
      // Publishing takes three steps that have to agree: the document names version number 1, the
      // version just added gets its time, and `published_documents` ties both to the workspace and
      // the category.
      database.run`UPDATE documents SET published_version_number = 1 WHERE id = ${documentId}`
      database.run`UPDATE document_versions SET published_at = ${now} WHERE id = ${versionId}`
      const publishedId = database.insert`
        INSERT INTO published_documents (workspace_id, document_id, version_id, category_id)
        VALUES (${workspaceId}, ${documentId}, ${versionId}, ${categoryId})`
      // The link refers to the published row, not to the document, and `position` keeps the order
      // of the titles, from 0 without gaps.
      database.run`
        INSERT INTO public_link_documents (link_id, position, published_document_id)
        VALUES (${linkId}, ${index}, ${publishedId})`
    }
    // Only the name and value before the first semicolon belong in a request; the attributes after
    // it are meant for the browser.
    const cookie = createSession(database, owner, now, false).split(';')[0] ?? ''
    return { token, linkId, workspaceId, documentIds, cookie }
  })
}
