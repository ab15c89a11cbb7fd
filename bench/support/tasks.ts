import type { Page } from 'playwright-core'
import { median } from './times.ts'

/** Of a trace, as far as it is read here; times in microseconds. */
interface TraceEvent {
  readonly name: string
  readonly pid: number
  readonly tid: number
  readonly ts: number
  readonly dur?: number
  /** Without the time in which other programs had the processor. */
  readonly tdur?: number
  readonly args: { readonly name?: string }
}

/** What a user does in a page. `type` is that of the first event that the page hears of it. */
export interface Press {
  readonly page: Page
  readonly type: 'keydown' | 'click'
  readonly act: () => Promise<void>
}

/** The longest that one task keeps a page from answering while something happens, in milliseconds. */
export async function longestTask(page: Page, act: () => Promise<void>): Promise<number> {
  const endTrace = await beginTrace(page)
  await act()
  const tasks = tasksIn(await endTrace())
  if (tasks.length === 0) throw new Error('The trace holds no task of a page')
  return tasks.reduce((longest, { tdur = 0 }) => Math.max(longest, tdur / 1000), 0)
}

/**
 * The median time that a page computes from each press until the next frame is painted, and `moreMs` longer: script,
 * layout and paint, in milliseconds. Neither a busy machine nor the wait for the screen counts. The presses take turns.
 */
export async function workOfPresses(
  presses: readonly Press[],
  runs: number,
  moreMs = 0,
): Promise<number[]> {
  // A browser takes one trace at a time, of all its pages.
  const browsers = new Map(presses.map(({ page }) => [page.context().browser(), page]))
  const endings = await Promise.all([...browsers.values()].map(beginTrace))
  for (let run = 0; run < runs; run += 1) {
    for (const [place, { page, type, act }] of presses.entries()) {
      const watch = await page.evaluateHandle(markNextPress, { type, place, moreMs })
      await act()
      await watch.evaluate(({ end }) => end)
      await pageAtRest(page)
    }
  }
  const traces = await Promise.all(endings.map((endTrace) => endTrace()))
  return presses.map((_, place) => {
    const works = traces.flatMap((events) => worksIn(events, place))
    if (works.length !== runs) throw new Error(`${works.length} of ${runs} presses were traced`)
    return median(works)
  })
}

/** Ends when the page has done what it put off. It is idle between frames only, and at rest it draws none. */
export function pageAtRest(page: Page): Promise<void> {
  return page.evaluate(
    () =>
      new Promise<void>((resolve) => {
        let frame = requestAnimationFrame(function draw() {
          frame = requestAnimationFrame(draw)
        })
        const end = () => {
          cancelAnimationFrame(frame)
          resolve()
        }
        requestIdleCallback(end, { timeout: 1000 })
      }),
  )
}

/** Runs in the page. */
function markNextPress({ type, place, moreMs }: { type: string; place: number; moreMs: number }) {
  const end = new Promise<void>((resolve) => {
    const finish = () => {
      performance.mark(`end ${place}`)
      resolve()
    }
    const watch = () => {
      performance.mark(`press ${place}`)
      requestAnimationFrame(() => {
        // A task that a frame starts runs once that frame is painted.
        const channel = new MessageChannel()
        channel.port1.onmessage = () => (moreMs > 0 ? setTimeout(finish, moreMs) : finish())
        channel.port2.postMessage(null)
      })
    }
    addEventListener(type, watch, { capture: true, once: true })
  })
  return { end }
}

function worksIn(events: readonly TraceEvent[], place: number): number[] {
  const tasks = tasksIn(events)
  const marked = (name: string) =>
    events.filter((event) => event.name === `${name} ${place}`).toSorted((a, b) => a.ts - b.ts)
  const ends = marked('end')
  return marked('press').map((press, run) => {
    const end = ends[run]?.ts ?? 0
    return tasks
      .filter((task) => threadOf(task) === threadOf(press))
      .filter(({ ts, dur = 0 }) => ts + dur >= press.ts && ts < end)
      .reduce((sum, { tdur = 0 }) => sum + tdur / 1000, 0)
  })
}

async function beginTrace(page: Page): Promise<() => Promise<readonly TraceEvent[]>> {
  const browser = await page.context().browser()?.newBrowserCDPSession()
  if (!browser) throw new Error('The page has no browser')
  const events: TraceEvent[] = []
  browser.on('Tracing.dataCollected', ({ value }) => {
    for (const event of value) events.push(event as unknown as TraceEvent)
  })
  const includedCategories = ['toplevel', 'blink.user_timing']
  await browser.send('Tracing.start', { traceConfig: { includedCategories } })
  return async () => {
    const isComplete = new Promise((resolve) => browser.once('Tracing.tracingComplete', resolve))
    await browser.send('Tracing.end')
    await isComplete
    await browser.detach()
    return events
  }
}

/** Those of the threads on which pages run. */
function tasksIn(events: readonly TraceEvent[]): TraceEvent[] {
  const pageThreads = new Set(
    events
      .filter(({ name, args }) => name === 'thread_name' && args.name === 'CrRendererMain')
      .map(threadOf),
  )
  return events.filter(
    (event) => event.name.endsWith('RunTask') && pageThreads.has(threadOf(event)),
  )
}

function threadOf({ pid, tid }: TraceEvent): string {
  return `${pid} ${tid}`
}
