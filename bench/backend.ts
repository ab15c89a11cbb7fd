import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { setTimeout as pause } from 'node:timers/promises'
import { startBackend } from '../backend/testing/process.ts'
import { largeBodies, longWrites } from './backend/burdens.ts'
import { type Waiting, watchBystanders } from './backend/bystanders.ts'
import { at, crowd, findMostPeople, peopleOf } from './backend/crowd.ts'
import { call, type Load, load, takingTurns } from './backend/load.ts'
import { apiDocument, approveDrafts, type SeededWorkspace, seed } from './backend/seed.ts'
import { writeWhileAllListen } from './backend/streams.ts'
import { saveBeforeWindows } from './backend/windows.ts'
import { memoryBelow, memoryOf } from './support/memory.ts'
import { median } from './support/times.ts'

const MOST_MORE_MS = 200

const data = mkdtempSync(join(tmpdir(), 'quorvane-bench-'))
process.once('exit', () => rmSync(data, { recursive: true }))

const [alone] = await seed(data, 1)
if (!alone) throw new Error('Nothing was seeded')
const list = ({ id }: SeededWorkspace) => `/api/workspaces/${id}/documents`
const reads: Readonly<Record<string, (workspace: SeededWorkspace, number: number) => string>> = {
  'document list': list,
  'one document': ({ documentIds }, number) =>
    `/api/documents/${documentIds[number % documentIds.length]}`,
  search: ({ id }) => `/api/workspaces/${id}/documents/search?query=things-7%20field3`,
  dashboard: ({ id }) => `/api/workspaces/${id}/dashboard-summary`,
}

await withBackend(async ({ url }) => {
  say('list, 1 workspace', times(await load(url, 1, 2, () => read(alone, list(alone)))))
})

const others = await seed(data, 99)
const [listeners] = await seed(data, 1, 200)
if (!listeners) throw new Error('Nothing was seeded')

await withBackend(async ({ url, memory }) => {
  say('list, 100 others', times(await load(url, 1, 2, () => read(alone, list(alone)))))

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
    rounds.push({ ...(await writeWhileAllListen(url, listeners, 20)), memory: memory() })
  }
  const writeCount = rounds.reduce((sum, { writes }) => sum + writes, 0)
  const deaf = rounds.reduce((sum, round) => sum + round.deaf, 0)
  say('live events', `200 streams, ${writeCount} writes in a minute, ${deaf} missed the last one`)
  say('memory', `${rounds.map((round) => round.memory).join(', ')} after 20, 40, 60 seconds`)
  if (deaf > 0) process.exitCode = 1
})

const [small] = await seed(data, 1, 4, 500)
const [large] = await seed(data, 1, 4, 5000)
const [bystanders, sender] = others
if (!small || !large || !bystanders || !sender) throw new Error('Nothing was seeded')

await withBackend(async ({ url, memory }) => {
  console.log('\n99% of the calls of others, and how much longer than on an idle backend')
  const watch = (work: () => Promise<unknown>) => watchBystanders(url, bystanders, work)
  // The first calls after a start are slow with or without a burden.
  await watch(() => pause(1000))
  const idle = await watch(() => pause(15_000))
  say('idle', waiting(idle, idle, MOST_MORE_MS))
  const burdens = { ...largeBodies(url, sender), ...longWrites(url, data, large, listeners) }
  for (const [name, getReady] of Object.entries(burdens)) {
    // Whoever writes waits for the one who stores it.
    const most = name === 'guide of 18 MB' ? 600 : MOST_MORE_MS
    say(name, waiting(await watch(await getReady()), idle, most))
  }
  say('memory', memory())

  console.log('\n500 and 5,000 documents; lists and search at most × 10, one document × 1')
  const published = ({ id }: SeededWorkspace) => `/api/workspaces/${id}/shared-documents`
  await call(url, {
    ...read(small, `${published(small)}/publish-latest`),
    method: 'POST',
    body: { sourceDocumentIds: small.documentIds },
  })
  const compared: typeof reads = { ...reads, 'published list': published }
  for (const [name, path] of Object.entries(compared)) {
    const readIn = (workspace: SeededWorkspace) => (round: number) =>
      read(workspace, path(workspace, round))
    const [few = 0, many = 0] = await takingTurns(url, 41, [readIn(small), readIn(large)])
    say(name, `${ms(few)} and ${ms(many)}: × ${(many / few).toFixed(1)}`)
  }
})

const [young, old] = await seed(data, 2, 4, 300)
if (!young || !old) throw new Error('Nothing was seeded')
await approveDrafts(data, old, 10_000)

