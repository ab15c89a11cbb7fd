import type { Locator, Page } from 'playwright-core'
import { expect } from 'vitest'
import { composeKorean } from '../support/composeKorean.ts'
import { test } from '../support/sheetTest.ts'

const button = (within: Page | Locator, name: string) =>
  within.getByRole('button', { name, exact: true })
const field = (within: Page | Locator, name: string) => within.getByLabel(name, { exact: true })
const requestTable = (page: Page) => page.getByRole('table', { name: '요청 데이터' })
const mappings = (page: Page) => requestTable(page).locator('tbody')
const names = (page: Page) =>
  field(page, '요청 송신 필드명').evaluateAll((inputs: HTMLInputElement[]) =>
    inputs.map(({ value }) => value).join(' '),
  )

/** The form as the editor has reported it. */
async function reported(page: Page) {
  return JSON.parse((await page.locator('main > output').textContent()) ?? '')
}

async function stored(page: Page) {
  return JSON.parse((await reported(page)).content)
}

test('fields keep what is typed, and it is there when the document is opened again', async ({
  openSheet,
}) => {
  const page = await openSheet({ page: 'interface' })
  const method = field(page, 'Method')
  await method.fill('')
  await page.keyboard.type('gt')
  await page.keyboard.press('ArrowLeft')
  await page.keyboard.type('ex')
  await page.keyboard.press('Backspace')
  expect(await method.inputValue()).toBe('GET')
  await page.keyboard.press('End')
  await composeKorean(page)

  const protocol = field(page.getByRole('group', { name: 'Target' }), 'Protocol')
  await protocol.fill('')
  await page.keyboard.type('SAP RFC')
  await field(page, '문서 설명').fill('Sends orders')
  await field(page, '문서 제목').pressSequentially('Orders')
  await button(page, 'Open anew').click()

  expect(await method.inputValue()).toBe('GET한글')
  expect(await protocol.inputValue()).toBe('SAP RFC')
  expect(await stored(page)).toMatchObject({ sourceSystem: { protocol: 'HTTPS' } })
  expect(await reported(page)).toMatchObject({ title: 'Orders', description: 'Sends orders' })
})

test('looking around is no edit, and another language keeps what is open', async ({
  openSheet,
}) => {
  const page = await openSheet({ page: 'interface' })
  const opened = await reported(page)
  await button(mappings(page).first(), '상세').click()
  await field(page, '변환 규칙').click()
  await button(page, '접기').first().click()
  await page.getByRole('button', { name: /^연동 설정/ }).click()
  await button(page, '헤더 삭제').first().click()
  await button(page.getByRole('alertdialog'), '취소').click()
  await page.getByRole('alertdialog').waitFor({ state: 'detached' })

  await page.getByRole('button').filter({ hasText: /^EN$/ }).click()
  expect(await field(page, 'Transformation rule').inputValue()).toBe('Pass through')
  expect(await button(page, 'Expand').count()).toBe(2)
  await page.getByRole('button').filter({ hasText: /^KO$/ }).click()
  await page.getByRole('button', { name: /^연동 설정/ }).click()
  expect(await field(page, 'Method').count()).toBe(1)
  expect(await reported(page)).toEqual(opened)
})

test('an edit that is taken back leaves the text as it was stored', async ({ openSheet }) => {
  const content = '{ "metadata": { "interfaceId": "BC1" } }'
  const page = await openSheet({ page: 'interface', content })
  await field(page, 'Interface ID').fill('BC12')
  expect((await stored(page)).metadata.interfaceId).toBe('BC12')
  await page.keyboard.press('Backspace')
  expect((await reported(page)).content).toBe(content)
})

