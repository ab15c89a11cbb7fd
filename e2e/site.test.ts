import type { BrowserContextOptions, Page } from 'playwright-core'
import { expect } from 'vitest'
import { PUBLIC_WEB_ORIGIN } from '../contract/constants.ts'
import { pageHead } from '../site/head/routeHead.ts'
import { listSitePages } from '../site/pages.ts'
import { gate } from './support/gate.ts'
import { test as base } from './support/test.ts'
import { waitFor } from './support/waitFor.ts'

const PAGES = listSitePages(new Date())
/** The formatters are nothing without their script. */
const TEXT_PAGES = PAGES.filter(({ name }) => !name.kind.endsWith('formatter'))

const TYPES: Record<string, RegExp> = {
  json: /^application\/json/,
  xml: /xml/,
  txt: /^text\/plain/,
  md: /^text\/(?:markdown|plain)/,
  csv: /^text\/csv/,
  yaml: /yaml/,
  js: /javascript/,
  css: /^text\/css/,
  png: /^image\/png/,
  webp: /^image\/webp/,
  ico: /^image\//,
  woff2: /^font\//,
}

const test = base.extend('newPage', ({ openPage }) => async (options?: BrowserContextOptions) => {
  const page = await openPage(options)
  // The installers live on the public origin, which no test may call.
  await page.route(`${PUBLIC_WEB_ORIGIN}/**`, (route) => route.abort())
  return page
})

const readText = (page: Page) =>
  page.evaluate(() => document.querySelector('main')?.textContent ?? '')

test('without a script each address has its own head and its whole text', async ({
  backend,
  newPage,
}) => {
  const page = await newPage({ javaScriptEnabled: false })
  const told: unknown[] = []
  for (const listed of PAGES) {
    await page.goto(backend.url + listed.path)
    const head = await page.evaluate(() => ({
      title: document.title,
      description: document.querySelector('meta[name=description]')?.getAttribute('content'),
      canonical: document.querySelector('link[rel=canonical]')?.getAttribute('href'),
      robots: [...document.querySelectorAll('meta[name=robots]')].map((meta) =>
        meta.getAttribute('content'),
      ),
      language: document.documentElement.lang,
      records: JSON.parse(
        document.querySelector('[type="application/ld+json"]')?.textContent ?? '',
      ),
    }))
    expect(head, listed.path).toEqual({
      title: expect.stringMatching(/.{5}/),
      description: expect.stringMatching(/.{20}/),
      canonical: PUBLIC_WEB_ORIGIN + listed.path,
      robots: [expect.stringMatching(/^index, follow/)],
      language: listed.path === '/en' ? 'en' : 'ko',
      records: pageHead(listed.name).structuredData,
    })
    told.push(head.title, head.description)
    if (!TEXT_PAGES.includes(listed)) continue
    expect(await page.locator('h1:visible').count(), listed.path).toBe(1)
    const text = await readText(page)
    expect(text.length, listed.path).toBeGreaterThan(200)
    expect(text, listed.path).not.toMatch(/(?:Quorvane|쿼베인)(?:를|가|는|와|로) /)
  }
  expect(new Set(told).size).toBe(told.length)
})

test('nothing stands over the text on every sheet of paper', async ({ backend, newPage }) => {
  const page = await newPage({ javaScriptEnabled: false })
  await page.emulateMedia({ media: 'print' })
  const oneOfEachKind = new Map(PAGES.map((one) => [one.name.kind, one])).values()
  for (const { path } of oneOfEachKind) {
    await page.goto(backend.url + path)
    const repeated = await page.evaluate(() =>
      [...document.body.querySelectorAll('*')]
        .filter(
          (one) =>
            one.checkVisibility({ visibilityProperty: true }) &&
            getComputedStyle(one).position === 'fixed',
        )
        .map(({ className }) => className),
    )
    expect(repeated, path).toEqual([])
  }
})

test.for(['/public/orders/abc', '/invite/abc', '/demo', '/x/y'])(
  '%s is a page without a text that nobody shall list',
  async (path, { backend }) => {
    const html = await (await fetch(backend.url + path)).text()
    expect(html).toContain('<meta name="robots" content="noindex')
    // A link says so itself when its script is late.
    const isLink = path.startsWith('/public')
    expect(html.includes('<div id="root"></div>')).toBe(!isLink)
    expect(html).not.toContain('canonical')
  },
)

