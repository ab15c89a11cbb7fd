import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, expect, onTestFinished, test } from 'vitest'
import { DAY_MS } from '../base/time.ts'
import { Database } from '../database/database.ts'
import { addExamples } from '../testing/examples.ts'
import { createTestServer } from '../testing/server.ts'
import type { SharedJson } from './compression.ts'
import { madeOnce } from './madeOnce.ts'

/** Short lists are not kept. */
const LONG_TITLE = '주문'.repeat(1000)

const folder = mkdtempSync(join(tmpdir(), 'quorvane-made-once-'))
afterAll(() => rmSync(folder, { recursive: true }))

test.each([
  ['in memory', ':memory:'],
  ['in a file', join(folder, 'notes.db')],
])('a list %s is made once, until anybody stores something', async (_, path) => {
  const database = new Database(path)
  // As another process has it open.
  const elsewhere = path === ':memory:' ? database : new Database(path)
  onTestFinished(async () => {
    for (const one of new Set([database, elsewhere])) await one.close()
  })
  database.execute('CREATE TABLE notes (text TEXT)')
  const notes = madeOnce(({ database }) => database.all<{ text: string }>`SELECT text FROM notes`)
  const ask = () =>
    database.read((reader) => notes({ database: reader, parameters: {}, query: {} }) as SharedJson)

  for (const [index, writer] of [database, elsewhere, elsewhere, database].entries()) {
    await writer.write((change) => change.run`INSERT INTO notes VALUES (${LONG_TITLE})`)
    const answer = ask()
    expect(JSON.parse(Buffer.from(await answer.plain()).toString())).toHaveLength(index + 1)
    expect(ask()).toBe(answer)
  }
})

test('what is kept has a limit, and the newest stays', async () => {
  const database = new Database(':memory:')
  onTestFinished(() => database.close())
  const list = madeOnce((_: { query: { part: number } }) => Buffer.alloc(20 * 1024 * 1024))
  const ask = (part: number) =>
    database.read((reader) => list({ database: reader, parameters: {}, query: { part } }))
  const [first, second] = [ask(1), ask(2)]
  ask(3)
  const last = ask(4)
  expect([ask(4) === last, ask(2) === second, ask(1) === first]).toEqual([true, true, false])
})

/** With what only the rows of each have. */
const LISTS = {
  categories: 'documentCount',
  documents: 'pendingReviewCount',
  drafts: 'sourceDocumentId',
  'category-drafts': 'sourceCategoryId',
}

test('what was made for one reaches only those who may see all of it', async () => {
  const server = createTestServer()
  onTestFinished(() => server.close())
  const [admin, worker, stranger] = await Promise.all(['a', 'b', 'c'].map(server.person))
  if (!admin || !worker || !stranger) throw new Error('Nobody came')
  const team = await server.team({ [admin.id]: 'ADMIN', [worker.id]: 'WORKER' })
  const empty = await server.team({ [admin.id]: 'ADMIN' })
  await server.change((change) => {
    addExamples(change, team, admin.id)
    change.database.run`UPDATE categories SET name = ${LONG_TITLE}`
    change.database.run`UPDATE documents SET title = ${LONG_TITLE}`
    change.database.run`UPDATE drafts SET title = ${LONG_TITLE}`
  })
  const seen = (person: typeof admin, workspaceId: number) =>
    Promise.all(
      Object.entries(LISTS).map(async ([list, member]) => {
        const { body } = await person.get(`/api/workspaces/${workspaceId}/${list}`)
        return body.code ?? body.filter((row: object) => member in row).length
      }),
    )
  const refused = (code: string) => Object.keys(LISTS).map(() => code)
  expect(await seen(admin, team)).toEqual([1, 1, 1, 1])
  expect(await seen(worker, team)).toEqual([1, 1, 0, 0])
  expect(await seen(stranger, team)).toEqual(refused('NOT_MEMBER'))
  expect(await seen(admin, empty)).toEqual([0, 0, 0, 0])
  // Ends the session, and nothing is stored.
  server.wait(31 * DAY_MS)
  expect(await seen(admin, team)).toEqual(refused('AUTH_REQUIRED'))
})
