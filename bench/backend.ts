import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { startBackend } from '../backend/testing/process.ts'
import { type Load, load } from './backend/load.ts'
import { apiDocument, type SeededWorkspace, seed } from './backend/seed.ts'
import { writeWhileAllListen } from './backend/streams.ts'
import { memoryOf } from './support/memory.ts'

const data = mkdtempSync(join(tmpdir(), 'quorvane-bench-'))
process.once('exit', () => rmSync(data, { recursive: true }))

const [alone] = await seed(data, 1)
if (!alone) throw new Error('Nothing was seeded')
const list = ({ id }: SeededWorkspace) => `/api/workspaces/${id}/documents`

await withBackend(async ({ url }) => {
  say('list, 1 workspace', times(await load(url, 1, 2, () => read(alone, list(alone)))))
})

const others = await seed(data, 99)
const [crowd] = await seed(data, 1, 200)
if (!crowd) throw new Error('Nothing was seeded')

await withBackend(async ({ url, memory }) => {
  say('list, 100 others', times(await load(url, 1, 2, () => read(alone, list(alone)))))

  const reads: Readonly<Record<string, (workspace: SeededWorkspace, number: number) => string>> = {
    'document list': list,
    'one document': ({ documentIds }, number) =>
      `/api/documents/${documentIds[number % documentIds.length]}`,
    search: ({ id }) => `/api/workspaces/${id}/documents/search?query=things-7%20field3`,
    dashboard: ({ id }) => `/api/workspaces/${id}/dashboard-summary`,
  }
  for (const [name, path] of Object.entries(reads)) {
    const result = await load(url, 8, 3, (number) => {
      const workspace = others[number % others.length] ?? alone
      return read(workspace, path(workspace, number))
    })
    say(name, `${times(result)}, ${result.perSecond.toFixed(0)} a second`)
  }

  const writes = await load(url, 32, 3, (number) => ({
    method: 'POST',
    path: list(alone),
    cookie: cookieOf(alone),
    body: { document: apiDocument(`written/${number}`), versionComment: null },
  }))
  say('new documents', `${times(writes)}, ${writes.perSecond.toFixed(0)} committed a second`)

  const rounds = []
  for (let round = 0; round < 3; round++) {
    rounds.push({ ...(await writeWhileAllListen(url, crowd, 20)), memory: memory() })
  }
  const writeCount = rounds.reduce((sum, { writes }) => sum + writes, 0)
  const deaf = rounds.reduce((sum, round) => sum + round.deaf, 0)
  say('live events', `200 streams, ${writeCount} writes in a minute, ${deaf} missed the last one`)
  say('memory', `${rounds.map((round) => round.memory).join(', ')} after 20, 40, 60 seconds`)
  if (deaf > 0) process.exitCode = 1
})

async function withBackend(use: (backend: { url: string; memory: () => string }) => Promise<void>) {
  const backend = await startBackend('dist/backend/backend.js', { QUORVANE_DATA: data })
  if (backend.url === null) throw new Error(backend.output())
  try {
    await use({ url: backend.url, memory: () => memoryOf(backend.id) })
  } finally {
    await backend.end('SIGTERM')
  }
}

function read(workspace: SeededWorkspace, path: string) {
  return { path, cookie: cookieOf(workspace) }
}

function cookieOf({ cookies }: SeededWorkspace): string {
  return cookies[0] ?? ''
}

function times({ median, p99 }: Load): string {
  return `median ${ms(median)}, 99% within ${ms(p99)}`
}

function ms(milliseconds: number): string {
  return `${milliseconds.toFixed(1)} ms`
}

function say(what: string, result: string) {
  console.log(`${what.padEnd(18)} ${result}`)
}
