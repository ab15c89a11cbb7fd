import type { Locator, Page } from 'playwright-core'
import { expect } from 'vitest'
import type { DocumentBodyInput } from '../../contract/api/documents.ts'
import { answerByKey } from '../support/answerByKey.ts'
import { composeKorean } from '../support/composeKorean.ts'
import { test } from '../support/sheetTest.ts'
import { waitFor } from '../support/waitFor.ts'

const button = (within: Page | Locator, name: string) =>
  within.getByRole('button', { name, exact: true })
const section = (page: Page, name: string) => page.getByRole('region', { name, exact: true })
const column = (within: Locator, key: string) => within.locator(`[data-keyboard-column="${key}"]`)
const valuesOf = (cells: Locator) =>
  cells.evaluateAll((inputs: HTMLInputElement[]) => inputs.map(({ value }) => value))
/** With its head, and whether they are drawn or not. */
const rowCount = async (within: Locator) =>
  Number(await within.getByRole('table').getAttribute('aria-rowcount'))
const hasFocus = (element: Locator) => element.evaluate((self) => self === document.activeElement)

async function savedBody(page: Page): Promise<DocumentBodyInput> {
  return JSON.parse((await page.locator('output').textContent()) ?? '')
}

async function save(page: Page): Promise<DocumentBodyInput> {
  await button(page, '저장').click()
  return savedBody(page)
}

async function pressAll(page: Page, ...keys: string[]) {
  for (const key of keys) await page.keyboard.press(key)
}

test('descriptions stay at their path parameters, however the path is typed', async ({
  openSheet,
}) => {
  const page = await openSheet({ page: 'api' })
  const path = page.getByLabel('Request URL')
  const descriptions = () => valuesOf(column(section(page, '파라미터'), 'desc'))

  await path.press('Home')
  await page.keyboard.type('/{tenant}')
  expect(await descriptions()).toEqual(['', '주문 번호', '상품 번호', ''])

  await pressAll(page, 'End', ...Array(9).fill('ArrowLeft'), 'Backspace')
  expect(await descriptions()).toEqual(['', '상품 번호', ''])
  await pressAll(page, '}', 'Control+a', 'Control+x')
  expect(await descriptions()).toEqual([''])
  await page.keyboard.press('Control+v')
  expect(await path.inputValue()).toBe('/{tenant}/orders/{orderId}/{itemId}')
  expect(await descriptions()).toEqual(['', '주문 번호', '상품 번호', ''])

  await button(page, 'itemId 삭제').click()
  await path.press('End')
  await page.keyboard.type('/{itemId}')
  expect(await descriptions()).toEqual(['', '주문 번호', '', ''])
})

test('composed Korean arrives whole, and only the Enter after it adds a row', async ({
  openSheet,
}) => {
  const page = await openSheet({ page: 'api' })
  await page.getByLabel('문서 제목').fill('')
  await composeKorean(page)
  const request = section(page, '요청 본문')
  const cells = column(request, 'desc')
  const count = await rowCount(request)
  await cells.first().fill('')
  await composeKorean(page)
  expect(await rowCount(request)).toBe(count)

  await page.keyboard.press('Enter')
  expect(await rowCount(request)).toBe(count + 1)
  expect(await hasFocus(cells.nth(1))).toBe(true)
  const { title, requestFields } = await save(page)
  expect([title, requestFields[0]?.description]).toEqual(['한글', '한글'])
})

test('a new document is written and saved without a mouse', async ({ openSheet }) => {
  const page = await openSheet({ page: 'api', document: 'new' })
  const type = (text: string) => page.keyboard.type(text)
  const tabTo = async (target: Locator, key = 'Tab') => {
    for (let presses = 0; !(await hasFocus(target)); presses += 1) {
      expect(presses).toBeLessThan(150)
      await page.keyboard.press(key)
    }
  }
  const activate = async (target: Locator, key?: string) => {
    await tabTo(target, key)
    await page.keyboard.press('Enter')
  }
  const [request, response] = [section(page, '요청 본문'), section(page, '응답')]

  await tabTo(page.getByLabel('문서 제목'))
  await type('Orders')
  await tabTo(page.getByLabel('Request URL'))
  await type('/orders')
  await activate(button(page, '경로 추가'))
  await type('id')
  await activate(button(page, '파라미터 추가'))
  await type('page\nsize')
  await page.keyboard.press('ArrowUp')
  await type('No')

  await activate(button(request, 'JSON'))
  await activate(button(request, '필드 추가'))
  await type('buyer')
  await pressAll(page, 'Tab', 'Tab', 'o', 'Shift+Tab', 'Shift+Tab')
  await type('\nname\nphone')

  await activate(button(response, 'JSON'))
  await activate(button(response, '오류 응답 추가'))
  await type('404')
  await activate(button(response.getByRole('article'), '필드 추가'))
  await type('code')
  await activate(button(page, '저장'), 'Shift+Tab')

  expect(await savedBody(page)).toMatchObject({
    title: 'Orders',
    endpoint: '/orders/{id}',
    pathParameters: [{ keyName: 'id' }],
    queryParameters: [{ keyName: 'pageNo' }, { keyName: 'size' }],
    requestFields: [
      { fieldName: 'buyer', type: 'OBJECT', depth: 0 },
      { fieldName: 'name', depth: 1 },
      { fieldName: 'phone', depth: 1 },
    ],
    errorResponses: [{ statusCode: 404, fields: [{ fieldName: 'code' }] }],
  })
})

