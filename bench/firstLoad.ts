import { gzipSync } from 'node:zlib'
import { chromium } from 'playwright-core'
import { preview } from 'vite'

/** What a visitor loads before a page is there. */
const PAGES = [
  { name: 'a public link', path: `/public/${'x'.repeat(24)}` },
  { name: 'the home page', path: '/' },
  { name: 'the signed-in application', path: '/', isDesktop: true },
]

const server = await preview({ logLevel: 'error' })
const browser = await chromium.launch({ executablePath: process.env.QUORVANE_HEADLESS_CHROMIUM })
try {
  for (const { name, path, isDesktop } of PAGES) {
    console.log(`JavaScript of ${name}, gzipped: ${await measureScripts(path, isDesktop)} KiB`)
  }
} finally {
  await browser.close()
  await server.close()
}

async function measureScripts(path: string, isDesktop = false): Promise<number> {
  const page = await browser.newPage()
  if (isDesktop) await page.addInitScript(imitateDesktop)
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

/** Runs in the page: somebody is signed in, and the host answers nothing. */
function imitateDesktop() {
  const user = { id: 1, username: 'han@a.example', displayName: '한', demoMode: false }
  localStorage.setItem('lumidrift-current-user', JSON.stringify(user))
  const values = { isDesktop: true, apiBaseUrl: '', appBaseUrl: '', initialLanguage: 'ko' }
  const host = new Proxy(values, {
    get: (known, name) => Reflect.get(known, name) ?? (() => new Promise(() => {})),
  })
  Object.defineProperty(window, 'quorvaneDesktop', { value: host })
}