test('new rows take the focus, and the rows below stay folded and open', async ({ openSheet }) => {
  const page = await openSheet({ page: 'interface' })
  await button(mappings(page).nth(4), '상세').click()
  await button(mappings(page).nth(5), '접기').first().click()
  await button(mappings(page).nth(2), '접기').first().click()

  await button(mappings(page).nth(2), '하위 필드 추가').click()
  await composeKorean(page)
  expect(await names(page)).toBe('orderNo orderedAt receiver 한글 name phone items')
  await page.keyboard.type('\nzip')
  await field(mappings(page).nth(2), '요청 수신 필드명').press('Enter')
  await page.keyboard.type('MEMO')
  await button(page, '매핑 행 추가').first().click()
  await page.keyboard.type('last')

  expect(await names(page)).toBe('orderNo orderedAt receiver 한글 zip name phone  items last')
  expect(await field(mappings(page).nth(6), '변환 규칙').inputValue()).toBe('하이픈 제거')
  expect(await field(page, '요청 송신 필드명').nth(4).getAttribute('title')).toBe('receiver.zip')
  expect((await stored(page)).requestMappings[7]).toMatchObject({
    depth: 0,
    target: { name: 'MEMO' },
  })
})

test('a long name is read whole, and takes no line break from a spreadsheet', async ({
  openSheet,
}) => {
  const page = await openSheet({ page: 'interface' }, 912)
  const name = field(page, '요청 수신 필드명').first()
  const { height = 0 } = (await name.boundingBox()) ?? {}
  await name.fill('cac:PartyLegalEntity')
  await page.evaluate(() => navigator.clipboard.writeText('Registration\nName\n'))
  await page.keyboard.press('Control+v')
  expect(await name.inputValue()).toBe('cac:PartyLegalEntityRegistrationName')
  expect((await name.boundingBox())?.height).toBeGreaterThan(height)
  expect(await name.evaluate((area) => area.scrollHeight - area.clientHeight)).toBe(0)
  await page.keyboard.press('Control+z')
  expect(await name.inputValue()).toBe('cac:PartyLegalEntity')

  await field(page, '요청 수신 필드명').nth(1).press('Tab')
  await page.keyboard.press('Shift+Tab')
  await page.keyboard.type('anew')
  expect(await field(page, '요청 수신 필드명').nth(1).inputValue()).toBe('anew')
})

test('rows are deleted after a question that says what goes', async ({ openSheet }) => {
  const page = await openSheet({ page: 'interface' })
  const dialog = page.getByRole('alertdialog')
  async function remove(opener: Locator, action: string) {
    await opener.click()
    const question = await dialog.locator('.app-dialog-text').textContent()
    await button(dialog, action).click()
    await dialog.waitFor({ state: 'detached' })
    return question
  }

  expect(await remove(button(mappings(page).nth(2), '매핑 행 삭제'), '매핑 행 삭제')).toBe(
    '3번 요청 필드 “receiver”의 양쪽 항목과 변환 규칙을 삭제합니다. 하위 매핑 2개도 함께 삭제됩니다.',
  )
  expect(await names(page)).toBe('orderNo orderedAt items sku quantity')
  expect(await page.locator(':focus').inputValue()).toBe('items')

  expect(await remove(button(page, '매핑 행 삭제').last(), '매핑 행 삭제')).toBe(
    '1번 응답 필드 “RSLT_YN”의 양쪽 항목과 변환 규칙을 삭제합니다.',
  )
  await page.getByText('등록된 필드가 없습니다.').waitFor()
  expect(await page.locator(':focus').textContent()).toBe('매핑 행 추가')

  await button(page, '헤더 추가').click()
  expect(await remove(button(page, '헤더 삭제').last(), '헤더 삭제')).toBe(
    '요청 헤더 3번을 삭제합니다.',
  )
  expect((await stored(page)).requestHeaders).toHaveLength(2)
})

test('a sample follows its fields, but neither their descriptions nor while it is half typed', async ({
  openSheet,
}) => {
  const page = await openSheet({ page: 'interface' })
  const sample = field(page, '요청 샘플 JSON')
  const typed = '{"total": 100.50, "items": [{"sku": "A", "gift": 1.0}, {"sku": "B"}]}'
  await sample.fill('{"total": 100.50, "items"')
  await field(page, '요청 송신 필드명').nth(1).fill('time')
  expect(await sample.inputValue()).toBe('{"total": 100.50, "items"')

  await sample.fill(typed)
  await field(page, '요청 송신 설명').first().pressSequentially('By hand')
  expect(await sample.inputValue()).toBe(typed)

  await field(page, '요청 송신 필드명').nth(6).fill('code')
  expect((await sample.inputValue()).replace(/\s/g, '')).toBe(
    typed.replaceAll('sku', 'code').replace(/\s/g, ''),
  )

  await button(page, '상세').last().click()
  await field(page.getByRole('group', { name: '응답 반환' }), '예시').fill('Y')
  expect(JSON.parse((await stored(page)).responseSample)).toEqual({ RSLT_YN: 'Y' })
})

