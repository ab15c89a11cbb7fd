import { isDeepStrictEqual } from 'node:util'
import type { Page } from 'playwright-core'

/**
 * What `look` finds once it has stayed the same for some frames: a wheel goes on after its event, and what
 * comes into sight gets its real height only then.
 */
export async function atRest<Found>(page: Page, look: () => Promise<Found>): Promise<Found> {
  let before = await look()
  for (;;) {
    await page.evaluate(someFrames)
    const now = await look()
    if (isDeepStrictEqual(now, before)) return now
    before = now
  }
}

/** Runs in the page. */
async function someFrames(): Promise<void> {
  for (let frame = 0; frame < 5; frame += 1) await new Promise(requestAnimationFrame)
}
