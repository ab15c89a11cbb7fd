/*
 * Starts the desktop host seven times, each with a new profile, and prints the median load time
 * and the median memory at rest. The runs share a backend and follow one another, so that they do
 * not compete for the processor. Within a run memory is read after the idle wait and before
 * connecting, and the load time is asked of the page afterwards. Memory comes from `/proc`, which
 * ties this to Linux.
 */
import { once } from 'node:events'
import { mkdtempSync, readdirSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { setTimeout as wait } from 'node:timers/promises'
import { startBackend } from '../e2e/support/backend.ts'
import { connect } from '../e2e/support/connection.ts'
import { spawnHost } from '../e2e/support/desktop.ts'

const RUNS = 7
const IDLE_MS = 6_000

const isVisible = Boolean(process.env.DISPLAY)
const backend = await startBackend()
const runs: { readonly time: number; readonly memory: number }[] = []
for (let run = 0; run < RUNS; run += 1) runs.push(await measure())
await backend.end()
console.log(isVisible ? 'real windows' : 'without a display, which takes less of both')
say('from the start to the loaded window', median(runs.map(({ time }) => time)), 'ms')
say('memory of the idle application', median(runs.map(({ memory }) => memory)), 'MB')

async function measure() {
  const profile = mkdtempSync(join(tmpdir(), 'quorvane-user-'))
  const start = Date.now()
  const host = spawnHost(backend.url, { profile, isVisible })
  await wait(IDLE_MS)
  const memory = memoryOf(host.pid)
  // Only now, since being watched slows the start.
  const browser = await connect(host, profile)
  const loaded = await browser
    .contexts()[0]
    ?.pages()[0]
    ?.evaluate(() => {
      const [navigation] = performance.getEntriesByType('navigation')
      // `timeOrigin` counts from the same epoch as `Date.now()`, so the sum can be compared with
      // `start`, taken in another process. `loadEventEnd` is 0 until the load event is over, so
      // the idle wait must outlast the loading.
      return performance.timeOrigin + (navigation as PerformanceNavigationTiming).loadEventEnd
    })
  host.kill('SIGTERM')
  await once(host, 'exit')
  await browser.close()
  // Processes that the host started may still write here for a moment, hence the retries.
  rmSync(profile, { recursive: true, maxRetries: 20 })
  // Without a page `loaded` is undefined and the time becomes NaN.
  return { time: Number(loaded) - start, memory }
}

function say(name: string, value: number, unit: string): void {
  console.log(`${name}: ${Math.round(value)} ${unit}`)
}

/** The process with all that it started, each shared page of memory counted once. */
function memoryOf(processId: number | undefined): number {
  const parents = new Map(
    readdirSync('/proc')
      .map(Number)
      .filter(Number.isInteger)
      .map((id) => [id, Number(/^PPid:\s*(\d+)/m.exec(read(id, 'status'))?.[1])]),
  )
  // Climbs from parent to parent until it meets `processId`. It ends with false at an id that is
  // not in the map, such as 0 above the first process, or NaN where the status could not be read.
  const isOwn = (id: number | undefined): boolean =>
    id !== undefined && (id === processId || isOwn(parents.get(id)))
  return [...parents.keys()]
    .filter(isOwn)
    .map((id) => Number(/^Pss:\s*(\d+)/m.exec(read(id, 'smaps_rollup'))?.[1] ?? 0) / 1024)
    .reduce((sum, size) => sum + size, 0)
}

/** The process may have ended meanwhile. */
function read(id: number, file: string): string {
  try {
    return readFileSync(`/proc/${id}/${file}`, 'utf8')
  } catch {
    return ''
  }
}

function median(values: readonly number[]): number {
  // Of an even number of values this takes the upper middle one, and of none NaN.
  return values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)] ?? Number.NaN
}