test('the arrows stay in their table and pass over cells without a value; deleting keeps the focus', async ({
  openSheet,
}) => {
  const page = await openSheet({ page: 'api' })
  const cardName = column(page.getByRole('article').first(), 'name')
  await cardName.press('ArrowDown')
  expect(await hasFocus(cardName)).toBe(true)

  await page.getByLabel('channel 예시').press('ArrowDown')
  expect(await hasFocus(page.getByLabel('name 예시'))).toBe(true)

  await button(page, 'buyer 삭제').press('Enter')
  await answerByKey(page)
  await waitFor(async () => expect(await hasFocus(button(page, 'items 삭제'))).toBe(true))
  const names = await valuesOf(column(section(page, '요청 본문'), 'name'))
  expect(names).toEqual(['channel', 'items', 'sku', 'quantity', 'tags'])
})

test('a field is dragged with its children, among its siblings only', async ({ openSheet }) => {
  const page = await openSheet({ page: 'api' })
  await page.setViewportSize({ width: 1200, height: 2400 })
  const dragOnto = (name: string, target: Locator) =>
    button(page, `${name} 순서 이동`).dragTo(target, { targetPosition: { x: 20, y: 4 } })

  await dragOnto('phone', page.getByLabel('sku 설명'))
  await dragOnto('channel', page.getByLabel('dry_run 설명'))
  await dragOnto('channel', page.getByLabel('문서 설명'))
  expect(await button(page, '저장').isDisabled()).toBe(true)
  expect(await page.locator('[class*="spec-field-drop"]').count()).toBe(0)

  await dragOnto('items', page.getByLabel('buyer 설명'))
  await button(page, '행 이동')
    .last()
    .dragTo(button(page, '행 이동').first(), { targetPosition: { x: 4, y: 4 } })
  const { requestFields, headers } = await save(page)
  expect(requestFields.map(({ fieldName }) => fieldName).join(' ')).toBe(
    'channel items sku quantity buyer name phone tags',
  )
  expect(headers.map(({ keyName }) => keyName)).toEqual(['X-Channel', 'X-Request-Id'])
})

test('looking around is no edit, and another format loses nothing', async ({ openSheet }) => {
  const page = await openSheet({ page: 'api' })
  await section(page, '요청 본문').scrollIntoViewIfNeeded()
  await page.getByLabel('phone 설명').click()
  await button(page, 'buyer 접기').click()
  await page.getByText('버전 메모 추가').first().click()
  await page.getByPlaceholder('예: 응답 필드 구조 정리').fill('메모')
  for (const body of [section(page, '요청 본문'), section(page, '응답')]) {
    for (const format of ['없음', 'XML', 'JSON']) await button(body, format).click()
  }
  expect(await button(page, '저장').isDisabled()).toBe(true)
})

test('the rail shows pasted XML, and no longer once it is deleted', async ({ openSheet }) => {
  const page = await openSheet({ page: 'api' })
  const [response, rail] = [section(page, '응답'), page.getByRole('complementary')]
  await button(response, 'XML').click()
  const card = response.getByRole('article').first()
  await button(card, 'XML 붙여넣기').click()
  await page.getByRole('dialog').getByRole('textbox').fill('<gone />')
  await button(page, 'XML 트리 만들기').click()
  await rail.getByRole('tab', { name: '400' }).click()
  await waitFor(async () => expect(await rail.textContent()).toContain('<gone />'))

  await button(card, '노드 삭제').press('Enter')
  await waitFor(async () => expect(await rail.textContent()).not.toContain('<gone />'))
})

test('keys are converted in one step, the path with them', async ({ openSheet }) => {
  const page = await openSheet({ page: 'api' })
  await button(page, '키 변환').click()
  await page.getByRole('dialog').getByText('snake_case').click()
  await button(page, 'snake_case 적용').click()
  await page.getByText('3개 키 이름을 snake_case로 변환했습니다.').waitFor()
  expect(await hasFocus(button(page, '키 변환'))).toBe(true)
  expect(await save(page)).toMatchObject({
    endpoint: '/orders/{order_id}/{item_id}',
    pathParameters: [{ keyName: 'order_id', description: '주문 번호' }, { keyName: 'item_id' }],
  })
})

