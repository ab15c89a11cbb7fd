import { gzipSync } from 'node:zlib'
import type { Browser, Page } from 'playwright-core'

/** The JavaScript that a page loads before it rests, gzipped, in KiB. */
export async function measureFirstLoad(
  browser: Browser,
  url: string,
  prepare: (page: Page) => Promise<unknown> = async () => {},
): Promise<number> {
  const page = await browser.newPage()
  await prepare(page)
  const sizes: Promise<number>[] = []
  page.on('response', (response) => {
    if (response.request().resourceType() !== 'script') return
    sizes.push(response.body().then((body) => gzipSync(body).length))
  })
  await page.goto(url, { waitUntil: 'networkidle' })
  const total = (await Promise.all(sizes)).reduce((sum, size) => sum + size, 0)
  await page.close()
  return Math.round(total / 1024)
}
