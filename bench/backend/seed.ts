import { randomUUID } from 'node:crypto'
import { join } from 'node:path'
import { type Change, Outgoing } from '../../backend/base/change.ts'
import { hashPassword } from '../../backend/base/secrets.ts'
import { createSession } from '../../backend/base/sessions.ts'
import { addCategory } from '../../backend/categories/rules.ts'
import { EMPTY_API, numbered } from '../../backend/content/content.ts'
import { toStored } from '../../backend/content/stored.ts'
import { Database } from '../../backend/database/database.ts'
import { addDocument, addVersion } from '../../backend/documents/rules.ts'
import { migrate } from '../../backend/schema/migrate.ts'
import { addMember, createWorkspace } from '../../backend/workspaces/rules.ts'
import type { Id } from '../../contract/api/common.ts'
import type { DocumentBodyInput } from '../../contract/api/documents.ts'

const CATEGORIES = 10

export const PASSWORD = randomUUID()

export interface SeededWorkspace {
  readonly id: Id
  readonly documentIds: readonly Id[]
  /** The first version of each document. */
  readonly versionIds: readonly Id[]
  /** Of the members, all signed in and administrators. */
  readonly cookies: readonly string[]
  readonly usernames: readonly string[]
}

/** Adds team workspaces, without the detour over HTTP. */
export async function seed(
  dataFolder: string,
  workspaceCount = 100,
  memberCount = 4,
  documentCount = 200,
  categoryCount = CATEGORIES,
): Promise<readonly SeededWorkspace[]> {
  const passwordHash = await hashPassword('bench', PASSWORD)
  return changeFolder(dataFolder, (change) =>
    Array.from({ length: workspaceCount }, () =>
      seedWorkspace(change, memberCount, documentCount, categoryCount, passwordHash),
    ),
  )
}

/** Gives every document a further version. */
export function reviseAll(dataFolder: string, { documentIds }: SeededWorkspace): Promise<void> {
  const perCategory = documentIds.length / CATEGORIES
  return changeFolder(dataFolder, (change) => {
    for (const [index, id] of documentIds.entries()) {
      addVersion(change, id, toStored(apiDocument(`revised/things-${index % perCategory}`)), null)
    }
  })
}

/** Adds approved drafts, as years of reviews leave them behind. */
export function approveDrafts(
  dataFolder: string,
  { versionIds }: SeededWorkspace,
  count: number,
): Promise<void> {
  return changeFolder(dataFolder, ({ database, now }) => {
    for (let index = 0; index < count; index++) {
      database.run`
        INSERT INTO drafts (workspace_id, kind, status, source_id, source_version_id, result_id,
          source_fingerprint, created_at, updated_at, document_type, method, endpoint, title,
          fingerprint, content)
        SELECT workspace_id, 'DOCUMENT', 'MERGED', documents.id, versions.id, documents.id,
          versions.fingerprint, ${now}, ${now}, versions.document_type, versions.method,
          versions.endpoint, versions.title, versions.fingerprint, versions.content
        FROM document_versions AS versions JOIN documents ON documents.id = document_id
        WHERE versions.id = ${versionIds[index % versionIds.length] ?? 0}`
    }
  })
}

export async function changeFolder<Result>(dataFolder: string, work: (change: Change) => Result) {
  const database = new Database(join(dataFolder, 'quorvane.db'))
  migrate(database)
  const result = await database.write((writer) =>
    work({ database: writer, now: new Date().toISOString(), send: new Outgoing(writer) }),
  )
  await database.close()
  return result
}

function seedWorkspace(
  change: Change,
  memberCount: number,
  documentCount: number,
  categoryCount: number,
  passwordHash: string,
): SeededWorkspace {
  const { database, now } = change
  const usernames = Array.from({ length: memberCount }, () => `${randomUUID()}@example.com`)
  const people = usernames.map(
    (username) => database.insert`
      INSERT INTO accounts (username, display_name, password_hash, created_at)
      VALUES (${username}, ${username}, ${passwordHash}, ${now})`,
  )
  const [owner = 0, ...others] = people
  const id = createWorkspace(change, owner, { name: 'Team', scope: 'TEAM' })
  for (const person of others) addMember(change, id, person, 'ADMIN')
  const documentIds: Id[] = []
  const versionIds: Id[] = []
  for (let category = 0; category < categoryCount; category++) {
    const categoryId = addCategory(change, id, null, {
      name: `Area ${category}`,
      baseUrl: 'https://api.example.com',
      headers: [],
      guideContent: '<p>How to call these.</p>',
    })
    for (let document = 0; document < documentCount / categoryCount; document++) {
      const stored = toStored(apiDocument(`area-${category}/things-${document}`))
      const documentId = addDocument(change, id, categoryId, stored)
      versionIds.push(addVersion(change, documentId, stored, null).id)
      documentIds.push(documentId)
    }
  }
  return {
    id,
    documentIds,
    versionIds,
    usernames,
    cookies: people.map(
      (person) => createSession(database, person, now, false).split(';')[0] ?? '',
    ),
  }
}

/** About as large as real ones. */
export function apiDocument(path: string): DocumentBodyInput {
  const fields = numbered(
    Array.from({ length: 12 }, (_, index) => ({
      fieldName: `field${index}`,
      type: 'STRING' as const,
      required: index % 2 === 0,
      exampleValue: `value ${index}`,
      defaultValue: '',
      enumValues: '',
      description: `What field ${index} of ${path} means`,
      length: '',
      depth: 0,
    })),
  )
  return {
    ...EMPTY_API,
    title: `Change ${path}`,
    description: 'Changes one thing and answers it.',
    method: 'PUT',
    endpoint: `/${path}/{id}`,
    requestBodyFormat: 'JSON',
    requestFields: fields,
    responseBodyFormat: 'JSON',
    responseFields: fields,
    errorResponses: numbered([
      { statusCode: 404, title: 'Unknown', description: '', fields: [], bodyRaw: '' },
    ]),
  }
}
