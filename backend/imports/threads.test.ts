import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath, pathToFileURL } from 'node:url'
import { build } from 'rolldown'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { prepareImport } from './prepare.ts'
import { prepareInThreads } from './threads.ts'

let folder: string
let workerFile: URL
let prepare: ReturnType<typeof prepareInThreads>

beforeAll(async () => {
  folder = mkdtempSync(join(tmpdir(), 'import-worker-'))
  const file = join(folder, 'worker.mjs')
  const input = fileURLToPath(new URL('./worker.ts', import.meta.url))
  await build({ input, platform: 'node', output: { file, format: 'esm' }, logLevel: 'silent' })
  workerFile = pathToFileURL(file)
  prepare = prepareInThreads(workerFile)
})
afterAll(() => rmSync(folder, { recursive: true }))

const source = (content: string) =>
  ({
    format: 'OPENAPI',
    body: [Buffer.from(JSON.stringify({ content }))],
    withContents: true,
    privateAddresses: false,
  }) as const

test('a thread answers what the function would, also a refusal', async () => {
  const file = source('{"openapi":"3.0.0","paths":{"/a":{"get":{"summary":"조회"}}}}')
  // More than run at the same time.
  const answers = await Promise.all(Array.from({ length: 5 }, () => prepare(file)))
  expect(answers).toEqual(await Promise.all(answers.map(() => prepareImport(file))))
  await expect(prepare(source('openapi: ['))).rejects.toMatchObject({
    status: 400,
    code: 'IMPORT_INVALID',
    message: expect.stringContaining('행'),
  })
})

test.each([
  ['time', { milliseconds: 1 }],
  ['memory', { megabytes: 2 }],
])('a file that needs too much %s ends only its own thread', async (_, limit) => {
  const limits = { atOnce: 1, milliseconds: 60_000, megabytes: 1024, ...limit }
  const prepareWithin = prepareInThreads(workerFile, limits)
  const paths = Object.fromEntries(
    Array.from({ length: 5000 }, (_, index) => [`/${index}`, { get: {} }]),
  )
  const file = source(JSON.stringify({ openapi: '3.0.0', paths }))
  await expect(prepareWithin(file)).rejects.toMatchObject({ status: 413 })
  expect((await prepare(file)).operations).toHaveLength(5000)
})
