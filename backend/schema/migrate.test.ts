import { hash } from 'node:crypto'
import { expect, onTestFinished, test } from 'vitest'
import { Database, type Writer } from '../base/database.ts'
import { documentContent } from '../documents/content.ts'
import { type StoredContent, toStored } from '../documents/stored.ts'
import { documentDraftDetail, readDrafts } from '../drafts/queries.ts'
import { createTestServer } from '../testing/server.ts'
import { migrate, STEPS } from './migrate.ts'
import { rebaseWaitingDrafts } from './rebaseWaitingDrafts.ts'
import { renewDerivedTexts } from './renewDerivedTexts.ts'

// Steps that databases have run: their SQL, or the name of their function. A line here only ever follows the others.
const LANDED = [
  '68d5705f8dc952176559b2cd492ed60cda8f7d62',
  'a532397fde52c680d2d1d5136450b79d4520e01e',
  '9e2fcf93d485f66b3061a29060a7804a25c0a74e',
  'renewDerivedTexts',
  'f8e3fb85a89e13cca1c46fd46b2f708d124913cd',
  'aab09e377d1b6ae6bbf947615311f0c4bcea3cf3',
  '68acaa6d14c7fbd2191106e7d6c71338152f3f72',
  '24585a4bacbde5e635e199c2cb790219d83a4d23',
  'rebaseWaitingDrafts',
  '0442a030e57e3f4d2db4149324abdf28c8898dc4',
]

test('a step that has landed stays as it is', () => {
  const steps = STEPS.map((step) => (typeof step === 'string' ? hash('sha1', step) : step.name))
  expect(
    steps,
    'Databases never run a changed step again: put the change into a new one, and add its line here.',
  ).toEqual(LANDED)
})

test('a step that fails leaves nothing behind and is tried again; the others run once', () => {
  const database = new Database(':memory:')
  onTestFinished(() => database.close())
  const table = 'CREATE TABLE notes (text TEXT)'
  const addNote = (writer: Writer) => void writer.run`INSERT INTO notes VALUES ('one')`
  const breakOff = (writer: Writer) => {
    addNote(writer)
    throw new Error('broken off')
  }
  expect(() => migrate(database, [table, breakOff])).toThrow('broken off')
  migrate(database, [table, addNote])
  migrate(database, [table, addNote])
  expect(database.reader.count`SELECT count(*) FROM notes`).toBe(1)
  expect(() => migrate(database, [table])).toThrow('newer version')
})

interface OldDraft {
  readonly status: string
  readonly title: string
  readonly stored: StoredContent
  readonly baselineVersionId: number | null
}

/** A database as it was before a step, with drafts that began with the first of two versions, brought up to date. */
function carryOver(
  step: number,
  versions: readonly [StoredContent, StoredContent],
  drafts: readonly OldDraft[],
) {
  const database = new Database(':memory:')
  onTestFinished(() => database.close())
  migrate(database, STEPS.slice(0, step))
  const at = '2026-03-02T09:00:00.000Z'
  database.changeSchema((writer) => {
    writer.run`INSERT INTO workspaces (name, scope, created_at) VALUES ('팀', 'TEAM', ${at})`
    writer.run`
      INSERT INTO documents (workspace_id, sort_order, latest_version_number, created_at, updated_at,
        document_type, title, fingerprint, search_text)
      VALUES (1, 0, 2, ${at}, ${at}, 'API', '주문', ${versions[1].fingerprint}, '')`
    for (const [index, { fingerprint, content }] of versions.entries()) {
      writer.run`
        INSERT INTO document_versions (document_id, version_number, sort_order, created_at,
          document_type, title, fingerprint, content)
        VALUES (1, ${index + 1}, 0, ${at}, 'API', '주문', ${fingerprint}, ${content})`
    }
    for (const { status, title, stored, baselineVersionId } of drafts) {
      writer.run`
        INSERT INTO drafts (workspace_id, kind, status, source_id, source_version_id,
          source_fingerprint, baseline_version_id, created_at, updated_at, document_type, title,
          fingerprint, content)
        VALUES (1, 'DOCUMENT', ${status}, 1, 1, ${versions[0].fingerprint}, ${baselineVersionId},
          ${at}, ${at}, 'API', ${title}, ${stored.fingerprint}, ${stored.content})`
    }
  })
  migrate(database)
  return database.reader
}