test('a body that is too deep to be stored says so', async ({ openSheet }) => {
  const page = await openSheet({ page: 'api' })
  const request = section(page, '요청 본문')
  for (const [depth, alerts] of [
    [100, 0],
    [101, 1],
  ] as const) {
    await button(request, 'JSON 붙여넣기').click()
    const sample = `${'{"a":'.repeat(depth + 1)}1${'}'.repeat(depth + 1)}`
    await page.getByRole('dialog').getByRole('textbox').fill(sample)
    await button(page, '테이블 초안 만들기').click()
    expect(await rowCount(request)).toBe(depth + 2)
    expect(await request.getByRole('alert').count()).toBe(alerts)
  }
})

test('in English no Korean is left, and only tables and code scroll sideways', async ({
  openSheet,
}) => {
  // What a window of 960 px leaves to the pane.
  const page = await openSheet({ page: 'api', language: 'en' }, 560)
  for (const format of ['JSON', 'XML', 'None']) {
    for (const choice of await button(page.getByRole('group'), format).all()) await choice.click()
    expect(await page.locator('main').innerHTML()).not.toMatch(/[가-힣]/)
    const overflow = await page
      .locator('.docs-content-area')
      .evaluate((pane) => pane.scrollWidth - pane.clientWidth)
    expect(overflow).toBe(0)
  }

  await button(page.getByRole('group'), 'JSON').first().click()
  const row = page.getByRole('row').filter({ has: page.getByLabel(/channel/) })
  for (const key of ['enumValues', 'desc', 'name']) {
    await column(row, key).focus()
    const isUncovered = await column(row, key).evaluate((cell) => {
      const { left, top } = cell.getBoundingClientRect()
      return document.elementFromPoint(left + 8, top + 8) === cell
    })
    expect(isUncovered, key).toBe(true)
  }
})

// What windows of 960 and 1440 px leave to the pane.
test.for([
  ['ko', 599, 'required'],
  ['en', 559, 'required'],
  ['en', 1005, 'example'],
] as const)(
  'in a pane for %s of %i px, fields show their "%s" before anything is scrolled',
  async ([language, width, key], { openSheet }) => {
    const page = await openSheet({ page: 'api', language }, width)
    const room = await page.locator(`[data-keyboard-column="${key}"]`).evaluateAll((cells) =>
      cells.map((cell) => {
        const actions = cell.closest('tr')?.querySelector('.spec-field-actions')
        const { left, width } = cell.getBoundingClientRect()
        // Of a text its beginning is enough.
        return (actions?.getBoundingClientRect().left ?? 0) - left - Math.min(width, 60)
      }),
    )
    expect(Math.min(...room)).toBeGreaterThan(0)
  },
)

test('in a window of 1440 px, folded examples leave the fields room for all their columns', async ({
  openSheet,
}) => {
  const page = await openSheet({ page: 'api' }, 1068)
  const hidden = () =>
    page
      .locator('.spec-schema-table-scroll')
      .evaluateAll((boxes) => Math.max(...boxes.map((box) => box.scrollWidth - box.clientWidth)))
  const tables = page.locator('.spec-schema-list-editable:not(.has-no-rows)')
  const hasShadow = () =>
    tables.evaluateAll((boxes) =>
      boxes.some((box) => getComputedStyle(box, '::after').opacity !== '0'),
    )
  expect(await hidden()).toBeGreaterThan(0)
  await expect.poll(hasShadow).toBe(true)
  await tables.evaluateAll((boxes) => {
    for (const box of boxes) box.scrollLeft = 1000
  })
  await expect.poll(hasShadow).toBe(false)
  await button(page, '요청 · 응답 예제').click()
  expect(await hidden()).toBe(0)
})

test('a long path takes its room from the address before it; what is cut is the tooltip', async ({
  openSheet,
}) => {
  const page = await openSheet({ page: 'api' }, 560)
  const path = page.getByLabel('Request URL')
  for (const [text, tooltip] of [
    ['/customers/{customer}/subscriptions/{subscription}', ''],
    [`/customers/{customer}/${'subscriptions/'.repeat(5)}`, 'whole'],
  ] as const) {
    await path.fill(text)
    await page.mouse.move(0, 0)
    await path.hover()
    expect(await path.getAttribute('title')).toBe(tooltip && text)
  }
})

test('an undo leaves the page in its place while the caret is in sight', async ({ openSheet }) => {
  const page = await openSheet({ page: 'api' })
  const field = page.locator('.docs-api-description')
  await field.fill('line\n'.repeat(12))
  await field.press('ArrowLeft')
  await page.keyboard.type('typed')
  // Its first lines are out of sight.
  const top = await field.evaluate((area) => {
    area.closest('.docs-content-area')?.scrollBy(0, area.getBoundingClientRect().top + 60)
    return area.getBoundingClientRect().top
  })
  await page.keyboard.press('Control+z')
  expect(await field.inputValue()).not.toContain('typed')
  expect(await field.evaluate((area) => area.getBoundingClientRect().top)).toBe(top)
})
