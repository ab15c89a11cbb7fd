import type { Locator, Page } from 'playwright-core'
import type { SheetSettings } from '../../e2e/support/sheet.ts'
import { median } from '../support/times.ts'

export type OpenSheet = (settings: SheetSettings) => Promise<Page>

/** The median time from a key in the field until the next frame is drawn, in milliseconds. */
export async function keyPressTime(field: Locator): Promise<number> {
  await field.click()
  return medianDrawnTime(field.page(), 'keydown', 21, () => field.page().keyboard.press('a'))
}

/** The same for two pages. */
export async function keyPressTimes(one: Locator, other: Locator): Promise<[number, number]> {
  const key = (page: Page) => () =>
    medianDrawnTime(page, 'keydown', 1, () => page.keyboard.press('a'))
  await one.click()
  await other.click()
  return mediansInTurns(key(one.page()), key(other.page()), 41)
}

/** The two take turns, so that a busy machine slows both alike. */
export async function mediansInTurns(
  measureOne: () => Promise<number>,
  measureOther: () => Promise<number>,
  runs: number,
): Promise<[number, number]> {
  const times: [number[], number[]] = [[], []]
  for (let run = 0; run < runs; run += 1) {
    times[0].push(await measureOne())
    times[1].push(await measureOther())
  }
  return [median(times[0]), median(times[1])]
}

/** The same for a press on a button. */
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
    await page.evaluate(
      () => new Promise((resolve) => requestIdleCallback(resolve, { timeout: 1000 })),
    )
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
