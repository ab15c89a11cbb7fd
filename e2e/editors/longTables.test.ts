import type { Locator, Page } from 'playwright-core'
import { expect } from 'vitest'
import { test } from '../support/sheetTest.ts'
import { waitFor } from '../support/waitFor.ts'

const ROWS = 600

/** By its attribute: a hidden region has no role. */
const request = (page: Page) => page.locator('section[aria-label="요청 본문"]')
const rows = (page: Page) => request(page).locator('[data-row-id]')
/** By its place among all rows; only some are drawn. */
const row = (page: Page, place: number) => request(page).locator(`[aria-rowindex="${place + 2}"]`)
const cell = (within: Locator, column: string) =>
  within.locator(`[data-keyboard-column="${column}"]`)
const focused = (page: Page) =>
  page.evaluate(() => {
    const { activeElement: element } = document
    const place = element?.closest('[aria-rowindex]')?.getAttribute('aria-rowindex')
    const name = element?.getAttribute('aria-label') ?? element?.textContent
    return place ? `${Number(place) - 2}: ${name}` : name
  })

/** Scrolls the pane, and so leaves the focus where it is. */
async function scrollTo(page: Page, place: number): Promise<void> {
  await request(page)
    .locator('tbody')
    .evaluate((body, fraction) => {
      const { top, height } = body.getBoundingClientRect()
      body.closest('.docs-content-area')?.scrollBy(0, top + height * fraction - 400)
    }, place / ROWS)
  await row(page, place).waitFor()
}

/** As a finger does that begins to scroll: the focus stays where it is. */
async function touch(page: Page, target: Locator): Promise<void> {
  const { x = 0, y = 0 } = (await target.boundingBox()) ?? {}
  const devTools = await page.context().newCDPSession(page)
  const touchPoints = [{ x: x + 300, y: y + 10 }]
  await devTools.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints })
  await devTools.send('Input.dispatchTouchEvent', { type: 'touchCancel', touchPoints: [] })
}

async function press(page: Page, key: string, times = 1): Promise<string | null | undefined> {
  for (let time = 0; time < times; time += 1) await page.keyboard.press(key)
  return focused(page)
}

test('a table is one stop for the Tab key, which then leads through its current row', async ({
  openSheet,
}) => {
  const page = await openSheet({ page: 'api', rows: ROWS })
  await request(page).getByRole('button', { name: '필드 추가', exact: true }).first().focus()
  expect(await press(page, 'Tab')).toBe('0: 필드 이름')
  expect(await press(page, 'ArrowDown', 2)).toBe('2: 필드 이름')

  const way = ['설명', '타입', '필수', '길이', '예시', '기본값', 'enum', '필드 추가', '삭제']
  for (const name of way) expect(await press(page, 'Tab')).toContain(name)
  expect(await press(page, 'Tab')).toBe('새 필드 추가')
  expect(await press(page, 'Shift+Tab')).toBe('2: 필드 이름')
  expect(await press(page, 'Shift+Tab')).toBe('필드 추가')
})

test('so are an XML tree and a table of mappings', async ({ openSheet }) => {
  const tables = [
    [{ page: 'xml', nodes: 100 }, '[data-xml-focus]', '본문 값 노드'],
    [{ page: 'interface' }, '[data-keyboard-column="source"]', '요청 송신 필드명'],
  ] as const
  for (const [settings, field, name] of tables) {
    const page = await openSheet(settings)
    const current = page.locator(field).nth(2)
    await current.click()
    const isInside = () => page.evaluate(() => document.activeElement?.closest('[data-row-id]'))
    let presses = 0
    for (; (await isInside()) !== null; presses += 1) await page.keyboard.press('Tab')
    expect(presses).toBeLessThan(12)
    await page.keyboard.press('Shift+Tab')
    expect(await focused(page)).toBe(name)
    expect(await current.evaluate((self) => self === document.activeElement)).toBe(true)
  }
})

test('a long XML tree is drawn where somebody looks or adds something, and on paper', async ({
  openSheet,
}) => {
  const page = await openSheet({ page: 'xml', nodes: ROWS })
  const xmlRows = page.locator('.spec-xml [data-row-id]')
  const items = page.locator('[value="item"]')
  expect(await xmlRows.count()).toBeLessThan(ROWS)

  await page.locator('[value="list"]').click()
  await page.getByRole('button', { name: '하위 태그 추가' }).click()
  await page.keyboard.type('last')
  expect(await page.locator('[value="last"]').boundingBox()).toMatchObject({
    y: expect.toSatisfy((y: number) => y > 0 && y < 860),
  })
  await waitFor(async () => expect(await items.last().boundingBox()).toMatchObject({ height: 32 }))
  expect(await xmlRows.count()).toBeLessThan(ROWS)

  await page.evaluate(() => dispatchEvent(new Event('beforeprint')))
  expect(await xmlRows.count()).toBe(2 * ROWS + 2)
})

