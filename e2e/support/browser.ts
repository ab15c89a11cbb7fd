import { type BrowserContext, chromium } from 'playwright-core'

/** Several programs stand between an action and its effect, and others may use the machine, too. */
export const WAIT_LIMIT_MS = 90_000

/** No test lasts until optimised code has paid for being made. Benchmarks do. */
export const SWITCHES = process.env.VITEST ? ['--js-flags=--no-maglev --no-turbofan'] : []

/** Chromium by itself, as a visitor of the web site has it. */
export async function launchBrowser() {
  const browser = await chromium.launch({
    executablePath: process.env.QUORVANE_HEADLESS_CHROMIUM,
    args: SWITCHES,
  })
  browser.on('context', allowTime)
  return browser
}

/** Playwright's own limit is one that a busy machine misses. */
export function allowTime(context: BrowserContext): void {
  context.setDefaultTimeout(WAIT_LIMIT_MS)
}
