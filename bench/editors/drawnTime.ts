import type { Locator, Page } from 'playwright-core'
import type { SheetSettings } from '../../e2e/support/sheet.ts'
import { type Press, pageAtRest, workOfPresses } from '../support/tasks.ts'
import { median } from '../support/times.ts'

export type OpenSheet = (settings: SheetSettings) => Promise<Page>

const KEYS = 41

/** What a page computes from a key in each field until the next frame is painted: the median, in milliseconds. */
export async function workOfKeys(fields: readonly Locator[]): Promise<number[]> {
  const keyIn = (field: Locator): Press => ({
    page: field.page(),
    type: 'keydown',
    act: () => field.page().keyboard.press('a'),
  })
  for (const field of fields) await field.click()
  return workOfPresses(fields.map(keyIn), KEYS)
}

/** The median time from a press on the button until the next frame is drawn, in milliseconds. */
export function clickTime(button: Locator): Promise<number> {
  return medianDrawnTime(button.page(), 'click', 5, () => button.click())
}

export async function medianDrawnTime(
  page: Page,
  eventType: string,
  runs: number,
  act: () => Promise<void>,
): Promise<number> {
  const times: number[] = []
  for (let run = 0; run < runs; run += 1) {
    const watch = await page.evaluateHandle(watchNextEvent, eventType)
    await act()
    times.push(await watch.evaluate(({ time }) => time))
    // What was put off, such as the rail, is drawn between two keys of a person too.
    await pageAtRest(page)
  }
  return median(times)
}

function watchNextEvent(eventType: string) {
  const time = new Promise<number>((resolve) => {
    const watch = (event: Event): void => {
      requestAnimationFrame(() => {
        // A task that a frame starts runs once that frame is painted.
        const channel = new MessageChannel()
        channel.port1.onmessage = () => resolve(performance.now() - event.timeStamp)
        channel.port2.postMessage(null)
      })
    }
    addEventListener(eventType, watch, { capture: true, once: true })
  })
  return { time }
}

export function against(time: number, other: number, otherName: string, limit: number): string {
  const ratio = (time / other).toFixed(2)
  return `${time.toFixed(0)} ms, ${otherName} ${other.toFixed(0)} ms (${ratio} ×, at most ${limit})`
}

export async function medianOfRuns(
  measureOnce: (run: number) => Promise<number>,
  runs = 5,
): Promise<number> {
  const times: number[] = []
  for (let run = 0; run < runs; run += 1) times.push(await measureOnce(run))
  return median(times)
}
