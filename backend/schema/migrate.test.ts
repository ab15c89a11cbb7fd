import { expect, onTestFinished, test } from 'vitest'
import { Database, type Writer } from '../base/database.ts'
import { createTestServer } from '../testing/server.ts'
import { migrate } from './migrate.ts'
import { renewDerivedTexts } from './renewDerivedTexts.ts'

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
