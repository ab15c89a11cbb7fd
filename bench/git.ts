// A job may take 1.3 times as long as the import of its file. 200 connections on 10 repositories may cost
// the watcher 10 commands a round, and their summary has to answer as fast as a list of 200 documents.
import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { delimiter, join } from 'node:path'
import { setTimeout as pause } from 'node:timers/promises'
import { startBackend } from '../backend/testing/process.ts'
import { createRepositories, openApiText } from '../backend/testing/repositories.ts'
import type { GitAutomationSummary } from '../contract/api/git.ts'
import { call, takingTurns } from './backend/load.ts'
import { openApiFile } from './backend/openApiFile.ts'
import { type SeededWorkspace, seed } from './backend/seed.ts'
import { median } from './support/times.ts'

const RUNS = 7
const [REPOSITORIES, BRANCHES] = [10, 20]

const data = mkdtempSync(join(tmpdir(), 'quorvane-bench-'))
const repositories = createRepositories()
process.once('exit', () => {
  rmSync(data, { recursive: true })
  repositories.remove()
})

const content = JSON.stringify(openApiFile(1200))
repositories.add('large.git').push({ 'openapi.json': content })
for (let number = 0; number < REPOSITORIES; number += 1) {
  const repository = repositories.add(`small/${number}.git`)
  for (let branch = 0; branch < BRANCHES; branch += 1) {
    repository.push({ 'openapi.json': openApiText({}) }, { branch: `${branch}` })
  }
}

// A `git` that notes each start and hands over to the real one.
const commands = join(data, 'commands')
mkdirSync(join(data, 'bin'))
const noting = `#!/bin/sh\necho "$2" >> '${commands}'\nPATH="\${PATH#*:}" exec git "$@"\n`
writeFileSync(join(data, 'bin', 'git'), noting, { mode: 0o755 })

const [watched, ...others] = await seed(data, 1 + 2 * (RUNS + 1))
if (!watched) throw new Error('Nothing was seeded')
const backend = await startBackend('dist/tested/backend/backend.js', {
  QUORVANE_DATA: data,
  QUORVANE_GIT_REPOSITORIES: repositories.folder,
  PATH: [join(data, 'bin'), process.env.PATH].join(delimiter),
})
if (backend.url === null) throw new Error(backend.output())
const url = backend.url
const [large, ...small] = (await summaryWhen(watched, (one) => one.repositories.length > 0))
  .repositories

const times = { imports: [] as number[], jobs: [] as number[] }
for (let run = 0; run <= RUNS; run += 1) {
  times.imports.push(await importTime(others[2 * run] ?? watched))
  times.jobs.push(await jobTime(others[2 * run + 1] ?? watched))
}
// The first run is for the compiler.
const [imported, job] = [median(times.imports.slice(1)), median(times.jobs.slice(1))]
console.log(
  `1,200 operations: import ${imported.toFixed(0)} ms, job ${job.toFixed(0)} ms (${(job / imported).toFixed(2)} ×)`,
)

for (const { id } of small) {
  for (let branch = 0; branch < BRANCHES; branch += 1) await connect(watched, id, `${branch}`)
}
await summaryWhen(watched, hasLanded)
console.log(`200 connections: ${await commandsOfOneRound()} commands a round`)
const [summary = 0, list = 0] = await takingTurns(url, 501, [
  () => callIn(watched, 'git-automation'),
  () => callIn(watched, 'documents'),
])
console.log(`summary ${summary.toFixed(2)} ms, document list ${list.toFixed(2)} ms`)
await backend.end('SIGTERM')

async function importTime(workspace: SeededWorkspace): Promise<number> {
  const body = Buffer.from(JSON.stringify({ content }))
  const begin = performance.now()
  await call(url, { ...callIn(workspace, 'imports/openapi/commit'), method: 'POST', body })
  return performance.now() - begin
}

/** From the answer to connecting, which stores the job, until a window sees that it has ended. */
async function jobTime(workspace: SeededWorkspace): Promise<number> {
  await connect(workspace, large?.id, 'main')
  const begin = performance.now()
  const [connection] = (await summaryWhen(workspace, hasLanded)).connections
  const time = performance.now() - begin
  const path = `git-automation/connections/${connection?.id}`
  await call(url, { ...callIn(workspace, path), method: 'DELETE' })
  return time
}

/** Rounds are 5 s apart, so one lies between two seconds in which nothing is started. */
async function commandsOfOneRound(): Promise<number> {
  const started = () => readFileSync(commands, 'utf8').split('\n').length
  const whenQuiet = async (last = started()): Promise<number> => {
    await pause(1000)
    return started() === last ? last : whenQuiet()
  }
  const before = await whenQuiet()
  for (let waited = 0; waited < 100 && started() === before; waited += 1) await pause(100)
  return (await whenQuiet()) - before
}

function connect(
  workspace: SeededWorkspace,
  authorizationId: number | undefined,
  branchName: string,
) {
  const body = { authorizationId, branchName, openapiPath: 'openapi.json', categoryName: 'Git' }
  return call(url, { ...callIn(workspace, 'git-automation/connections'), method: 'POST', body })
}

function hasLanded({ connections }: GitAutomationSummary): boolean {
  return connections.every(({ latestJob }) => latestJob?.status === 'DONE')
}

async function summaryWhen(
  workspace: SeededWorkspace,
  holds: (summary: GitAutomationSummary) => boolean,
): Promise<GitAutomationSummary> {
  for (const end = performance.now() + 60_000; performance.now() < end; await pause(10)) {
    const summary = JSON.parse(await call(url, callIn(workspace, 'git-automation')))
    if (holds(summary)) return summary
  }
  throw new Error('Git did not come to an end.')
}

function callIn({ id, cookies }: SeededWorkspace, path: string) {
  return { path: `/api/workspaces/${id}/${path}`, cookie: cookies[0] ?? '' }
}
