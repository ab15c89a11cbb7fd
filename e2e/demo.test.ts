import { readdirSync, readFileSync } from 'node:fs'
import { gzipSync } from 'node:zlib'
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { APP_MENU_IDS } from '../contract/menus.ts'
import { demoPublishedDetail } from '../demo/answers/published.ts'
import { DOCUMENTS, ORDER_SYNC } from '../demo/story/documents.ts'
import { APP_LANGUAGE_STORAGE_KEY } from '../ui/core/language/languageStore.ts'
import {
  buildExportBundle,
  isApiDocumentDetail,
} from '../ui/model/interchange/bundle/buildExportBundle.ts'
import { accessibilityFaults } from './support/accessibility.ts'
import { comesToLife } from './support/comesToLife.ts'
import { unfoldTree } from './support/docsPage.ts'
import { test as base } from './support/test.ts'
import { waitFor } from './support/waitFor.ts'

const PAGES = 'dist/tested/desktop-web-dist'
const ASSETS = `${PAGES}/assets`
const STORAGE_KEY = 'quorvane-demo-created-public-links'

const test = base.extend('visitor', async ({ site, openPage }) => {
  const page = await openPage({
    baseURL: site.url,
    locale: 'ko-KR',
    reducedMotion: 'reduce',
  })
  const requests: string[] = []
  const errors: Error[] = []
  page.on('request', (request) => requests.push(new URL(request.url()).pathname))
  page.on('pageerror', (error) => errors.push(error))
  return { page, requests, errors }
})

/** The one script that holds the demo. */
function demoFile() {
  const files = readdirSync(ASSETS)
    .filter((name) => name.endsWith('.js'))
    .map((name) => ({ path: `/assets/${name}`, code: readFileSync(`${ASSETS}/${name}`, 'utf8') }))
  const [file, ...others] = files.filter(({ code }) => code.includes(STORAGE_KEY))
  if (!file || others.length > 0) throw new Error('The demo is not in one file of its own')
  return file
}

const packedSize = (path: string) => gzipSync(readFileSync(PAGES + path)).length

const menus = (page: Page) => page.locator('#workspace-navigation .app-navigation-item')
const menu = (page: Page, name: string) => menus(page).and(page.getByLabel(name, { exact: true }))
const shown = (page: Page, text: string) =>
  page.getByRole('main').getByText(text).filter({ visible: true })
const startDemo = (page: Page) => page.getByRole('button', { name: '데모 보기' }).first().click()

test('shows the sample workspace in every menu without one call to a server', async ({
  visitor: { page, requests, errors },
}) => {
  await page.goto('/demo#docs')
  await unfoldTree(page)
  for (const { body } of DOCUMENTS) await shown(page, body.title).first().waitFor()
  await page.getByRole('button', { name: '알림 1' }).waitFor()
  await menu(page, '변경 검토').getByText('2', { exact: true }).waitFor()
  await menu(page, '배포 문서').getByText('1', { exact: true }).waitFor()

  await shown(page, ORDER_SYNC.body.title).first().click()
  await shown(page, 'curl').first().waitFor()

  expect(await menus(page).count()).toBe(APP_MENU_IDS.length)
  for (const item of await menus(page).all()) {
    await item.click()
    await item.and(page.locator('[aria-current=page]')).waitFor()
    await page.locator('.app-main-content:not([inert])').waitFor()
    await page.locator('.app-skeleton:visible').first().waitFor({ state: 'detached' })
    expect(await page.getByRole('main').getByRole('alert').allInnerTexts()).not.toContainEqual(
      expect.stringMatching(/\S/),
    )
    expect(await accessibilityFaults(page)).toEqual([])
  }
  expect(requests).toContain(demoFile().path)
  expect(requests.filter((path) => path.startsWith('/api/'))).toEqual([])
  expect(errors).toEqual([])
})

test('costs the public pages nothing', async ({ visitor: { page, requests } }) => {
  for (const address of ['/', `/public/${'x'.repeat(24)}`]) {
    await page.goto(address, { waitUntil: 'networkidle' })
  }
  expect(requests).not.toContain(demoFile().path)
})

