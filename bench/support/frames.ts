/*
 * Runs a chain of animation frames in the page while `act` works, and answers the widest gap
 * between two of its callbacks.
 */
import type { Page } from 'playwright-core'

/** The longest time between two frames while something happens, in milliseconds. */
export async function longestHold(page: Page, act: () => Promise<void>): Promise<number> {
  // A handle keeps the object in the page, since `stop` could not be serialised.
  const watch = await page.evaluateHandle(watchFrames)
  await act()
  return watch.evaluate(({ stop }) => stop())
}

function watchFrames() {
  let longest = 0
  let last = performance.now()
  let frame = requestAnimationFrame(function note() {
    longest = Math.max(longest, performance.now() - last)
    last = performance.now()
    frame = requestAnimationFrame(note)
  })
  const stop = () => {
    cancelAnimationFrame(frame)
    return longest
  }
  return { stop }
}
