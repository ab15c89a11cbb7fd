import type { Locator, Page } from 'playwright-core'
import { expect } from 'vitest'
import { ORDER_SYNC } from '../demo/story/documents.ts'
import { composeKorean } from './support/composeKorean.ts'
import { edit, titleField, unfoldTree } from './support/docsPage.ts'
import { gate } from './support/gate.ts'
import { test as base } from './support/test.ts'
import { waitFor } from './support/waitFor.ts'

const test = base.extend('page', async ({ site, openPage }) => {
  const viewport = { width: 1440, height: 900 }
  const page = await openPage({
    baseURL: site.url,
    viewport,
    reducedMotion: 'reduce',
  })
  await page.addInitScript(() => {
    // The tools then open in the page.
    window.open = () => null
  })
  return page
})

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).first()

type LatePart = readonly [opener: string, script: string, content: string]

/** Presses the part's button while its script is held back, and types until it is there and beyond. */
async function typeWhileLoading(page: Page, field: Locator, [opener, script, content]: LatePart) {
  const arrival = gate()
  await page.route(`**/assets/${script}-*.js`, (route) =>
    arrival.opened.then(() => route.continue()),
  )
  await button(page, opener).click()
  await page.keyboard.type('left behind')
  await field.fill('')
  await page.keyboard.type('while it loads')
  arrival.open()
  await page.locator(content).waitFor()
  await page.keyboard.type(', and after')
  expect(await field.inputValue(), opener).toBe('while it loads, and after')
}

test('whoever goes on typing while a part of the page loads keeps the caret', async ({ page }) => {
  await page.goto('/demo#docs')
  await unfoldTree(page)
  await typeWhileLoading(page, page.getByLabel('OpenAPI URL'), [
    'OpenAPI 가져오기',
    'ImportSourceEditor',
    '.docs-import .cm-content',
  ])
  await button(page, '취소').click()

  await edit(page, '파트너 API 연동 시작 가이드')
  await typeWhileLoading(page, titleField(page), ['도구', 'DeveloperToolsBody', '.app-tools-body'])
})

test('what is typed at once into an editor stays, though the user goes on at once', async ({
  page,
}) => {
  await page.route('**/assets/*.js', async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 300))
    await route.continue()
  })
  await page.goto('/demo#docs')
  await unfoldTree(page)
  await edit(page, '파트너 API 연동 시작 가이드')
  await button(page, '표 편집').press('Enter')
  await page.keyboard.type('typed')
  await titleField(page).click()
  // The caret stood in the first cell of the table.
  await page.getByText('typed단계').waitFor()

  await button(page, 'Quorvane AI 채팅 열기').click()
  await page.keyboard.type('typed')
  await titleField(page).click()
  expect(await page.locator('.ai-form textarea').inputValue()).toBe('typed')

  await page.goto('/demo#endpoint-test')
  await button(page, '새 요청 추가').click()
  await page.getByLabel(/메서드$/).selectOption('POST')
  await page.getByRole('tab', { name: 'Body' }).first().click()
  await page.getByLabel('요청 본문 포맷').selectOption('JSON')
  await page.locator('.app-code-editor > :first-child').click()
  await composeKorean(page)
  await page.getByLabel(/메서드$/).focus()
  await waitFor(async () => expect(await page.getByLabel('JSON 편집기').innerText()).toBe('한글'))
})

test('a part that did not load is fetched again in its place', async ({ page }) => {
  await page.goto('/demo#shared')
  const pane = page.getByRole('main')
  await pane.getByRole('searchbox').fill(ORDER_SYNC.body.title)
  await pane.locator('.app-tree-main', { hasText: ORDER_SYNC.body.title }).click()
  for (const [opener, script, content] of [
    ['변경 비교', 'ReadingVersions', '[role=dialog]:focus-within >> text=공식 버전 목록'],
    ['도구', 'DeveloperToolsBody', '[role=dialog]:focus >> [aria-label="JSON 편집기"]'],
  ] as const) {
    await page.route(`**/assets/${script}-*.js`, (route) => route.abort(), { times: 1 })
    const place = await button(page, opener).boundingBox()
    await button(page, opener).click()
    await button(page, '다시 시도').waitFor()
    expect(await button(page, opener).boundingBox()).toEqual(place)
    await button(page, '다시 시도').click()
    await page.locator(content).waitFor()
    await page.keyboard.press('Escape')
    await page.locator('[role=dialog]').waitFor({ state: 'detached' })
  }
})

test('a part that a release has renamed comes with a fresh page', async ({ page }) => {
  await page.goto('/demo#docs')
  await page.route('**/assets/DeveloperToolsBody-*.js', (route) => route.abort())
  await button(page, '도구').click()
  await button(page, '다시 시도').click()
  await Promise.all([page.waitForEvent('load'), button(page, '다시 시도').click()])
})

test('a dialog that comes late leaves alone who types by then', async ({ page }) => {
  await page.goto('/demo#shared')
  const search = page.getByRole('main').getByRole('searchbox')
  await search.fill(ORDER_SYNC.body.title)
  await page.locator('main .app-tree-main', { hasText: ORDER_SYNC.body.title }).click()
  const { opened, open } = gate()
  await page.route('**/assets/ReadingVersions-*.js', async (route) => {
    await opened
    await route.continue()
  })
  const arrival = page.waitForResponse('**/assets/ReadingVersions-*.js')
  await button(page, '변경 비교').click()
  await search.fill('')
  await page.keyboard.type('while it ')
  open()
  await (await arrival).finished()
  await page.keyboard.type('loads', { delay: 50 })
  expect(await search.inputValue()).toBe('while it loads')
  expect(await page.locator('[role=dialog]').count()).toBe(0)
  await button(page, '변경 비교').click()
  await page.getByText('공식 버전 목록').waitFor()
})
