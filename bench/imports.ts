// Reads have to be answered within 50 ms while somebody imports a file of 2,000 operations.
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { startBackend } from '../backend/testing/process.ts'
import { call, load } from './backend/load.ts'
import { openApiFile } from './backend/openApiFile.ts'
import { type SeededWorkspace, seed } from './backend/seed.ts'

const data = mkdtempSync(join(tmpdir(), 'quorvane-bench-'))
process.once('exit', () => rmSync(data, { recursive: true }))

const [importing, ...others] = await seed(data)
if (!importing) throw new Error('Nothing was seeded')
const backend = await startBackend('dist/tested/backend/backend.js', { QUORVANE_DATA: data })
if (backend.url === null) throw new Error(backend.output())
const url = backend.url

// Made before, so that this program doesn't keep its own reads waiting.
const body = Buffer.from(JSON.stringify({ content: JSON.stringify(openApiFile(2000)) }))
console.log(`2,000 operations, ${(body.length / 1024 / 1024).toFixed(1)} MB`)
// The first calls after a start are slow with or without an import.
await load(url, 4, 2, readOther)
for (const step of ['preview', 'commit', 'preview']) {
  const path = `/api/workspaces/${importing.id}/imports/openapi/${step}`
  let running = true
  const begin = performance.now()
  const imported = call(url, {
    method: 'POST',
    path,
    cookie: importing.cookies[0] ?? '',
    body,
  }).finally(() => {
    running = false
  })
  const reads = await load(url, 4, 60, readOther, () => running)
  await imported
  console.log(
    `${step.padEnd(8)} ${(performance.now() - begin).toFixed(0)} ms; other reads: median ${reads.median.toFixed(1)} ms, p99 ${reads.p99.toFixed(1)} ms, longest ${reads.longest.toFixed(1)} ms`,
  )
}
await backend.end('SIGTERM')

function readOther(number: number) {
  const { id, documentIds, cookies } =
    others[number % others.length] ?? (importing as SeededWorkspace)
  const path = number % 2 ? `/api/workspaces/${id}/documents` : `/api/documents/${documentIds[0]}`
  return { path, cookie: cookies[0] ?? '' }
}