await withBackend(async ({ url }) => {
  console.log(
    '\n300 documents after a save, without drafts and with 10,000 approved ones; at most × 2',
  )
  const lists = ['documents', 'dashboard-summary', 'review-drafts', 'drafts']
  // Lists are kept until anything is stored.
  const save = () => ({
    ...read(alone, `/api/workspaces/${alone.id}/header-templates`),
    method: 'POST',
    body: { name: 'Saved', headers: [{ keyName: 'X-Key' }] },
  })
  for (const name of lists) {
    const readIn = (workspace: SeededWorkspace) => () =>
      read(workspace, `/api/workspaces/${workspace.id}/${name}`)
    const [, few = 0, , many = 0] = await takingTurns(url, 41, [
      save,
      readIn(young),
      save,
      readIn(old),
    ])
    // One that was empty now has a line for each document.
    const limit = name === 'drafts' ? 50 : 2 * few
    say(name, `${ms(few)} and ${ms(many)}: ${judge(many, limit)}`)
  }
})

const [team] = await seed(data, 1, 201, 5000)
if (!team) throw new Error('Nothing was seeded')

await withBackend(async ({ url }) => {
  console.log('\n200 open windows in a team of 5,000 documents, a save every 2 s')
  const { lists, opened } = await saveBeforeWindows(url, team, 15)
  say('last window', `${spread(lists)}: ${judge(Math.max(...lists), 1000)}`)
  say('one document', `${spread(opened)}: ${judge(Math.max(...opened), 300)}`)

  console.log('\nFour of them search without a pause, and a fifth opens documents')
  const [searches, opening] = await Promise.all([
    load(url, 4, 3, (number) => ({
      path: `${list(team)}/search?query=things%20field3`,
      cookie: team.cookies[number % 4],
    })),
    load(url, 1, 3, (number) => ({
      path: `/api/documents/${team.documentIds[number]}`,
      cookie: team.cookies[4],
    })),
  ])
  say('search', times(searches))
  say('one document', `${times(opening)}: ${judge(opening.median, 50)}`)
})

const people = {
  1000: peopleOf(await seed(data, 20, 10, 1000)),
  5000: peopleOf(await seed(data, 4, 50, 5000)),
}

await withBackend(async ({ url }) => {
  console.log(
    '\n200 people who call without a pause for a minute, in 20 workspaces of 1,000 documents',
  )
  const { times, answered } = await crowd(url, people[1000], 60)
  for (const [kind, sorted] of times) {
    const [median, p99] = [at(sorted, 0.5), at(sorted, 0.99)]
    const limit = Math.max(1000, 2 * median)
    say(kind, `median ${ms(median)}, 99% within ${ms(p99)}: ${judge(p99, limit)}`)
  }
  const [fewest = 0, most = 0] = [answered[0], answered.at(-1)]
  say('calls of each', `${fewest} to ${most}: ${judge(most, 2 * fewest, '')}`)

  console.log('\nSo many can call without a pause until 1% of the calls take longer than a second')
  for (const [documents, all] of Object.entries(people)) {
    const most = await findMostPeople(url, all)
    const carried = `${most.people} people, ${most.perSecond.toFixed(0)} calls a second`
    say(`${documents} documents`, most.people ? carried : 'not even 10 people')
  }
})

async function withBackend(use: (backend: { url: string; memory: () => string }) => Promise<void>) {
  const backend = await startBackend('dist/tested/backend/backend.js', {
    QUORVANE_DATA: data,
    // Callers say where they are.
    QUORVANE_TRUSTED_PROXY: '127.0.0.1',
  })
  if (backend.url === null) throw new Error(backend.output())
  const memory = () =>
    `${memoryOf(backend.id)}, ${memoryBelow(backend.id ?? 0).toFixed(0)} MB for long calls`
  try {
    await use({ url: backend.url, memory })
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

function spread(all: readonly number[]): string {
  return `median ${ms(median(all))}, longest ${ms(Math.max(...all))}`
}

function waiting(during: Waiting, idle: Waiting, most: number): string {
  const kinds = ['signIn', 'save', 'read'] as const
  const [signIn, save, read] = kinds.map((kind) => ms(during[kind]).padStart(9))
  const more = Math.max(0, ...kinds.map((kind) => during[kind] - idle[kind]))
  const details = `longest ${ms(during.longest)} in ${during.seconds.toFixed(1)} s`
  return `sign-in ${signIn}, save ${save}, read ${read}: + ${ms(more).padStart(9)}, ${judge(more, most)} (${details})`
}

/** Whoever reads the result sees at once what to look at. */
function judge(value: number, limit: number, unit = ' ms'): string {
  return `${value > limit ? 'TOO MUCH' : 'good'}, at most ${limit.toFixed(0)}${unit}`
}

function ms(milliseconds: number): string {
  return `${milliseconds.toFixed(1)} ms`
}

function say(what: string, result: string) {
  console.log(`${what.padEnd(18)} ${result}`)
}
