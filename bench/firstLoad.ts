import { chromium, type Page } from 'playwright-core'
import { startBackend } from '../e2e/support/backend.ts'
import { measureFirstLoad } from './support/firstLoad.ts'

/** What a visitor loads before a page is there. */
const PAGES = [
  { name: 'a public link', path: `/public/${'x'.repeat(24)}` },
  { name: 'the home page', path: '/' },
  {
    name: 'the signed-in application',
    path: '/',
    prepare: (page: Page) => page.addInitScript(imitateDesktop),
  },
]

const backend = await startBackend()
const browser = await chromium.launch({ executablePath: process.env.QUORVANE_HEADLESS_CHROMIUM })
try {
  for (const { name, path, prepare } of PAGES) {
    const { kibibytes } = await measureFirstLoad(browser, backend.url + path, prepare)
    console.log(`JavaScript of ${name}, over the wire: ${kibibytes} KiB`)
  }
} finally {
  await browser.close()
  await backend.end()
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
