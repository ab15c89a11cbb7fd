import { type BrowserContext, chromium, type LaunchOptions } from 'playwright-core'

/** Several programs stand between an action and its effect, and others may use the machine, too. */
export const WAIT_LIMIT_MS = 90_000

/** Of the application that is tested. */
export const SWITCHES = sparing([])

/**
 * Of the application without a display: no process only for drawing, and none only for starting others.
 * Chromium allows that where it has no sandbox, as for root.
 */
export const FEWER_PROCESSES =
  process.env.VITEST && process.getuid?.() === 0 ? ['--in-process-gpu', '--no-zygote'] : []

/** Chromium by itself, as a visitor of the web site has it. */
export async function launchBrowser(options?: LaunchOptions) {
  const browser = await chromium.launch({
    ...options,
    executablePath: process.env.QUORVANE_HEADLESS_CHROMIUM,
    // Chromium heeds only the last list of features, so ours names the one that Playwright needs for its pictures.
    args: sparing(['CDPScreenshotNewSurface']),
    // Without a locale, as in most containers, files with a Korean name would arrive as "download".
    env: { ...process.env, LC_ALL: 'C.UTF-8' },
  })
  browser.on('context', allowTime)
  return browser
}

/**
 * For tests, not for benchmarks: none lasts until optimised code has paid for being made, and other
 * tests use the other cores, so that more threads and processes would only take turns.
 */
function sparing(features: readonly string[]): string[] {
  if (!process.env.VITEST) return []
  const all = ['NetworkServiceInProcess2', 'PartitionAllocLargeEmptySlotSpanRing', ...features]
  return [
    '--js-flags=--no-maglev --no-turbofan --single-threaded',
    '--num-raster-threads=1',
    // Else each start makes one ready that only WebGL would use.
    '--disable-gpu',
    `--enable-features=${all.join(',')}`,
  ]
}

/** Playwright's own limit is one that a busy machine misses. */
export function allowTime(context: BrowserContext): void {
  context.setDefaultTimeout(WAIT_LIMIT_MS)
}
