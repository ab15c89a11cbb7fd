import { writeFileSync } from 'node:fs'
import { join } from 'node:path'
import type { BrowserContextOptions, Page } from 'playwright-core'
import { expect } from 'vitest'
import { measureFirstLoad } from '../bench/support/firstLoad.ts'
import { PUBLIC_WEB_ORIGIN } from '../contract/constants.ts'
import { composeKorean } from './support/composeKorean.ts'
import { openMenu, unfoldTree } from './support/docsPage.ts'
import { gate } from './support/gate.ts'
import { test as base } from './support/test.ts'
import { signUp } from './support/users.ts'
import { waitFor } from './support/waitFor.ts'

const DESK = { viewport: { width: 1440, height: 900 } }
const TABLET = { width: 800, height: 900 }
const PHONE = { viewport: { width: 390, height: 844 } }

const test = base
  /** Opens an address and waits until its script has taken the page over. */
  .extend('visit', async ({ backend, openPage }) => {
    return async (
      path: string,
      options: BrowserContextOptions = DESK,
      prepare?: (page: Page) => unknown,
    ) => {
      const page = await openPage({ ...options, baseURL: backend.url })
      // This backend stands for the public site, too.
      await page.route(`${PUBLIC_WEB_ORIGIN}/**`, async (route) => {
        const url = route.request().url().replace(PUBLIC_WEB_ORIGIN, backend.url)
        await route.fulfill({ response: await route.fetch({ url }) })
      })
      await prepare?.(page)
      const recorded = page.waitForRequest('**/api/homepage-visits')
      await page.goto(path)
      return { page, visit: (await recorded).postDataJSON() }
    }
  })

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const topOf = async (page: Page, selector: string) =>
  Math.round((await page.locator(selector).boundingBox())?.y ?? Number.NaN)
/** Within a pixel: scroll positions are whole numbers, places on the page are not. */
const standsAt = (page: Page, selector: string, top: number) =>
  waitFor(async () => expect(Math.abs((await topOf(page, selector)) - top)).toBeLessThanOrEqual(1))
const focusedName = (page: Page) =>
  page.evaluate(() => document.activeElement?.ariaLabel ?? document.activeElement?.textContent)
const hiddenParts = (page: Page) =>
  page.evaluate(
    () => document.getAnimations().filter(({ playState }) => playState === 'paused').length,
  )
const koreanIn = async (page: Page) =>
  (await page.locator('body').innerHTML()).match(/[가-힣][가-힣 ]*/g)

test('a campaign is recorded and survives the language switch; English has no Korean word', async ({
  visit,
}) => {
  const { page, visit: record } = await visit('/en?utm_source=letter#features')
  expect(record).toMatchObject({
    path: '/en',
    utmSource: 'letter',
    utmTerm: '',
    viewportWidth: 1440,
  })
  expect(record.pageTitle).not.toMatch(/[가-힣]/)
  await waitFor(async () =>
    expect(await page.getByLabel('한국어 홈페이지').getAttribute('href')).toBe(
      '/?utm_source=letter#features',
    ),
  )
  expect(await page.locator('a[href*="legal"]:not([href^="/legal/"])').count()).toBe(0)

  await page.emulateMedia({ reducedMotion: 'reduce' })
  await button(page, 'Send message').click()
  for (const tab of await page.getByRole('tab').all()) {
    await tab.click()
    for (const dot of await page.getByRole('button', { name: /^Show / }).all()) {
      await dot.click()
      expect(await koreanIn(page)).toEqual(['한국어 홈페이지', '한국어'])
    }
  }
})

test('the download link of another page ends below the header, and a phone loads no screenshot', async ({
  visit,
}) => {
  const pictures: string[] = []
  const { page } = await visit('/#download', PHONE, (page) =>
    page.on(
      'request',
      (request) => request.url().endsWith('.webp') && pictures.push(request.url()),
    ),
  )
  await standsAt(page, '#download', 72)

  await button(page, '메뉴 열기').click()
  await page.getByRole('dialog').getByRole('link', { name: '기능' }).click()
  await standsAt(page, '#features', 72)
  expect(await page.evaluate(() => document.body.style.overflow)).toBe('')
  expect(pictures).toEqual([])
})

test('costs at most half the script of the application', async ({ backend, browser }) => {
  const home = await measureFirstLoad(browser, backend.url)
  const demo = await measureFirstLoad(browser, `${backend.url}/demo#docs`, undefined, unfoldTree)
  // The backend inside the page is no script of the signed-in application.
  const inPageBackend = demo.scripts.filter(({ url }) => url.includes('/assets/demo-'))
  expect(inPageBackend).not.toEqual([])
  const application = inPageBackend.reduce((rest, { bytes }) => rest - bytes / 1024, demo.kibibytes)
  expect(home.kibibytes).toBeLessThanOrEqual(application / 2)
  expect(home.code).not.toContain('Sound familiar?')
})