test('drafts that were under way before reviews were frozen and rebased are carried over', () => {
  const contentOf = (values: object) => toStored(documentContent.parse(values))
  const reader = carryOver(
    STEPS.findIndex((step) => `${step}`.includes('is_open')),
    [contentOf({ title: '주문' }), contentOf({ title: '주문', description: '둘' })],
    ['WORKING', 'REVIEW_REQUESTED', 'REJECTED', 'MERGED'].map((status) => ({
      status,
      title: status,
      stored: contentOf({ title: status }),
      baselineVersionId: status === 'MERGED' ? 1 : null,
    })),
  )
  const drafts = readDrafts(reader, [1, 2, 3, 4, 5]).map((draft) => {
    const { description, changedSections } = documentDraftDetail(reader, draft)
    const { title, isOpen, baselineVersionId } = draft
    return [draft.id, title, isOpen, baselineVersionId, description, changedSections.join()]
  })
  expect(drafts.toSorted()).toEqual([
    [1, 'WORKING', 1, 2, '', '문서 제목'],
    [2, 'REVIEW_REQUESTED', 1, 2, '둘', '문서 제목'],
    [3, 'REJECTED', 1, 2, '', '문서 제목'],
    [4, 'MERGED', 0, 1, '', '문서 제목'],
    [5, 'REJECTED', 0, 1, '', '문서 제목'],
  ])
})

test('a request that waited before its sections had another order keeps its change', () => {
  const earlier = (change: object) => {
    const stored = toStored(documentContent.parse({ title: '주문', endpoint: '/a', ...change }))
    return { ...stored, fingerprint: stored.fingerprint.split(' ').toSpliced(2, 1).join(' ') }
  }
  const own = earlier({ queryParameters: [{ keyName: 'mine' }] })
  const reader = carryOver(
    STEPS.indexOf(rebaseWaitingDrafts),
    [earlier({}), earlier({ title: '새 주문' })],
    [{ status: 'REVIEW_REQUESTED', title: '주문', stored: own, baselineVersionId: 1 }],
  )
  const draft = reader.only<{ content: string }>`SELECT content FROM drafts`
  expect(draft.content).toContain('mine')
  expect(draft.content).toContain('새 주문')
})

test('fingerprints and search texts of an earlier kind become what a save would write', async () => {
  const server = createTestServer()
  onTestFinished(server.close)
  const anna = await server.person('anna')
  const documents = `/api/workspaces/${await server.team({ [anna.id]: 'ADMIN' })}/documents`
  const named = (title: string) => ({ document: { title, method: 'GET', endpoint: `/${title}` } })
  await anna.post(`${documents}?createInitialVersion=false`, named('unsaved'))
  const { body: document } = await anna.post(documents, named('first'))
  const { body: draft } = await anna.post(`/api/documents/${document.id}/drafts/start`)
  const saved = await anna.put(`/api/drafts/${draft.id}`, named('proposed').document)
  expect(saved.body.changedSections).toContain('문서 제목')
  const derived = () => server.database.reader.all`
    SELECT fingerprint, search_text FROM documents
    UNION ALL SELECT fingerprint, NULL FROM document_versions
    UNION ALL SELECT fingerprint, source_fingerprint FROM drafts`
  const written = derived()
  expect(written).toHaveLength(4)

  server.database.execute(`
    UPDATE documents SET fingerprint = 'old', search_text = 'old';
    UPDATE document_versions SET fingerprint = 'old';
    UPDATE drafts SET fingerprint = 'old', source_fingerprint = 'old'`)
  server.database.changeSchema(renewDerivedTexts)
  expect(derived()).toEqual(written)
})
