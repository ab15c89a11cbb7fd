import type { BrowserContextOptions, Page } from 'playwright-core'
import { expect } from 'vitest'
import { apiDocument, changeFolder } from '../bench/backend/seed.ts'
import { type LinkSeed, seedLink } from '../bench/support/seedLink.ts'
import type { DocumentBodyInput } from '../contract/api/documents.ts'
import { APP_LANGUAGE_STORAGE_KEY } from '../ui/core/language/languageStore.ts'
import { manyFieldRows } from '../ui/editors/sheet/sampleApiForm.ts'
import { toFieldPayload } from '../ui/model/rows.ts'
import { gate } from './support/gate.ts'
import { savedReport } from './support/reportFile.ts'
import { test as base } from './support/test.ts'

const DESK = { viewport: { width: 1440, height: 900 } }
const PHONE = { viewport: { width: 390, height: 844 } }

type Visitor = BrowserContextOptions & { readonly language?: 'ko' | 'en' }

const test = base
  /** Makes a link and opens it as a stranger. `asOwner` calls the backend as its creator. */
  .extend('visit', async ({ backend, openPage }) => {
    return async (seed: LinkSeed, { language = 'ko', ...options }: Visitor = DESK) => {
      const link = await seedLink(backend.dataFolder, seed)
      const page = await openPage(options)
      await page.addInitScript(([key, value]) => localStorage.setItem(key, value), [
        APP_LANGUAGE_STORAGE_KEY,
        language,
      ] as const)
      await page.goto(`${backend.url}/public/docs/${link.token}`)
      const asOwner = async (method: string, path: string, body?: object) => {
        const answer = await fetch(`${backend.url}/api${path}`, {
          method,
          headers: { Cookie: link.cookie, 'Content-Type': 'application/json' },
          body: body && JSON.stringify(body),
        })
        const text = await answer.text()
        if (!answer.ok) throw new Error(`${method} ${path} answered: ${text}`)
        return text && JSON.parse(text)
      }
      /** Version 2 of the first document. */
      const publishNext = async (document: DocumentBodyInput) => {
        const path = `/documents/${link.documentIds[0]}`
        const { categoryId } = await asOwner('GET', path)
        await asOwner('PUT', path, {
          document: { ...document, categoryId, expectedLatestVersionNumber: 1 },
        })
        const [{ id }] = await asOwner('GET', `${path}/versions`)
        await asOwner('POST', `${path}/versions/${id}/publish`)
        await page.reload()
      }
      return { page, asOwner, publishNext, ...link }
    }
  })

const SENTENCES = {
  ko: {
    blank: '비밀번호를 입력해 주세요.',
    wrong: '비밀번호가 맞지 않습니다. 공유자에게 받은',
    tooMany: '다시 시도해 주세요. 공유자에게 접근 권한 또는 새 링크를 요청하세요.',
    offline: '네트워크 요청을 완료하지 못했습니다.',
    closed: '이 문서는 더 이상 공개되지 않습니다.',
    expired: '링크가 만료되었습니다. 공유자에게',
    deleted: '링크가 더 이상 유효하지 않습니다.',
  },
  en: {
    blank: 'Enter a password.',
    wrong: 'Incorrect password. Check the password',
    tooMany:
      'Too many attempts. Please try again shortly. Ask the sender for access or a new link.',
    offline: /server connection|connection to the server/,
    closed: /This document is no longer/,
    expired: 'This link has expired. Ask',
    deleted: 'This link is no longer valid.',
  },
}

const FIRST_PROMPT = {
  phone: '위에서 카테고리나 문서를 선택해 주세요',
  desk: '왼쪽에서 카테고리나 문서를 선택해 주세요',
}

const VISITORS = [
  { language: 'ko', width: 1440 },
  { language: 'en', width: 1440 },
  { language: 'ko', width: 390 },
  { language: 'en', width: 390 },
] as const

const told = (page: Page, text: string | RegExp) =>
  page.getByRole('alert').filter({ hasText: text }).waitFor()

const heading = (page: Page, name: string) =>
  page.getByRole('heading', { name, level: 1 }).waitFor()

/** The browser's own way to be offline lets through what the page reads at once. */
const disconnect = (page: Page) => page.route('**', (route) => route.abort())
const reconnect = (page: Page) => page.unroute('**')

async function enter(page: Page, password: string) {
  await page.locator('[type="password"]').fill(password)
  await page.keyboard.press('Enter')
}

