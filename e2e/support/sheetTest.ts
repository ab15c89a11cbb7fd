import type { Page } from 'playwright-core'
import { test as base } from './browserTest.ts'
import { SHEET_WINDOW, type SheetSettings, startSheet } from './sheet.ts'

/** Tests of editors and viewers in Chromium, without a backend: `openSheet({ page: 'api' })`. */
export const test = base
  .extend('sheet', { scope: 'worker' }, async ({ browser }, { onCleanup }) => {
    // One for all pages: in a context of its own, each would load and compile everything again.
    const context = await browser.newContext(SHEET_WINDOW)
    await context.addInitScript(() => {
      // What an earlier test has stored; frames with a guide have none.
      if (location.pathname.endsWith('/sheet/')) localStorage.clear()
    })
    const sheet = await startSheet(() => context.newPage())
    onCleanup(sheet.end)
    return sheet
  })
  .extend('openSheet', async ({ sheet }, { onCleanup }) => {
    const opened: Page[] = []
    onCleanup(async () => {
      for (const page of opened) await page.close()
    })
    return async (settings: SheetSettings, width?: number) => {
      const page = await sheet.open(settings, width)
      opened.push(page)
      return page
    }
  })