test('what is typed, even before the script has come, reaches the operator; a composition sends nothing', async ({
  backend,
  openPage,
}) => {
  const page = await openPage({ baseURL: backend.url })
  const script = gate()
  await page.route('**/HomePage-*.js', (route) => script.opened.then(() => route.continue()))
  await page.goto('/', { waitUntil: 'commit' })
  await page.getByLabel('회신받을 이메일').fill('anna@example.com')
  await page.getByLabel('문의 내용').fill('도입을 검토하고 있습니다.')
  const recorded = page.waitForRequest('**/api/homepage-visits')
  script.open()
  await recorded

  // Only the name is missing, which takes the keys.
  await button(page, '문의 메일 보내기').click()
  await composeKorean(page)
  const answer = gate()
  await page.route('**/contact-inquiries', (route) => answer.opened.then(() => route.continue()))
  await button(page, '문의 메일 보내기').click()
  await page.getByLabel('요청 진행 상태').waitFor()
  answer.open()
  await page.getByRole('status').getByText('문의가 접수되었습니다.').waitFor()
  // No address is set: the terminal names the file, and not its text.
  await waitFor(async () => expect(backend.output()).toMatch(/operator: .*outbox.\d+\.json/))
  expect(backend.output()).not.toContain('도입을')
  expect(backend.mailsTo('operator').filter(({ text }) => text.includes('anna@'))).toMatchObject([
    { text: expect.stringContaining('도입을 검토하고 있습니다.\n\n한글 <anna@example.com>') },
  ])
})

test('two users report an error, each in their language and from their screen', async ({
  backend,
  desktop: { page },
}) => {
  const lastMail = () => backend.mailsTo('operator').at(-1)?.text
  const korean = await signUp(backend, page, '한지민')
  await openMenu(page, 'API 테스트')
  await button(page, '오류 문의').click()
  await page.getByLabel('문의 내용').fill('보내기가 멈춥니다.')
  await button(page, '문의 메일 보내기').click()
  await waitFor(async () =>
    expect(lastMail()).toMatch(
      new RegExp(
        `메뉴: API 테스트\n워크스페이스: 한지민.*\n계정: .*${korean.username}\n.*\n\n보내기가`,
      ),
    ),
  )

  const english = await signUp(backend, page, 'Anna')
  await openMenu(page, '설정')
  await button(page, '영어로 전환').click()
  await button(page, 'Report error').click()
  const dialog = page.getByRole('dialog')
  await dialog.getByLabel('Message').fill('Saving never ends.')
  await dialog.getByRole('button', { name: 'Send message' }).click()
  await dialog.getByRole('status').getByText('received').waitFor()
  expect(await dialog.innerText()).not.toMatch(/[가-힣]/)
  await waitFor(async () =>
    expect(lastMail()).toMatch(
      new RegExp(`Menu: Settings\nWorkspace: Anna.*\nAccount: .*${english.username}\n.*\n\nSaving`),
    ),
  )
})

test('the cards deliver the release, also without its manifest', async ({ backend, visit }) => {
  const files = {
    macArm64: 'Quorvane-2.0.1-arm64.dmg',
    macX64: 'Quorvane-2.0.1-x64.dmg',
    windowsX64: 'Quorvane-Setup-2.0.1-x64.exe',
  }
  const publish = (name: string, text: string) =>
    writeFileSync(join(backend.dataFolder, 'downloads', name), text)
  const artifacts = Object.entries(files).map(([machine, file]) => {
    publish(file, machine)
    return [machine, { url: `${PUBLIC_WEB_ORIGIN}/downloads/${file}` }]
  })
  publish(
    'latest-desktop.json',
    JSON.stringify({ latestVersion: '2.0.1', artifacts: Object.fromEntries(artifacts) }),
  )
  const cards = async (page: Page, address: RegExp) => {
    const links = await page
      .locator('a[download]')
      .evaluateAll((all) => all.map((link) => link.getAttribute('href') ?? ''))
    for (const link of links) expect(link).toMatch(address)
    return Promise.all(
      links.map(async (link) => (await fetch(link.replace(PUBLIC_WEB_ORIGIN, backend.url))).text()),
    )
  }

  const { page } = await visit('/')
  await waitFor(async () => expect(await page.getByText(' · v2.0.1').count()).toBe(3))
  expect(await cards(page, /2\.0\.1/)).toEqual(Object.keys(files))
  const blocked = await visit('/', DESK, (page) =>
    page.route('**/latest-desktop.json', (route) => route.abort()),
  )
  expect(await cards(blocked.page, /latest/)).toEqual(Object.keys(files))
})