test('a comparison marks rows, counts the current ones and offers nothing to change', async ({
  openSheet,
}) => {
  const page = await openSheet({ page: 'interface', view: 'compare' })
  const marked = await page
    .locator(':is(.review-diff-added, .review-diff-removed) :has(> .app-badge)')
    .allTextContents()
  expect(marked).toEqual([
    'X-Trace-Id삭제',
    'X-Trace-Id추가',
    'tel삭제',
    'phone추가',
    'quantity추가',
    'memo삭제',
  ])
  await page.getByText('8개 매핑').waitFor()

  // Of a row that is new or gone, all that it holds stands there at once.
  const details = page.getByRole('group', { name: '요청 송신' })
  const open = await details.count()
  expect(open).toBeGreaterThan(0)
  await button(mappings(page).nth(4), '상세').click()
  await expect.poll(() => details.count()).toBe(open + 1)
  expect(await details.allTextContents()).toContain('길이-선택예시-')
  expect(await page.locator('input, textarea, select').count()).toBe(0)
  expect(await page.getByRole('button', { name: /추가|삭제/ }).count()).toBe(0)
})

// 560 px is what a window of 960 px leaves to the pane; at 902 px the systems just fit side by side.
test.for([
  { view: 'edit', width: 560 },
  { view: 'edit', width: 902 },
  { view: 'read', width: 560 },
  { view: 'compare', width: 560 },
])(
  '$view in English at $width px has no Korean, and nothing sticks out',
  async ({ view, width }, { openSheet }) => {
    const page = await openSheet({ page: 'interface', view, language: 'en' }, width)
    for (const details of await button(page, 'Details').all()) await details.click()
    expect(await page.locator('.docs-interface').innerHTML()).not.toMatch(/[가-힣]/)
    const overflows = await page
      .locator('.docs-content-area, .spec-panel, .spec-mapping-row, .spec-mapping-details')
      .evaluateAll((boxes) => boxes.map((box) => box.scrollWidth - box.clientWidth))
    expect(Math.max(...overflows)).toBe(0)
  },
)

test.for([620, 902, 1160])(
  'at %i px, each of nine levels begins inside the one above and leaves its names room',
  async (width, { openSheet }) => {
    const requestMappings = Array.from({ length: 9 }, (_, depth) => ({
      ...{ depth, source: { name: 'creditorAgent', type: 'OBJECT' }, target: { type: 'OBJECT' } },
    }))
    const content = JSON.stringify({ requestMappings })
    const page = await openSheet({ page: 'interface', content }, width)
    const boxes = await field(page, '요청 송신 필드명').evaluateAll((names) =>
      names.map((name) => name.getBoundingClientRect()).map(({ left, right }) => ({ left, right })),
    )
    const steps = boxes.slice(1).map(({ left }, index) => left - (boxes[index]?.left ?? 0))
    expect(Math.min(...steps)).toBeGreaterThan(12)
    expect(Math.min(...boxes.map(({ left, right }) => right - left))).toBeGreaterThan(60)
    const row = mappings(page).first()
    expect(await row.evaluate((box) => box.scrollWidth - box.clientWidth)).toBe(0)
  },
)

test('a press right after a new row has come leaves the page alive', async ({ openSheet }) => {
  const page = await openSheet({ page: 'interface' })
  const add = button(page, '매핑 행 추가').first()
  await add.scrollIntoViewIfNeeded()
  const { x = 0, y = 0, height = 0 } = (await add.boundingBox()) ?? {}
  const link = await requestTable(page).getByText('1:1 매핑').boundingBox()
  // Not awaited one by one: the second press comes before the row is painted.
  await Promise.all(
    [x + 30, (link?.x ?? 0) + 40].flatMap((left) => [
      page.mouse.move(left, y + height / 2),
      page.mouse.down(),
      page.mouse.up(),
    ]),
  )
  expect(await requestTable(page).isVisible()).toBe(true)
})