test('rows out of sight are not drawn, but the one with the focus takes keys from anywhere', async ({
  openSheet,
}) => {
  const page = await openSheet({ page: 'api', rows: ROWS })
  await scrollTo(page, 2)
  await cell(row(page, 2), 'desc').click()
  await page.keyboard.type('first ')
  await touch(page, row(page, 5))
  await scrollTo(page, 300)
  expect(await rows(page).count()).toBeLessThan(60)
  expect(await request(page).getByRole('table').getAttribute('aria-rowcount')).toBe(
    String(ROWS + 1),
  )

  await page.keyboard.type('second')
  expect(await cell(row(page, 2), 'desc').inputValue()).toBe('first second')
  await scrollTo(page, 300)
  expect(await press(page, 'ArrowDown')).toMatch(/^3: /)
  await waitFor(async () => expect(await row(page, 300).count()).toBe(0))

  await scrollTo(page, ROWS - 1)
  await cell(row(page, ROWS - 1), 'name').press('Enter')
  await page.keyboard.type('last')
  expect(await cell(row(page, ROWS), 'name').inputValue()).toBe('last')
})

test('typing is taken back and shown in rows that have gone out of sight, too', async ({
  openSheet,
}) => {
  const page = await openSheet({ page: 'api', rows: ROWS })
  const field = (place: number) => cell(row(page, place), 'desc')
  for (const place of [2, 300]) {
    await scrollTo(page, place)
    await field(place).click()
    await page.keyboard.type('typed')
  }
  await scrollTo(page, 500)
  await page.keyboard.press('Control+z')
  expect(await field(300).inputValue()).toBe('')
  const { y = -1 } = (await field(300).boundingBox()) ?? {}
  expect(y).toBeGreaterThan(0)
  expect(y).toBeLessThan(page.viewportSize()?.height ?? 0)
  await scrollTo(page, 2)
  await field(2).press('Control+z')
  expect(await field(2).inputValue()).toBe('')
})

test('far down a long table, a new row gets the focus and comes into view', async ({
  openSheet,
}) => {
  const page = await openSheet({ page: 'api', rows: ROWS })
  await scrollTo(page, 501)
  await cell(row(page, 501), 'name').focus()
  await page.keyboard.type('\nfirst\nsecond')
  expect(await cell(row(page, 502), 'name').inputValue()).toBe('first')
  expect(await cell(row(page, 503), 'name').inputValue()).toBe('second')

  expect(await press(page, 'ArrowDown', 30)).toBe('533: 필드 이름')
  await page.keyboard.type('x')
  expect(await cell(row(page, 533), 'name').inputValue()).toBe('idx')
  const { y = -1 } = (await row(page, 533).boundingBox()) ?? {}
  expect(y).toBeGreaterThan(0)
  expect(y).toBeLessThan(page.viewportSize()?.height ?? 0)
})

test('who deletes a row out of sight does not stand on the button of another', async ({
  openSheet,
}) => {
  const page = await openSheet({ page: 'api', rows: ROWS })
  await scrollTo(page, 20)
  await cell(row(page, 20), 'name').click()
  await scrollTo(page, 102)
  await row(page, 102).locator('.spec-remove-row').press('Enter')
  expect(await focused(page)).toMatch(/^102: .*삭제$/)

  await scrollTo(page, 400)
  await page.keyboard.press('Enter')
  await waitFor(async () => expect(await focused(page)).not.toMatch(/삭제$/))
})

test('a hidden editor keeps no rows, and stands where it was when it is shown again', async ({
  openSheet,
}) => {
  const page = await openSheet({ page: 'api', rows: ROWS })
  await scrollTo(page, 300)
  await cell(row(page, 300), 'desc').fill('typed')
  const top = (await row(page, 300).boundingBox())?.y
  const setHidden = (isHidden: boolean) =>
    page.locator('main').evaluate((main: HTMLElement, value) => {
      main.hidden = value
      main.style.display = value ? 'none' : ''
    }, isHidden)

  await setHidden(true)
  await waitFor(async () => expect(await rows(page).count()).toBe(1))
  await setHidden(false)
  await row(page, 305).waitFor()
  expect(await cell(row(page, 300), 'desc').inputValue()).toBe('typed')
  expect((await row(page, 300).boundingBox())?.y).toBe(top)
})

test('a field is dragged onto one that came into view meanwhile', async ({ openSheet }) => {
  const page = await openSheet({ page: 'api', rows: ROWS })
  await row(page, 0).scrollIntoViewIfNeeded()
  await row(page, 0).getByRole('button', { name: '순서 이동' }).hover()
  await page.mouse.down()
  await page.mouse.move(600, 400, { steps: 3 })
  await scrollTo(page, 300)
  const { x = 0, y = 0 } = (await row(page, 300).boundingBox()) ?? {}
  await page.mouse.move(x + 200, y + 4, { steps: 3 })
  await page.mouse.up()
  await waitFor(async () => expect(await cell(row(page, 295), 'name').inputValue()).toBe('order0'))
})
