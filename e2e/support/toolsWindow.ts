import type { Page } from 'playwright-core'
import { onTestFinished } from 'vitest'
import type { Desktop } from './desktop.ts'

/** The second window. It closes with the test, also with one that fails: the next shares the application. */
export async function openToolsWindow({ page, context }: Desktop): Promise<Page> {
  const opening = context.waitForEvent('page')
  onTestFinished(async () => (await opening).close())
  await page.evaluate(() => window.quorvaneDesktop?.openDeveloperToolsWindow({ tab: 'sql' }))
  return await opening
}
