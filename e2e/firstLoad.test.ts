import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { measureFirstLoad } from '../bench/support/firstLoad.ts'
import { seedLink } from '../bench/support/seedLink.ts'
import { APP_LANGUAGE_STORAGE_KEY } from '../ui/core/language/languageStore.ts'
import { test } from './support/test.ts'

const LIMIT_KIB = 90
const READING_LIMIT_KIB = 200
const MOST_REQUESTS = 15
const PUBLIC_LINK = `/public/${'x'.repeat(24)}`
/** One of the interface, one of the host and one of the backend. */
const ENGLISH_TEXTS = ['Switch to Korean', 'Close Window', 'Workspace not found']

const preferEnglish = (page: Page) =>
  page.addInitScript((key) => localStorage.setItem(key, 'en'), APP_LANGUAGE_STORAGE_KEY)

/** The weaker packing, which is all that a server without HTTPS may use. */
const acceptGzip = (page: Page) => page.setExtraHTTPHeaders({ 'Accept-Encoding': 'gzip' })

const englishTextsIn = (code: string) => ENGLISH_TEXTS.filter((text) => code.includes(text))

test('a Korean visitor of a link receives little, and no English', async ({ backend, browser }) => {
  const { kibibytes, code } = await measureFirstLoad(browser, backend.url + PUBLIC_LINK, acceptGzip)
  expect(kibibytes).toBeLessThanOrEqual(LIMIT_KIB)
  expect(englishTextsIn(code)).toEqual([])
})

test('the gate of a link costs as little', async ({ backend, browser }) => {
  const { token } = await seedLink(backend.dataFolder, { password: 'open' })
  const url = `${backend.url}/public/${token}`
  const { kibibytes } = await measureFirstLoad(browser, url, acceptGzip, (page) =>
    page.getByLabel('비밀번호').waitFor(),
  )
  expect(kibibytes).toBeLessThanOrEqual(LIMIT_KIB)
})

test('the documents of a link stand after few requests, none of them made twice', async ({
  backend,
  browser,
}) => {
  const { token } = await seedLink(backend.dataFolder)
  const url = `${backend.url}/public/${token}`
  const { urls } = await measureFirstLoad(browser, url, acceptGzip, (page) =>
    page.getByRole('searchbox').waitFor(),
  )
  expect(urls.length).toBeLessThanOrEqual(MOST_REQUESTS)
  expect(urls).toEqual([...new Set(urls)])
})

test('who reads a document of a link receives nothing that waits for a press', async ({
  backend,
  browser,
}) => {
  const { token } = await seedLink(backend.dataFolder)
  const url = `${backend.url}/public/${token}`
  const { kibibytes, code } = await measureFirstLoad(browser, url, acceptGzip, async (page) => {
    await page.getByRole('searchbox').fill('shop/1')
    await page.getByRole('button', { name: 'Change shop/1' }).click()
    await page.getByRole('heading', { name: 'Change shop/1' }).waitFor()
  })
  expect(kibibytes).toBeLessThanOrEqual(READING_LIMIT_KIB)
  const ofReportComparisonAndEditors = ['%PDF-', '공식 버전 목록', 'ProseMirror']
  expect(ofReportComparisonAndEditors.filter((text) => code.includes(text))).toEqual([])
  expect(englishTextsIn(code)).toEqual([])
})

test('an English visitor receives the English texts', async ({ backend, browser }) => {
  const url = backend.url + PUBLIC_LINK
  const { code } = await measureFirstLoad(browser, url, preferEnglish, (page) =>
    page.getByRole('alert').waitFor(),
  )
  expect(englishTextsIn(code)).toEqual(ENGLISH_TEXTS)
})

test('a start in English never shows Korean, and without the texts it shows nothing else', async ({
  backend,
  openPage,
}) => {
  const page = await openPage()
  await preferEnglish(page)
  await page.addInitScript(() => {
    new MutationObserver(() => {
      if (/[가-힣]/.test(document.body?.textContent ?? '')) window.name = 'showed Korean'
    }).observe(document, { childList: true, characterData: true, subtree: true })
  })
  const look = async () => {
    await page.goto(`${backend.url}/invite/abc`)
    await page.getByRole('heading').first().waitFor()
    return await page.evaluate(() => [document.documentElement.lang, window.name])
  }
  expect(await look()).toEqual(['en', ''])
  await page.route('**/englishDictionary-*', (route) => route.abort())
  expect(await look()).toEqual(['ko', 'showed Korean'])
})
