import { readFileSync } from 'node:fs'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { startBackend } from '../backend/testing/process.ts'
import { type Call, load } from './backend/load.ts'
import { type SeededWorkspace, seed } from './backend/seed.ts'

const data = mkdtempSync(join(tmpdir(), 'quorvane-bench-'))
process.once('exit', () => rmSync(data, { recursive: true }))

const began = performance.now()
const workspaces = await seed(data)
const documents = workspaces.flatMap(({ documentIds }) => documentIds).length
say('seeding', `${workspaces.length} workspaces, ${documents} documents`, performance.now() - began)

const backend = await startBackend('dist/backend/backend.js', { QUORVANE_DATA: data })
if (backend.url === null) throw new Error(backend.output())
const url = backend.url

const reads: Readonly<Record<string, (workspace: SeededWorkspace, number: number) => string>> = {
  'document list': ({ id }) => `/api/workspaces/${id}/documents`,
  'one document': ({ documentIds }, number) =>
    `/api/documents/${documentIds[number % documentIds.length]}`,
  search: ({ id }) => `/api/workspaces/${id}/documents/search?query=things-7%20field3`,
  dashboard: ({ id }) => `/api/workspaces/${id}/dashboard-summary`,
}
const inTurn = (path: (workspace: SeededWorkspace, number: number) => string) => (number: number): Call => {
  const workspace = workspaces[number % workspaces.length] as SeededWorkspace
  return { path: path(workspace, number), cookie: workspace.cookies[0] ?? '' }
}
for (const [name, path] of Object.entries(reads)) {
  const { median, p99, perSecond } = await load(url, 8, 2, inTurn(path))
  say(name, `median ${median.toFixed(1)} ms, p99 ${p99.toFixed(1)} ms, ${perSecond.toFixed(0)}/s`)
}
console.log(backend.output())
await backend.end('SIGTERM')

function say(what: string, result: string, milliseconds?: number) {
  console.log(`${what.padEnd(16)} ${result}${milliseconds ? ` in ${(milliseconds / 1000).toFixed(1)} s` : ''}`)
}
