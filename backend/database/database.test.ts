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
  const failing = database.write((writer) => {
    writer.run`INSERT INTO notes (text) VALUES ('half')`
    throw new Error('broken off')
  })
  await expect(failing).rejects.toThrow('broken off')
  expect(count()).toBe(before)
  await database.write((writer) => writer.run`INSERT INTO notes (text) VALUES ('whole')`)
  expect(count()).toBe(before + 1)
})

test('a text goes on behind a NUL character', async () => {
  const read = (text: string) => database.reader.all`SELECT text FROM notes WHERE text = ${text}`
  await database.write((writer) => writer.run`INSERT INTO notes (text) VALUES (${'a.com\0.b.com'})`)
  expect([read('a.com'), read('a.com.b.com')]).toEqual([[], [{ text: 'a.com.b.com' }]])
})

test('a transaction that waits for something is refused', async () => {
  await expect(database.write(async () => undefined)).rejects.toThrow('must not wait')
})