async function choose(page: Page, title: string) {
  await page.locator('.public-share').waitFor()
  const fold = page.locator('.public-share-fold[aria-expanded="false"]')
  if (await fold.isVisible()) await fold.click()
  await page.getByRole('searchbox').fill(title)
  await page.locator('.app-tree').getByRole('button', { name: title, exact: true }).click()
}

test.for(VISITORS)(
  'a visitor reads why a link does not open: %j',
  async ({ language, width }, { visit, backend }) => {
    const says = SENTENCES[language]
    const visitor = { language, viewport: { width, height: 844 } }
    const { page, asOwner, linkId, workspaceId, documentIds } = await visit(
      { password: '열려라 참깨', documentCount: 3 },
      visitor,
    )
    await enter(page, ' ')
    await told(page, says.blank)
    await enter(page, 'wrong')
    await told(page, says.wrong)
    await disconnect(page)
    await enter(page, '열려라 참깨')
    await told(page, says.offline)
    await reconnect(page)
    await enter(page, ' 열려라 참깨 ')
    await choose(page, 'Change shop/0')
    await heading(page, 'Change shop/0')

    await asOwner('DELETE', `/documents/${documentIds[1]}`)
    await choose(page, 'Change shop/1')
    await told(page, says.closed)
    await changeFolder(
      backend.dataFolder,
      ({ database, now }) =>
        database.run`UPDATE public_links SET expires_at = ${now} WHERE id = ${linkId}`,
    )
    await choose(page, 'Change shop/2')
    await told(page, says.expired)
    await asOwner('DELETE', `/workspaces/${workspaceId}/public-links/${linkId}`)
    await choose(page, 'Change shop/0')
    await told(page, says.deleted)
    await page.reload()
    await told(page, says.deleted)

    const guesser = await visit({ password: 'right' }, visitor)
    for (let tries = 0; tries < 10; tries += 1) {
      const answered = guesser.page.waitForResponse(/documents$/)
      await enter(guesser.page, 'wrong')
      await answered
      await told(guesser.page, says.wrong)
    }
    await enter(guesser.page, 'right')
    await told(guesser.page, says.tooMany)
  },
)

test('by keyboard on a phone a stranger reads a document, and after a reload its next version', async ({
  visit,
}) => {
  const { page, publishNext } = await visit({ documentCount: 1 }, { ...PHONE, language: 'en' })
  const keys = async (...names: string[]) => {
    for (const name of names) await page.keyboard.press(name)
  }
  const hasFocus = (name: string) =>
    page.getByRole('button', { name }).and(page.locator(':focus')).waitFor()
  const openDocument = async () => {
    await page.locator('.app-tree').waitFor()
    await keys('Tab', 'Tab', 'Tab', 'Tab', 'Tab', 'ArrowRight')
    await page.getByRole('button', { name: 'Change shop/0' }).waitFor()
    await keys('ArrowDown', 'Enter')
    await hasFocus('Select public documents')
  }

  await openDocument()
  await page.getByText('Public version v1').waitFor()
  await keys('Shift+Tab', 'Enter')
  await hasFocus('Switch to light mode')
  expect(await page.locator('html').getAttribute('data-theme')).toBe('dark')
  await keys('Tab', 'Enter', 'Tab', 'x', 'Escape')
  expect(await page.getByRole('searchbox').inputValue()).toBe('')
  await keys('Escape')
  await hasFocus('Select public documents')
  await page.getByRole('searchbox').waitFor({ state: 'hidden' })

  const next = { ...apiDocument('shop/0'), description: 'Now it is undone too.' }
  await publishNext(next)
  await page.getByText('Public version v2').waitFor()
  await page.getByText(next.description).waitFor()

  await page.locator('.public-share-fold').focus()
  await keys('Tab', 'Tab')
  await hasFocus('View versions')
  await keys('Enter')
  await page.getByRole('dialog').getByText('Changes since v1').waitFor()
  const tables = page.getByRole('dialog').locator('.app-table-frame')
  const areCut = await tables.evaluateAll((all) =>
    all.map((one) => one.scrollWidth > one.clientWidth),
  )
  expect(new Set(areCut)).toEqual(new Set([false]))
  expect(await page.locator('body').innerText()).not.toMatch(/[가-힣]/)
  await keys('Escape')
  await hasFocus('View versions')
})

