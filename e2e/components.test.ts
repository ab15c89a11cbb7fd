import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { test as base } from './support/browserTest.ts'
import { SHEET_WINDOW, startSheet } from './support/sheet.ts'
import { waitFor } from './support/waitFor.ts'

/** What only a real browser shows of the shared components: where Tab goes, and what has room. */
const test = base
  .extend('sheet', { scope: 'file' }, async ({ browser }, { onCleanup }) => {
    const sheet = await startSheet(() => browser.newPage(SHEET_WINDOW), 'core/components/sheet')
    onCleanup(sheet.end)
    return sheet
  })
  .extend('page', async ({ sheet }, { onCleanup }) => {
    const page = await sheet.open({ page: 'components' })
    onCleanup(() => page.close())
    return page
  })

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const focused = (page: Page) =>
  page.evaluate(() => {
    const element = document.activeElement as HTMLElement
    return element === document.body ? 'the page' : element.title || element.textContent
  })

test('keys walk a tree to a parent and back, and into and out of its menu', async ({ page }) => {
  await page.locator('.sheet-tree').getByTitle('주문 상세 조회').focus()
  for (const [key, place] of [
    ['ArrowLeft', '주문'],
    ['ArrowRight', '주문 생성'],
    ['Home', '주문'],
    ['Tab', '폴더 작업'],
    ['ArrowDown', '문서 추가'],
    ['ArrowDown', '하위 카테고리 추가'],
    ['Escape', '폴더 작업'],
    ['ArrowDown', '문서 추가'],
    ['Shift+Tab', '폴더 작업'],
    ['ArrowDown', '문서 추가'],
  ] as const) {
    await page.keyboard.press(key)
    expect(await focused(page), key).toBe(place)
  }
  await page.keyboard.press('Tab')
  expect(await page.locator(':focus').getAttribute('aria-label')).toBe('문서명·본문 검색')
  expect(await page.getByRole('menu', { name: '폴더 작업' }).count()).toBe(0)
})

test('what unfolds stays under the pointer, also when it is scrolled to', async ({ page }) => {
  const shift = await page.locator('.sheet-tree .ui-collapse-inner').evaluate((content) => {
    // As it is in the middle of its motion.
    content.style.height = '10px'
    content.lastElementChild?.scrollIntoView({ block: 'nearest' })
    return content.scrollTop
  })
  expect(shift).toBe(0)
})

test('a table without controls is a Tab stop for as long as a part of it is cut off', async ({
  page,
}) => {
  const frame = page.locator('.app-table-frame', { has: page.getByLabel('요청 본문') })
  const stop = frame.and(page.locator('[tabindex="0"]'))
  expect(await stop.count()).toBe(0)
  const resize = (width: string) =>
    frame.evaluate((box, value) => {
      box.style.width = value
    }, width)
  await resize('80px')
  await stop.waitFor()
  await resize('')
  await stop.waitFor({ state: 'detached' })
})

test('a busy button keeps the focus, and hands it on when nothing is left to save', async ({
  page,
}) => {
  const field = page.getByLabel('워크스페이스 이름')
  await field.fill('새벽물류')
  await page.keyboard.press('Tab')
  await page.clock.install()
  await page.clock.pauseAt(Date.now() + 60_000)
  await page.keyboard.press('Enter')
  expect(await focused(page)).toBe('저장 중...')
  await page.clock.resume()
  await field.and(page.locator(':focus')).waitFor()
})

test('a prefilled prompt is typed over; a press into a field places the caret', async ({
  page,
}) => {
  await button(page, '취소').click()
  await page.getByLabel('입력 내용').and(page.locator(':focus')).waitFor()
  await page.keyboard.type('new')
  expect(await page.getByLabel('입력 내용').inputValue()).toBe('new')
  await page.keyboard.press('Escape')

  await page.getByLabel('초대 이메일').click({ position: { x: 250, y: 10 } })
  await page.keyboard.type('s')
  expect(await page.getByLabel('초대 이메일').inputValue()).toBe('jihoon.oh@partner.examples')
})

test('a question is answered by no key that comes before anybody can have read it', async ({
  page,
}) => {
  await page.clock.install()
  await page.clock.pauseAt(Date.now() + 60_000)
  await button(page, '삭제').first().press('Enter')
  const answer = page.locator('[role="alertdialog"] :focus')
  await page.clock.runFor(100)
  for (const key of ['Enter', 'Space']) await answer.press(key)
  await page.clock.runFor(199)
  expect(await answer.textContent()).toBe('내보내기')
  await page.clock.runFor(100)
  await answer.press('Space')
  await page.clock.resume()
  await page.getByRole('alertdialog').waitFor({ state: 'detached' })
})

test('a dialog that locks the page gives the focus back into it', async ({ page }) => {
  await button(page, '버전 비교').click()
  await page.locator('[role="dialog"]:focus').waitFor()
  await page.keyboard.press('Escape')
  await waitFor(async () => expect(await focused(page)).toBe('버전 비교'))
})

test('the copy button keeps its width', async ({ page }) => {
  const before = await button(page, '복사').boundingBox()
  await page.clock.install()
  await page.clock.pauseAt(Date.now() + 60_000)
  await button(page, '복사').click()
  expect((await button(page, '복사됨').boundingBox())?.width).toBe(before?.width)
})

test('a toast glides into the place of one that goes', async ({ page }) => {
  await page.emulateMedia({ reducedMotion: 'no-preference' })
  const [first, second, start, end] = await page.evaluate(async () => {
    const [going, staying] = document.querySelectorAll('.app-toast')
    const topOf = (toast?: Element) => Math.round(toast?.getBoundingClientRect().top ?? 0)
    const before = [topOf(going), topOf(staying)]
    going?.querySelector<HTMLElement>('.app-toast-close')?.click()
    await Promise.resolve()
    const start = topOf(staying)
    await staying?.getAnimations()[0]?.finished
    return [...before, start, topOf(staying)]
  })
  expect([start, end]).toEqual([second, first])
})
