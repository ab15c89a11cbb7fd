import type { Locator, Page } from 'playwright-core'
import { expect } from 'vitest'
import { test } from '../support/sheetTest.ts'
import { waitFor } from '../support/waitFor.ts'

const [BODY, PATH, HEADERS] = ['요청 본문', '파라미터', '요청 헤더'].map(
  (name) => `section[aria-label="${name}"] [data-row-id]`,
)

/** What one press can remove: its button, and the rows among which it stands. */
const REMOVABLE = [
  { sheet: 'api', bin: 'channel 삭제', rows: BODY },
  { sheet: 'api', bin: 'orderId 삭제', rows: PATH },
  { sheet: 'api', bin: '헤더 삭제', rows: HEADERS },
  { sheet: 'category', bin: '카테고리 헤더 삭제', rows: '[data-row-id]' },
  // They hold more than their row shows.
  { sheet: 'api', bin: 'buyer 삭제', rows: BODY, asks: true },
  { sheet: 'api', bin: '카드 삭제', rows: 'article', asks: true },
  { sheet: 'xml', bin: '노드 삭제', rows: '[data-row-id]', asks: true },
  { sheet: 'guide', bin: '블록 삭제', rows: '.guide-block', asks: true },
  { sheet: 'interface', bin: '매핑 행 삭제', rows: '[data-row-id]', asks: true },
]

const WAYS: Readonly<Record<string, (bin: Locator, page: Page) => Promise<void>>> = {
  'a double click': (bin) => bin.dblclick(),
  'a held Enter': async (bin, page) => {
    await bin.focus()
    for (let repeat = 0; repeat < 5; repeat += 1) await page.keyboard.down('Enter')
    await page.keyboard.up('Enter')
  },
}

test.for(REMOVABLE.flatMap((removable) => Object.keys(WAYS).map((way) => ({ ...removable, way }))))(
  '$way on "$bin" ($sheet) removes nothing else',
  async (removable, { openSheet }) => {
    const { sheet, bin: name, rows: selector = '', asks = false, way } = removable
    const page = await openSheet({ page: sheet })
    const rows = page.locator(selector)
    await rows.first().hover()
    const bins = page.getByRole('button', { name, exact: true })
    const opened = await rows.count()
    await WAYS[way]?.(bins.first(), page)

    if (asks) {
      const question = page.getByRole('alertdialog')
      await question.waitFor()
      expect(await rows.count()).toBe(opened)
      await question.getByRole('button', { name: /삭제$/ }).click()
      await waitFor(async () => expect(await rows.count()).toBeLessThan(opened))
    } else {
      expect(await rows.count()).toBe(opened - 1)
    }
    await page.locator('main :focus').waitFor()
  },
)

test.for(REMOVABLE.filter(({ asks }) => !asks))(
  'no key after a click on "$bin" ($sheet) removes the next row',
  async ({ sheet, bin, rows: selector = '' }, { openSheet }) => {
    const page = await openSheet({ page: sheet })
    const rows = page.locator(selector)
    await rows.first().hover()
    const opened = await rows.count()
    await page.getByRole('button', { name: bin, exact: true }).first().click()
    await page.locator('[data-keyboard-group]:focus').waitFor()
    for (const key of ['Enter', 'Space']) await page.keyboard.press(key)
    expect(await rows.count()).toBe(opened - 1)
  },
)
