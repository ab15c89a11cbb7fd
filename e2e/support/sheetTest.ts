import type { Page } from 'playwright-core'
import { test as base } from 'vitest'
import { type SheetSettings, startSheet } from './sheet.ts'

/** Tests of editors and viewers in Chromium, without a backend: `openSheet({ page: 'api' })`. */
export const test = base
  // biome-ignore lint/correctness/noEmptyPattern: Vitest reads from the pattern what a fixture needs.
  .extend('sheet', { scope: 'worker' }, async ({}, { onCleanup }) => {
    const sheet = await startSheet()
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
