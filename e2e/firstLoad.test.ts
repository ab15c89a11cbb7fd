import { chromium } from 'playwright-core'
import { preview } from 'vite'
import { expect, test } from 'vitest'
import { measureFirstLoad } from '../bench/support/firstLoad.ts'

/** Less than the leanest viewer of API documentation that people use. */
const LIMIT_KIB = 300

test('visitors of public pages load little', async () => {
  const server = await preview({ logLevel: 'error' })
  const browser = await chromium.launch({ executablePath: process.env.QUORVANE_HEADLESS_CHROMIUM })
  try {
    for (const path of ['/', `/public/${'x'.repeat(24)}`]) {
      const url = new URL(path, server.resolvedUrls?.local[0]).href
      expect(await measureFirstLoad(browser, url), path).toBeLessThanOrEqual(LIMIT_KIB)
    }
  } finally {
    await browser.close()
    await server.close()
  }
})
