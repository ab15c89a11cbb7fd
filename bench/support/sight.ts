import type { Page } from 'playwright-core'
import { pageAtRest } from './tasks.ts'

/** An element with a text, and the event that starts the clock; without one, the navigation does. */
type Sight = readonly [selector: string, text: string, event: string | null]

export async function timeOf(page: Page, sight: Sight, act: () => Promise<void>): Promise<number> {
  await pageAtRest(page)
  const [time] = await Promise.all([page.evaluate(whenDrawn, sight), act()])
  return time
}

/** Runs in the page. */
export function whenDrawn([selector, text, event]: Sight): Promise<number> {
  return new Promise((resolve, reject) => {
    setTimeout(() => reject(new Error(`"${text}" was never drawn`)), 10_000)
    const watch = (start: number): unknown =>
      requestAnimationFrame(() => {
        if (document.querySelector(selector)?.textContent.replaceAll(',', '') !== text)
          return watch(start)
        // A task that a frame starts runs once that frame is painted.
        const channel = new MessageChannel()
        channel.port1.onmessage = () => resolve(performance.now() - start)
        channel.port2.postMessage(null)
      })
    if (event === null) watch(0)
    else addEventListener(event, ({ timeStamp }) => watch(timeStamp), { capture: true, once: true })
  })
}