test.for([
  { visitor: PHONE, focused: '.public-share-fold' },
  { visitor: DESK, focused: '[type="search"]' },
])(
  'Back, Forward and a reload lead to what was read, also behind a password: %j',
  async ({ visitor, focused }, { visit }) => {
    const { page } = await visit({ password: 'open', documentCount: 3 }, visitor)
    const unlock = async () => {
      await enter(page, 'open')
      await page.locator(`${focused}:focus`).waitFor()
    }
    const isShown = (index: number) => heading(page, `Change shop/${index}`)
    await unlock()
    for (const index of [0, 1, 2]) {
      await choose(page, `Change shop/${index}`)
      await isShown(index)
    }
    for (const index of [1, 0]) {
      await page.goBack()
      await isShown(index)
    }
    await page.goBack()
    await heading(page, visitor === PHONE ? FIRST_PROMPT.phone : FIRST_PROMPT.desk)
    await page.getByRole('searchbox').waitFor()

    await page.goForward()
    await isShown(0)
    await page.goForward()
    await isShown(1)
    await page.reload()
    await unlock()
    await isShown(1)
    await page.goBack()
    await isShown(0)
  },
)

test.for([DESK, PHONE])(
  'one press leads to what lies in a renamed or moved category: %j',
  async (visitor, { visit }) => {
    const { page, asOwner, workspaceId } = await visit({}, visitor)
    const row = (name: string) =>
      page.locator('.app-tree').getByRole('button', { name, exact: true })
    const categories = `/workspaces/${workspaceId}/categories`
    const [{ id }] = await asOwner('GET', categories)
    await asOwner('PUT', `${categories}/${id}`, { name: 'Renamed' })
    await row('shop 0').click()
    await heading(page, 'Renamed')
    await row('Change shop/0').waitFor()

    const above = await asOwner('POST', categories, { name: 'Above' })
    await asOwner('PUT', `${categories}/${id}/move`, { parentId: above.id, targetIndex: 0 })
    await row('Renamed').click()
    await row('Above').waitFor()
    await heading(page, 'Renamed')
    await row('Change shop/0').click()
    await heading(page, 'Change shop/0')
  },
)

test.for([undefined, 'open'])(
  'a link says so when its script is late, and then still opens: password %s',
  async (password, { visit }) => {
    const { page, token } = await visit({ password })
    await page.emulateMedia({ reducedMotion: 'reduce' })
    const scripts = gate()
    await page.route('**/*.js', (route) => scripts.opened.then(() => route.fallback()))
    await page.goto(new URL(token, page.url()).href, { waitUntil: 'commit' })
    const notice = page.locator('h1', { hasText: '공개 문서를 열 수 없습니다' })
    const seen = () => notice.evaluate((title) => title.checkVisibility({ opacityProperty: true }))
    await notice.waitFor({ state: 'attached' })
    expect(await seen()).toBe(false)
    await page.evaluate(() => {
      for (const animation of document.getAnimations()) animation.currentTime = 15_000
    })
    expect(await seen()).toBe(true)
    scripts.open()
    await page.locator(password ? '[type="password"]' : '.public-share').waitFor()
    expect(await notice.count()).toBe(0)
  },
)

test.for(['Europe/Berlin', 'America/Los_Angeles'])(
  'an expiry reads as on a clock in Seoul, also in %s',
  async (timezoneId, { visit }) => {
    const { page } = await visit(
      { password: 'open', expiresAt: '2099-06-30T09:00:00.000Z' },
      { timezoneId },
    )
    await page.getByText('2099. 06. 30. 오후 06:00', { exact: true }).waitFor()
    await enter(page, 'open')
    await page.getByText('만료 2099. 06. 30. 오후 06:00').waitFor()
  },
)

test.for([390, 960, 1440])('long names push nothing out at %i px', async (width, { visit }) => {
  const name = 'W'.repeat(115)
  const { page } = await visit({ name, password: 'open' }, { viewport: { width, height: 844 } })
  const overflowing = () =>
    page.evaluate(() =>
      [...document.querySelectorAll('html, .docs-content-area, .public-share-side, .auth-card')]
        .filter((box) => box.scrollWidth > box.clientWidth)
        .map((box) => box.className),
    )
  await heading(page, name)
  expect(await overflowing()).toEqual([])
  await enter(page, 'open')
  await page.locator('.app-tree-main').first().click()
  await page.getByText('How to call these.').waitFor()
  expect(await overflowing()).toEqual([])
  await page.locator('.docs-category-document').first().click()
  await heading(page, `Change ${name}`)
  expect(await overflowing()).toEqual([])
})

