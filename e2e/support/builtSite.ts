import { preview } from 'vite'
import { launchBrowser } from './browser.ts'

/** The built pages in a plain browser: no backend stands behind them. */
export async function startBuiltSite() {
  const server = await preview({ logLevel: 'error' })
  const browser = await launchBrowser()
  return {
    browser,
    url: server.resolvedUrls?.local[0] ?? '',
    end: async () => {
      await browser.close()
      await server.close()
    },
  }
}