test('adds at most a tenth to the script of the documents page', async ({
  visitor: { page, requests },
}) => {
  await page.goto('/demo#docs')
  await unfoldTree(page)
  await page.waitForLoadState('networkidle')
  const demo = demoFile().path
  const application = [...new Set(requests)]
    .filter((path) => path.endsWith('.js') && path !== demo)
    .reduce((sum, path) => sum + packedSize(path), 0)
  expect(packedSize(demo) / application).toBeLessThanOrEqual(0.1)
})

test('keeps an import until the visitor signs out and starts again', async ({
  visitor: { page },
}) => {
  const title = '가져온 주문 문서'
  const imported = { ...demoPublishedDetail(ORDER_SYNC), title }
  const details = [imported].filter(isApiDocumentDetail)
  const bundle = buildExportBundle({
    sourceType: 'DOCUMENT',
    workspaceName: '',
    label: '',
    categoryPath: imported.categoryPath,
    details,
    previews: [],
  })
  const storedLinks = () => page.evaluate((key) => localStorage.getItem(key), STORAGE_KEY)

  await page.goto('/')
  await page.evaluate((key) => localStorage.setItem(key, 'links'), STORAGE_KEY)
  await page.goto('/demo#docs')
  await page.getByRole('button', { name: 'OpenAPI 가져오기' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('tab', { name: 'Quorvane' }).click()
  await dialog.getByRole('textbox', { name: '원본 입력' }).fill(JSON.stringify(bundle))
  await dialog.getByRole('button', { name: '문서 1건 반영' }).click()
  await shown(page, title).first().waitFor()
  expect(await storedLinks()).toBe('links')

  await page.getByRole('button', { name: '로그아웃' }).click()
  await startDemo(page)
  await menu(page, 'API 문서').click()
  await unfoldTree(page)
  await shown(page, ORDER_SYNC.body.title).first().waitFor()
  await waitFor(async () => expect(await page.getByText(title).count()).toBe(0))
  expect(await storedLinks()).toBeNull()
})

test('refuses a new workspace in its dialog', async ({ visitor: { page } }) => {
  await page.goto('/demo#docs')
  await page.getByRole('button', { name: '새 공간' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('textbox').fill('내 공간')
  await dialog.getByRole('textbox').press('Enter')
  await dialog.getByText('데모에서 제공하지 않는 기능입니다.').waitFor()
})

test("leaves the home page where it is when the demo's file can't be loaded", async ({
  visitor: { page },
}) => {
  await page.route(`**${demoFile().path}`, (route) => route.abort())
  await page.goto('/')
  await comesToLife(page)
  const failure = page.waitForEvent('requestfailed')
  await startDemo(page)
  await failure
  await page.waitForURL('/')
  await page.getByRole('button', { name: '데모 보기' }).first().waitFor()
})

test('who comes for the demo alone is led home in their language when it is missing', async ({
  site,
  openPage,
}) => {
  const page = await openPage({ baseURL: site.url })
  await page.addInitScript((key) => localStorage.setItem(key, 'en'), APP_LANGUAGE_STORAGE_KEY)
  await page.route(`**${demoFile().path}`, (route) => route.abort())
  await page.goto('/demo')
  await page.waitForURL('/en')
})

test('the desktop application never asks for the demo', async ({ desktop: { page } }) => {
  const requests: string[] = []
  page.on('request', (request) => requests.push(new URL(request.url()).pathname))
  for (const address of ['/demo#docs', '/#/demo', '/public/pine-grave-tide-73158846']) {
    await page.goto(new URL(address, page.url()).href, { waitUntil: 'networkidle' })
    await page.getByRole('img', { name: 'Quorvane' }).first().waitFor()
  }
  expect(requests.filter((path) => path.endsWith('.js')).length).toBeGreaterThan(0)
  expect(requests).not.toContain(demoFile().path)
})

test('the waiting request shows its new row, sample value and error text', async ({ visitor }) => {
  const { page, errors } = visitor
  await page.goto('/demo#review-center')
  const added = page.locator('.review-preview .review-diff-added')
  for (const text of ['배송 회차 코드', '"slot": "MORNING"', '다시 보내지 말고']) {
    await added.filter({ hasText: text }).waitFor()
  }
  expect(errors).toEqual([])
})
