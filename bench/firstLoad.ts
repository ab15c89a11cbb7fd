import { gzipSync } from 'node:zlib'
import { chromium } from 'playwright-core'
import { preview } from 'vite'

/** What a visitor loads before a page is there. */
const PAGES = {
  'a public link': `/public/${'x'.repeat(24)}`,
  'the home page': '/',
  'the signed-in application': '/demo',
}

const server = await preview({ logLevel: 'error' })
const browser = await chromium.launch({ executablePath: process.env.QUORVANE_HEADLESS_CHROMIUM })
try {
  for (const [name, path] of Object.entries(PAGES)) {
    console.log(`JavaScript of ${name}, gzipped: ${await measureScripts(path)} KiB`)
  }
} finally {
  await browser.close()
  await server.close()
}

async function measureScripts(path: string): Promise<number> {
  const page = await browser.newPage()
  const sizes: Promise<number>[] = []
  page.on('response', (response) => {
    if (response.request().resourceType() !== 'script') return
    sizes.push(response.body().then((body) => gzipSync(body).length))
  })
  await page.goto(new URL(path, server.resolvedUrls?.local[0]).href, { waitUntil: 'networkidle' })
  const total = (await Promise.all(sizes)).reduce((sum, size) => sum + size, 0)
  await page.close()
  return Math.round(total / 1024)
}
