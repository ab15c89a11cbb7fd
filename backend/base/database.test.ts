import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { Database } from './database.ts'

const folder = mkdtempSync(join(tmpdir(), 'quorvane-database-'))
let database: Database

beforeAll(() => {
  database = new Database(join(folder, 'test.db'))
  database.execute('CREATE TABLE notes (id INTEGER PRIMARY KEY, text TEXT NOT NULL) STRICT')
})
afterAll(async () => {
  await database.close()
  rmSync(folder, { recursive: true })
})

const count = () => database.reader.count`SELECT count(*) FROM notes`

test('a value is never read as SQL', async () => {
  const text = `'); DROP TABLE notes; --`
  const id = await database.write(
    (writer) => writer.insert`INSERT INTO notes (text) VALUES (${text})`,
  )
  expect(database.reader.one`SELECT text FROM notes WHERE id = ${id}`).toEqual({ text })
})

test('work that fails leaves nothing behind, and the next goes on', async () => {
  const before = count()
  const failing = database.write(function* (writer) {
    writer.run`INSERT INTO notes (text) VALUES ('half')`
    yield
    throw new Error('broken off')
  })
  await expect(failing).rejects.toThrow('broken off')
  expect(count()).toBe(before)
  await database.write((writer) => writer.run`INSERT INTO notes (text) VALUES ('whole')`)
  expect(count()).toBe(before + 1)
})

test('reads go on during long work and see it only when it is stored', async () => {
  const before = count()
  let turns = 0
  const others = setInterval(() => {
    turns += 1
    expect(count()).toBe(before)
  }, 1)
  await database.write(function* (writer) {
    while (turns < 3) {
      writer.run`INSERT INTO notes (text) VALUES ('one of many')`
      yield
    }
  })
  clearInterval(others)
  expect(count()).toBeGreaterThan(before)
})

test('a transaction that waits for something is refused', async () => {
  await expect(database.write(async () => undefined)).rejects.toThrow('must not wait')
})