test('the demo opens in English; while its script is blocked the page stays and says so', async ({
  visit,
}) => {
  const { page } = await visit('/en')
  const refusal = gate()
  await page.route('**/App-*.js', (route) => refusal.opened.then(() => route.abort()))
  const start = button(page, 'Try the web demo')
  await start.first().click()
  await page.getByRole('heading', { name: 'Preparing your API' }).waitFor()
  expect(await koreanIn(page)).toEqual(['한국어 홈페이지', '한국어'])
  expect(await button(page, 'Loading demo').isDisabled()).toBe(true)
  refusal.open()
  expect(await page.getByRole('alert').innerText()).toBe(
    'We couldn’t load the demo. Please try again.',
  )

  await page.unroute('**/App-*.js')
  await page.setViewportSize(TABLET)
  await button(page, 'Open menu').click()
  await page.getByRole('dialog').locator(start).click()
  await page.getByRole('heading', { name: 'Shared document versions' }).waitFor()
  expect(await page.evaluate(() => [location.hash, document.body.style.overflow])).toEqual([
    '#share-management',
    '',
  ])
})

test('all of it works by keyboard, and with reduced motion nothing moves', async ({ visit }) => {
  const { page } = await visit('/', { ...DESK, reducedMotion: 'reduce' })
  const press = async (...keys: string[]) => {
    for (const key of keys) await page.keyboard.press(key)
    expect(await page.evaluate(() => document.getAnimations().length)).toBe(0)
    return focusedName(page)
  }
  expect(await press('Tab')).toBe('본문으로 이동')
  expect(await press('Enter', 'Tab')).toBe('웹 데모 보기')
  expect(await press('Tab', 'Tab', 'Tab', 'Tab', 'Enter')).toContain('버전·공유·권한')
  const slide = await press('Tab', 'Tab', 'Tab', 'ArrowRight')
  expect(slide).toBe('문서 변경 검토 실제 화면 크게 보기')
  await press('Enter')
  await page.getByRole('dialog').getByRole('heading', { name: '문서 변경 검토' }).waitFor()
  expect(await press('Escape')).toBe(slide)

  await page.locator('.qv-lux-download-help > summary').focus()
  await press('Tab', 'Enter')
  await page.getByText('가져올 문서를 미리 확인합니다.').waitFor()
  await press('Tab', 'Tab', 'Tab', 'Enter')
  await page.getByRole('alert').getByText('이름을 입력해 주세요.').waitFor()

  await page.setViewportSize(TABLET)
  await button(page, '메뉴 열기').focus()
  await press('Enter')
  await page.getByRole('dialog').waitFor()
  await press('Tab', 'Tab', 'Tab', 'Enter')
  await standsAt(page, '#download', 80)
  expect(await press('Tab')).toContain('Apple Silicon')
})

test('only scrolling hides what lies below; focus, print and reduced motion show it', async ({
  visit,
}) => {
  const { page } = await visit('/')
  const opacity = (selector: string) =>
    page.locator(selector).evaluate((part) => getComputedStyle(part).opacity)
  const scroll = async () => {
    await waitFor(async () => {
      await page.evaluate(() => window.scrollBy(0, 1))
      expect(await opacity('.qv-plain-faq-list')).toBe('0')
    })
  }
  expect(await hiddenParts(page)).toBe(0)
  await scroll()
  expect(await opacity('.qv-plain-audience-heading')).toBe('1')
  await page.getByLabel('문의 내용').evaluate((field) => field.focus({ preventScroll: true }))
  expect(await opacity('.qv-plain-contact-form')).toBe('1')

  await page.emulateMedia({ reducedMotion: 'reduce' })
  await waitFor(async () => expect(await hiddenParts(page)).toBe(0))
  await page.emulateMedia({ reducedMotion: 'no-preference' })
  await scroll()
  expect(await opacity('.qv-plain-contact-form')).toBe('1')
  await page
    .locator('.qv-plain-feature-tabs')
    .evaluate((tabs) => tabs.scrollIntoView({ block: 'end' }))
  await waitFor(async () => expect(await opacity('.qv-plain-feature-tabs')).toBe('1'))
  await page.evaluate(() => window.dispatchEvent(new Event('beforeprint')))
  expect(await hiddenParts(page)).toBe(0)
})