test('every link leads to what it promises, and the site maps name every page', async ({
  backend,
  newPage,
}) => {
  const own = (address: string) => address.replace(PUBLIC_WEB_ORIGIN, backend.url)
  const addressesIn = async (url: string) =>
    ((await (await fetch(url)).text()).match(/https:\/\/quorvane\.example[^\s<"]*/g) ?? []).map(own)
  const siteMaps = await addressesIn(`${backend.url}/robots.txt`)
  const mapped = (await Promise.all(siteMaps.map(addressesIn))).flat()
  expect(mapped.toSorted()).toEqual(PAGES.map(({ path }) => backend.url + path).sort())

  const page = await newPage({ javaScriptEnabled: false })
  const links = new Set([...siteMaps, ...(await addressesIn(`${backend.url}/blog/feed.xml`))])
  const anchors = new Set<string>()
  for (const url of mapped) {
    await page.goto(url)
    const found = await page.evaluate(() => ({
      ids: [...document.querySelectorAll('[id]')].map(({ id }) => id),
      links: [...document.querySelectorAll('[href], [src]')].map(
        (one) =>
          new URL(one.getAttribute('href') ?? one.getAttribute('src') ?? '', location.href).href,
      ),
    }))
    for (const id of found.ids) anchors.add(`${url}#${id}`)
    for (const link of found.links) links.add(own(link))
  }

  const broken: string[] = []
  for (const link of links) {
    const { origin, pathname, hash } = new URL(link)
    // Installers come with a release, not with the build.
    if (origin !== backend.url || pathname.startsWith('/downloads/')) continue
    const answer = await fetch(link)
    await answer.body?.cancel()
    const ending = /\.(\w+)$/.exec(pathname)?.[1]
    const type = ending ? TYPES[ending] : /^text\/html/
    const isDelivered = answer.ok && type?.test(answer.headers.get('content-type') ?? '')
    // Every other path would answer, too: with the empty page.
    const isKnown = ending || mapped.includes(origin + pathname)
    const hasAnchor = !hash || anchors.has(origin + pathname + decodeURIComponent(hash))
    if (!isDelivered || !(pathname === '/demo' || (isKnown && hasAnchor))) broken.push(link)
  }
  expect(broken).toEqual([])
})

test.for([390, 1440])(
  'at %i px nothing shifts, overflows or is drawn anew, with late fonts and pictures',
  async (width, { backend, newPage }) => {
    const faults: string[] = []
    const waiting = PAGES.values()
    const visitPages = async () => {
      const page = await newPage()
      let drawn = gate()
      page.on('pageerror', (error) => faults.push(`${page.url()}: ${error.message}`))
      await page.route(/\.(?:woff2|webp|png)$/, async (route) => {
        await drawn.opened
        await route.continue()
      })
      for (const { path } of waiting) {
        drawn = gate()
        await page.setViewportSize({ width, height: 900 })
        await page.goto(backend.url + path, { waitUntil: 'domcontentloaded' })
        const heading = await page.waitForSelector('h1')
        await page.evaluate(nextPaint)
        drawn.open()
        await page.waitForLoadState('networkidle')
        await page.evaluate(nextPaint)
        const shift = await page.evaluate(layoutShift)
        if (shift >= 0.02) faults.push(`${path}: shifts by ${shift}`)
        if (!(await heading.evaluate((node) => node.isConnected))) {
          faults.push(`${path}: drawn anew`)
        }
        // Nothing overflows in the narrowest window either.
        if (width === 390) await page.setViewportSize({ width: 320, height: 900 })
        if (await page.evaluate(() => document.documentElement.scrollWidth > innerWidth)) {
          faults.push(`${path}: wider than the window`)
        }
      }
    }
    await Promise.all([visitPages(), visitPages(), visitPages()])
    expect(faults).toEqual([])
  },
)

function nextPaint(): Promise<unknown> {
  return new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(resolve)))
}

function layoutShift(): number {
  const observer = new PerformanceObserver(() => {})
  observer.observe({ type: 'layout-shift', buffered: true })
  return observer.takeRecords().reduce((sum, entry) => sum + entry.toJSON().value, 0)
}

test.for([
  ['all files', /\/assets\//],
  ['the page’s own script', /\/assets\/(?!index-)[^/]*Page-[^/]*\.js$/],
] as const)(
  'after a release has removed %s, the text stays',
  async ([, removed], { backend, newPage }) => {
    const [written, page] = [await newPage({ javaScriptEnabled: false }), await newPage()]
    await page.route(removed, (route) => route.fulfill({ status: 404 }))
    for (const { path } of new Map(TEXT_PAGES.map((one) => [one.name.kind, one])).values()) {
      await written.goto(backend.url + path)
      // A slow page may ask for nothing more before all of it has been read.
      await page.goto(backend.url + path)
      await page.waitForLoadState('networkidle')
      expect(await readText(page), path).toBe(await readText(written))
      expect(await page.locator('h1').isVisible(), path).toBe(true)
    }
  },
)

test('the home page transfers little, and pages with nothing to press no script', async ({
  backend,
  newPage,
}) => {
  const load = async (path: string) => {
    // The weaker packing, which is all that a server without HTTPS may use.
    const page = await newPage({ extraHTTPHeaders: { 'Accept-Encoding': 'gzip' } })
    await page.goto(backend.url + path, { waitUntil: 'networkidle' })
    return await page.evaluate(() =>
      performance
        .getEntriesByType('resource')
        .map((entry) => entry.toJSON() as PerformanceResourceTiming),
    )
  }
  const code = (await load('/')).filter(({ name }) => /\.(?:js|css)$/.test(name))
  expect(code.reduce((sum, { encodedBodySize }) => sum + encodedBodySize, 0)).toBeLessThan(160_000)
  for (const path of ['/blog/what-is-api/', '/legal/terms', '/security', '/git-integration']) {
    expect(
      (await load(path)).filter(({ name }) => name.endsWith('.js')),
      path,
    ).toEqual([])
  }
})

test('the link in a partner’s mail shows no home page, and its download link ends below the header', async ({
  backend,
  newPage,
}) => {
  const page = await newPage()
  const script = gate()
  await page.route('**/assets/index-*.js', (route) => script.opened.then(() => route.continue()))
  await page.goto(`${backend.url}/#/received-shared?email=a@b.example`, { waitUntil: 'commit' })
  await page.locator('footer').waitFor({ state: 'attached' })
  await page.waitForFunction(
    () => document.styleSheets.length > document.querySelectorAll('link[rel=stylesheet]').length,
  )
  expect(await page.locator('h1').isVisible()).toBe(false)
  script.open()

  const link = await page.getByRole('link', { name: '앱 설치 파일 받기' }).getAttribute('href')
  const home = await newPage({ reducedMotion: 'reduce' })
  await home.goto(backend.url + link, { waitUntil: 'networkidle' })
  await waitFor(async () =>
    expect((await home.locator('#download').boundingBox())?.y).toBeCloseTo(80, -1),
  )
})
