import type { Browser, BrowserContextOptions, Page } from 'playwright-core'
import { test as base, expect } from 'vitest'
import { launchBrowser } from './browser.ts'
import { startBuiltSite } from './builtSite.ts'

/** A test that extends another has fixtures of its own; what costs a start stands here, once for all of them. */
let browser: Promise<Browser> | undefined
let site: ReturnType<typeof startBuiltSite> | undefined

/** Tests in a plain browser. All files of a worker share it, so each opens its own pages and closes nothing else. */
export const test = base
  // biome-ignore lint/correctness/noEmptyPattern: Vitest reads from the pattern what a fixture needs.
  .extend('browser', { scope: 'worker' }, async ({}, { onCleanup }) => {
    if (!browser) {
      const starting = launchBrowser()
      browser = starting
      onCleanup(async () => (await starting).close())
    }
    return await browser
  })
  /** A page with a storage and cookies of its own, until the test ends. */
  .extend('openPage', ({ browser }, { onCleanup }) => {
    const opened: Page[] = []
    const brokenRules: string[] = []
    onCleanup(async () => {
      for (const page of opened) {
        // It may still ask for something, and what a route answers then would fail the run.
        await page.unrouteAll({ behavior: 'ignoreErrors' })
        await page.close()
      }
      expect(brokenRules, 'Pages may do only what their policy allows.').toEqual([])
    })
    return async (options?: BrowserContextOptions) => {
      const page = await browser.newPage(options)
      opened.push(page)
      page.on('console', (message) => {
        const text = message.text()
        if (text.includes('Content Security Policy')) brokenRules.push(text)
      })
      return page
    }
  })
  /** The built pages, as the demo needs them: no backend stands behind them. */
  // biome-ignore lint/correctness/noEmptyPattern: Vitest reads from the pattern what a fixture needs.
  .extend('site', { scope: 'worker' }, async ({}, { onCleanup }) => {
    if (!site) {
      const starting = startBuiltSite()
      site = starting
      onCleanup(async () => (await starting).end())
    }
    return await site
  })