test('a document becomes a PDF, and a failure is told beside its button alone', async ({
  visit,
}) => {
  const { page } = await visit({})
  const button = page.getByRole('button', { name: 'PDF 다운로드' })
  await choose(page, 'Change shop/0')
  await button.waitFor()
  await disconnect(page)
  await button.click()
  await told(page, 'PDF를 생성하지 못했습니다.')
  await reconnect(page)
  await choose(page, 'Change shop/1')
  await heading(page, 'Change shop/1')
  expect((await page.getByRole('alert').allInnerTexts()).join('')).toBe('')

  await page.reload()
  await choose(page, 'Change shop/1')
  const { name } = await savedReport(page, () => button.click())
  expect(name).toMatch(/^quorvane-document-change-shop-1-.+\.pdf$/i)
})

test('a phone draws the rows of a long table that are near, and paper gets all of them', async ({
  visit,
}) => {
  const { page, publishNext } = await visit({ documentCount: 1 }, PHONE)
  const requestFields = toFieldPayload(manyFieldRows(400))
  await publishNext({ ...apiDocument('shop/0'), requestFields, responseFields: [] })
  await choose(page, 'Change shop/0')
  const names = page.locator('.docs-reading-table td[data-column="name"]')
  await names.nth(49).waitFor()
  expect(await names.count()).toBeLessThan(250)

  // The browser of the tests prints without a word. Others tell the page, and take it as it then stands.
  const printed = await page.evaluate(() => {
    dispatchEvent(new Event('beforeprint'))
    const cells = document.querySelectorAll('.docs-reading-table td[data-column="name"]')
    return Array.from(cells, (cell) => cell.textContent)
  })
  expect(printed).toEqual(requestFields.map(({ fieldName }) => fieldName))

  await page.getByRole('button', { name: '버전 보기' }).click()
  await page.getByRole('dialog').waitFor()
  await page.emulateMedia({ media: 'print' })
  await page.getByRole('dialog').waitFor({ state: 'hidden' })
})

const LONG_LINE = 'curl '.repeat(99)
const WIDE_TABLE = `<table><tr>${'<td>curl_SETTLEMENT_AMOUNT</td>'.repeat(14)}</tr></table>`

test.for([
  { documentType: 'TEXT', content: `<pre><code>${LONG_LINE}</code></pre>` },
  { documentType: 'TEXT', content: WIDE_TABLE },
  { documentType: 'INTERFACE', content: JSON.stringify({ requestSample: LONG_LINE }) },
  { requestFields: toFieldPayload(manyFieldRows(60)) },
] as const)('paper gets what scrolls on a screen in full: case %#', async (written, { visit }) => {
  const { page, publishNext } = await visit({ documentCount: 1 })
  await publishNext({ ...apiDocument('shop/0'), ...written })
  await choose(page, 'Change shop/0')
  const boxes = page.locator('.docs-rail-code, pre, .guide-table-frame')
  const isCut = () =>
    boxes
      .filter({ hasText: 'curl' })
      .first()
      .evaluate((box) => box.scrollWidth > box.clientWidth || box.scrollHeight > box.clientHeight)
  expect(await isCut()).toBe(true)
  await page.emulateMedia({ media: 'print' })
  expect(await isCut()).toBe(false)
})

test('paper names every document of a category', async ({ visit }) => {
  const { page } = await visit({ documentCount: 20 })
  await page.locator('.app-tree-main').first().click()
  const list = page.locator('.docs-category-document-list')
  const isCut = () => list.evaluate((box) => box.scrollHeight > box.clientHeight)
  expect(await isCut()).toBe(true)
  await page.emulateMedia({ media: 'print' })
  expect(await isCut()).toBe(false)
})

test('a link of the demo opens without its backend', async ({ backend, openPage }) => {
  const page = await openPage()
  await page.route('**/api/**', (route) => route.abort())
  await page.goto(`${backend.url}/public/pine-grave-tide-73158846`)
  await page.getByRole('searchbox').fill('sync-jobs')
  await page.getByRole('button', { name: '주문 동기화 작업 생성' }).click()
  await page.getByRole('button', { name: '버전 보기' }).click()
  await page.getByRole('dialog').getByText('v3 대비 변경').waitFor()
})
