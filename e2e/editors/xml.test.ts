import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { test } from '../support/sheetTest.ts'
import { waitFor } from '../support/waitFor.ts'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const rowOf = (page: Page, name: string) =>
  page.locator('.spec-xml-node').filter({ has: page.locator(`[value="${name}"]`) })
const stores = (page: Page, ...lines: string[]) =>
  waitFor(async () => expect(await page.locator('pre').textContent()).toBe(lines.join('\n')))

/** Types into the field that has the focus, and into each next one. */
async function typeAcross(page: Page, ...texts: string[]) {
  for (const [index, text] of texts.entries()) {
    if (index > 0) await page.keyboard.press('Tab')
    await page.keyboard.insertText(text)
  }
}

async function startAnew(page: Page) {
  await rowOf(page, 'Envelope').getByLabel('노드 삭제').click()
  await page.getByRole('alertdialog').getByRole('button', { name: '삭제' }).click()
  await page.locator('[data-xml-focus=""]:focus').waitFor()
  // The focus is on the button that makes a root.
  await page.keyboard.press('Enter')
  await page.locator('[value="request"]:focus').waitFor()
}

test('descriptions and flags of every kind of row are stored and read back', async ({
  openSheet,
}) => {
  const page = await openSheet({ page: 'xml' })
  await startAnew(page)
  await typeAcross(page, 'order', '1 < 2 -- 주문')
  await button(page, '고급 모드').click()
  await page.getByLabel('반복').check()
  await button(page, '네임스페이스 추가').click()
  await typeAcross(page, 'm', 'urn:m', 'a --> b')
  await button(page, '속성 추가').click()
  await typeAcross(page, 'id', '7', '번호')
  await rowOf(page, 'id').getByLabel('필수').check()
  await button(page, 'CDATA 추가').click()
  await typeAcross(page, '<raw>', '원문')
  await button(page, '고급 모드 켬').click()

  await stores(
    page,
    '<!-- The element order is repeatable: 1 &lt; 2 -&#45; 주문 -->',
    '<!-- The namespace xmlns:m: a -&#45;&gt; b -->',
    '<!-- The attribute id is required: 번호 -->',
    '<order xmlns:m="urn:m" id="7"><!-- The CDATA section: 원문 --><![CDATA[<raw>]]></order>',
  )
  const readBack = await page
    .locator('tbody > tr')
    .evaluateAll((rows) => rows.map((row) => Array.from(row.children, (cell) => cell.textContent)))
  expect(readBack).toEqual([
    ['order', 'ELEMENT', '-', '예', '<raw>', '1 < 2 -- 주문'],
    ['xmlns:m', 'NAMESPACE', '-', '-', 'urn:m', 'a --> b'],
    ['@id', 'ATTRIBUTE', '예', '-', '7', '번호'],
    ['#cdata', 'CDATA', '-', '-', '<raw>', '원문'],
  ])
})

test('adding, moving and deleting never drop the focus or a press', async ({ openSheet }) => {
  const page = await openSheet({ page: 'xml' })
  await startAnew(page)
  for (const name of ['a', 'b', 'c']) {
    await page.locator('[value="request"]').click()
    await button(page, '하위 태그 추가').click()
    await page.keyboard.type(name)
  }

  // The buttons under the root go away with this press, and the rows below move up.
  await page.locator('[value="request"]').click()
  await rowOf(page, 'a').getByLabel('아래로 이동').click({ delay: 50 })
  await page.keyboard.press('Enter')
  await stores(page, '<request>', '  <b />', '  <c />', '  <a />', '</request>')
  await rowOf(page, 'a').locator('[aria-label="위로 이동"]:focus').waitFor()

  await page.keyboard.press('Tab')
  await page.keyboard.press('Enter')
  await page.locator('[value="c"]:focus').waitFor()
  await stores(page, '<request>', '  <b />', '  <c />', '</request>')
})

test('in English no Korean is left, and the pane does not scroll sideways', async ({
  openSheet,
}) => {
  const page = await openSheet({ page: 'xml', language: 'en' }, 560)
  await page.locator('[aria-pressed]').click()
  await page.locator('[value="requestMeta"]').click()
  expect(await page.locator('main').innerHTML()).not.toMatch(/[ㄱ-힣]/)
  const pane = page.locator('.docs-content-area')
  expect(await pane.evaluate(({ scrollWidth, clientWidth }) => scrollWidth - clientWidth)).toBe(0)
})

test('a press right after a move leaves the page alive', async ({ openSheet }) => {
  const page = await openSheet({ page: 'xml' })
  const move = await rowOf(page, 'Header').getByLabel('아래로 이동').boundingBox()
  const field = await rowOf(page, 'version').getByLabel('예시 값').boundingBox()
  if (!move || !field) throw new Error('The rows are out of sight')
  // Not awaited one by one: the second press comes before the moved rows are painted.
  await Promise.all(
    [move, field].flatMap(({ x, y }) => [
      page.mouse.move(x + 8, y + 8),
      page.mouse.down(),
      page.mouse.up(),
    ]),
  )
  expect(await rowOf(page, 'Header').count()).toBe(1)
})
