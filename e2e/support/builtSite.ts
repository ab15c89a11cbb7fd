import { chromium } from 'playwright-core'
import { preview } from 'vite'

/** The built pages in a plain browser: no backend stands behind them. */
export async function startBuiltSite() {
  const server = await preview({ logLevel: 'error' })
  const browser = await chromium.launch({ executablePath: process.env.QUORVANE_HEADLESS_CHROMIUM })
  return {
    browser,
    url: server.resolvedUrls?.local[0] ?? '',
    end: async () => {
      await browser.close()
      await server.close()
    },
  }
}
