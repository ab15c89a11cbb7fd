import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { test } from '../support/sheetTest.ts'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const inheritedKeys = (page: Page) =>
  page.locator('.spec-inherited-row > td:first-child code').allTextContents()

test('a header added to the folded table gets the focus and overrides the inherited one', async ({
  openSheet,
}) => {
  const page = await openSheet({ page: 'category' })
  await page.locator('.guide-rich-editor__content').click()
  await page.getByLabel('기본 URL').click()
  await button(page, '요청 헤더').click()
  await page.getByRole('table').waitFor({ state: 'detached' })
  expect(await button(page, '저장').isDisabled()).toBe(true)

  await button(page, '헤더 추가').click()
  await page.locator('[data-keyboard-column="key"][value=""]:focus').waitFor()
  await page.keyboard.type(' AUTHORIZATION')
  expect(await inheritedKeys(page)).toEqual(['X-Partner-Id'])
  expect(await button(page, '저장').isEnabled()).toBe(true)

  // The saved row goes too: the detail knows only its own value under that key.
  await button(page, '카테고리 헤더 삭제').last().click()
  await button(page, '카테고리 헤더 삭제').click()
  expect(await inheritedKeys(page)).toEqual(['Authorization', 'X-Partner-Id'])
})

test('a draft in review shows what it proposes, to be read and not changed', async ({
  openSheet,
}) => {
  const page = await openSheet({ page: 'category', state: 'review' })
  expect(await page.locator('.guide-markup-content').innerText()).toBe('제안한 안내문')
  expect(await page.getByLabel('기본 URL').inputValue()).toBe('https://api.partner.example/v1')
  for (const field of await page.getByRole('textbox').all()) {
    await field.click()
    await page.keyboard.type('a\n')
  }
  expect(await page.locator('.spec-own-row').count()).toBe(1)
  expect(await page.locator('main button:enabled').allInnerTexts()).toEqual(['요청 헤더'])
})

test('what is only read looks like text: whole, without frames and buttons', async ({
  openSheet,
}) => {
  const page = await openSheet({ page: 'category', state: 'review' }, 520)
  const fields = page.getByRole('textbox')
  await fields.first().waitFor()
  const cut = await fields.evaluateAll((all) =>
    all.filter(
      (field) => field.scrollWidth > field.clientWidth || field.scrollHeight > field.clientHeight,
    ),
  )
  expect(cut).toEqual([])
  const seen = await page.locator('.docs-category-headers button').evaluateAll((buttons) =>
    buttons
      .filter((button) => {
        button.scrollIntoView({ block: 'center' })
        const { x, y, width, height } = button.getBoundingClientRect()
        return button.contains(document.elementFromPoint(x + width / 2, y + height / 2))
      })
      .map((button) => button.textContent),
  )
  expect(seen).toEqual(['요청 헤더'])
})

test.for(['edit', 'review', 'new'])(
  'in English no Korean is left, and the pane does not scroll sideways: %s',
  async (state, { openSheet }) => {
    const page = await openSheet({ page: 'category', state, language: 'en' }, 520)
    await page.locator('.guide-rich-editor__content, .guide-markup-content').waitFor()
    expect(await page.locator('main').innerHTML()).not.toMatch(/[가-힣]/)
    const pane = page.locator('.docs-content-area')
    expect(await pane.evaluate(({ scrollWidth, clientWidth }) => scrollWidth - clientWidth)).toBe(0)
  },
)
