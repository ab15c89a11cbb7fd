import { execFile } from 'node:child_process'
import { once } from 'node:events'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { text } from 'node:stream/consumers'
import { promisify } from 'node:util'
import type { Locator, Page } from 'playwright-core'
import { expect, onTestFinished } from 'vitest'
import { launchBrowser } from '../support/browser.ts'
import { test } from '../support/sheetTest.ts'
import { waitFor } from '../support/waitFor.ts'

const PANE = '.docs-content-area'
const RAIL = '.docs-reference-rail-inner'

const edgesOf = (element: Locator) =>
  element.evaluate((shown) => {
    const { top, bottom } = shown.getBoundingClientRect()
    return { top: Math.round(top), bottom: Math.round(bottom) }
  })

test('the copied cURL command sends exactly what the document says', async ({ openSheet }) => {
  const value = `it's "김하늘" 😀\n$(echo run) \`id\` \\ & {a,b} [1-2] !$HOME`
  const page = await openSheet({ page: 'reading', value })
  // The button says so for a moment only.
  await Promise.all([
    page.getByRole('button', { name: '복사됨' }).waitFor(),
    page.locator('.docs-rail-request').getByRole('button', { name: '복사' }).click(),
  ])
  const command = await page.evaluate(() => navigator.clipboard.readText())

  const origin = await startEcho()
  const local = command.replace('https://api.partner.example', origin)
  const { stdout } = await promisify(execFile)('sh', ['-c', local], {
    env: { PATH: process.env.PATH },
  })
  const { method, url, headers, body } = JSON.parse(stdout)
  const { pathname, searchParams } = new URL(url, origin)
  expect(method).toBe('POST')
  expect(pathname.split('/').map(decodeURIComponent)).toEqual(['', 'v1', 'orders', value, value])
  expect([...searchParams]).toEqual([['dry_run', value]])
  expect(headers.authorization).toBe('Bearer {accessToken}')
  expect(Buffer.from(headers['x-channel'], 'latin1').toString()).toBe(value.replace('\n', ' '))
  expect(JSON.parse(body)).toEqual({ note: value })
})

test('of three open pages, a link scrolls the one that is shown', async ({ openSheet }) => {
  const page = await openSheet({ page: 'reading', panes: 3 })
  const address = page.url()
  for (const shown of [0, 1, 2]) {
    const pane = page.locator(PANE).nth(shown)
    const strip = await edgesOf(pane.locator('.docs-section-strip'))
    const links = await pane.getByRole('link').all()
    expect(links).toHaveLength(6)
    for (const [index, link] of [...links.entries()].reverse()) {
      await link.click()
      const section = pane.locator('.docs-sections > *').nth(index)
      await section.and(page.locator(':focus')).waitFor()
      const { top, bottom } = await edgesOf(section)
      // The last sections can't reach the top: the page ends below them.
      if (index < 2) expect(top - strip.bottom).toBe(16)
      else expect([top > strip.bottom, bottom <= 860]).toEqual([true, true])
    }
    await page.getByRole('button', { name: '수정 시작' }).click()
  }
  expect(page.url()).toBe(address)
})

test('a link leads to the section below a long table, whose rows grow as they come into sight', async ({
  openSheet,
}) => {
  const page = await openSheet({ page: 'reading', document: 'wide' })
  await page.getByRole('link', { name: '응답 본문' }).click()
  await page.evaluate(async () => {
    for (let frame = 0; frame < 20; frame += 1) await new Promise(requestAnimationFrame)
  })
  const { top, bottom } = await edgesOf(page.locator('.docs-sections > :focus'))
  const strip = await edgesOf(page.locator('.docs-section-strip'))
  expect([top > strip.bottom, bottom <= 860]).toEqual([true, true])
})

test('of thousands of rows only those nearby are drawn, and a search finds the others', async ({
  openSheet,
}) => {
  const page = await openSheet({ page: 'reading', document: 'long', rows: 3000 })
  const table = page.locator('.docs-reading-table').filter({ hasText: 'order599' })
  expect(await table.locator('tr').count()).toBeLessThan(500)
  const rowsAhead = table.locator('tbody').last()
  expect(await rowsAhead.evaluate(isFound, 'order599')).toBe(true)
  await rowsAhead.scrollIntoViewIfNeeded()
  await rowsAhead.locator('tr').nth(49).waitFor()
  expect(await table.locator('tr').count()).toBeLessThan(800)
})

test('the rail fills the pane, and folds in a narrow one until the user chooses', async ({
  openSheet,
}) => {
  // 10 of them are for the scrollbar.
  const page = await openSheet({ page: 'reading', document: 'long' }, 751)
  const rail = page.locator(RAIL)
  const reaches = (state: string) => page.locator(`${RAIL}${state}`).waitFor()
  await page.locator(PANE).evaluate((pane) => pane.scrollTo(0, 5000))
  const { bottom: stripEnd } = await edgesOf(page.locator('.docs-section-strip'))
  await waitFor(async () => {
    const { top, bottom } = await edgesOf(rail)
    expect(top).toBe(stripEnd + 24)
    expect(860 - bottom).toBeOneOf([24, 25])
  })
  await reaches('[data-short="false"]')
  await page.setViewportSize({ width: 751, height: 640 })
  await reaches('[data-short="true"]')

  await page.setViewportSize({ width: 750, height: 640 })
  await reaches('[data-compact="true"][data-expanded="false"]:not([style])')
  await page.getByRole('button', { name: '요청 · 응답 예제' }).click()
  await page.setViewportSize({ width: 1200, height: 640 })
  await reaches('[data-compact="false"]')
  await page.setViewportSize({ width: 600, height: 640 })
  await reaches('[data-compact="true"][data-expanded="true"]')
})

test('a page is as wide with a scrollbar as without, or it might fold, fit and unfold for ever', async ({
  openSheet,
}) => {
  const address = (await openSheet({ page: 'reading' })).url()
  const browser = await launchBrowser({ ignoreDefaultArgs: ['--hide-scrollbars'] })
  onTestFinished(() => browser.close())
  const page = await browser.newPage()
  await page.goto(address)
  const lookAt = async (height: number) => {
    await page.setViewportSize({ width: 1200, height })
    return await page.locator(PANE).evaluate((pane: HTMLElement) => ({
      isScrolled: pane.scrollHeight > pane.clientHeight,
      room: pane.offsetWidth - pane.clientWidth,
    }))
  }
  const { room, isScrolled } = await lookAt(600)
  expect([isScrolled, room > 0]).toEqual([true, true])
  expect(await lookAt(5000)).toEqual({ isScrolled: false, room })
})

test('the focus never ends under the strip, and using the strip scrolls nothing', async ({
  openSheet,
}) => {
  const page = await openSheet({ page: 'reading', draft: 'rejected' })
  await page.setViewportSize({ width: 1200, height: 640 })
  const pane = page.locator(PANE)
  const strip = await edgesOf(page.locator('.docs-section-strip'))
  const toggle = page.getByRole('button', { name: '요청 헤더' })
  const { top } = await edgesOf(toggle)
  await pane.evaluate((element, hidden) => element.scrollTo(0, hidden), top - 40)
  await toggle.focus()
  expect((await edgesOf(toggle)).top).toBeGreaterThan(strip.bottom)

  const scrolled = await pane.evaluate((element) => element.scrollTop)
  await page.getByRole('button', { name: '버전 보기' }).focus()
  await page.keyboard.press('Tab')
  expect(await pane.evaluate((element) => element.scrollTop)).toBe(scrolled)
})

test('a title longer than its line is read whole, above one line of badges and actions', async ({
  openSheet,
}) => {
  const page = await openSheet({ page: 'reading', document: 'long' }, 900)
  const title = page.getByRole('heading', { level: 1 })
  const { cut, lines } = await title.evaluate((element) => ({
    cut: element.scrollHeight - element.clientHeight,
    lines: element.clientHeight / Number.parseFloat(getComputedStyle(element).lineHeight),
  }))
  expect([cut, lines > 1]).toEqual([0, true])
  const middleOf = async (name: string) => {
    const { top, bottom } = await edgesOf(page.locator(name))
    return (top + bottom) / 2
  }
  expect(await middleOf('.docs-strip-badges')).toBeCloseTo(await middleOf('.docs-strip-actions'), 0)
})

// What the frame and the navigation pane leave of a window of 960 px, and a pane with the rail beside it.
test.for([540, 780])(
  'in English, a pane of %i px holds no Hangul and fits',
  async (width, { openSheet }) => {
    for (const document of ['api', 'xml', 'guide', 'empty', 'long']) {
      const settings = { page: 'reading', document, language: 'en', draft: 'rejected' }
      const page = await openSheet(settings, width)
      await page
        .locator(`${RAIL}[data-expanded="false"] > button, .app-card-toggle[aria-expanded="false"]`)
        .evaluateAll((toggles: HTMLElement[]) => {
          for (const toggle of toggles) toggle.click()
        })
      expect(await faultsOf(page), document).toEqual([])
    }
  },
)

// A phone, the narrowest pane, tables beside the rail, and room for all of their columns.
test.for([320, 480, 1064, 1600])(
  'in a pane of %i px no table is cut, its columns stand in line, and fields stand inside their parents',
  async (width, { openSheet }) => {
    for (const [document, columnsFrom] of [
      ['api', 1064],
      ['wide', 1600],
      ['wideXml', 1064],
    ] as const) {
      const page = await openSheet({ page: 'reading', document, language: 'en' }, width)
      await page
        .locator('.app-card-toggle[aria-expanded="false"]')
        .evaluateAll((toggles: HTMLElement[]) => {
          for (const toggle of toggles) toggle.click()
        })
      expect(await page.locator('table').evaluateAll(tableFaults), document).toEqual([])
      const state = width >= columnsFrom ? 'visible' : 'hidden'
      await page.locator('th').last().waitFor({ state })
    }
  },
)

test('in English, the published tree and its pages hold no Hangul and fit', async ({
  openSheet,
}) => {
  const page = await openSheet({ page: 'published', language: 'en' }, 760)
  for (const name of ['Payments', 'Orders', 'Legacy', 'Getting started']) {
    await page.locator('.app-tree').getByRole('button', { name }).click()
    await page.getByRole('heading', { level: 1, name }).waitFor()
    await page.locator('.app-skeleton').waitFor({ state: 'detached' })
    expect(await faultsOf(page), name).toEqual([])
  }
})

/** Korean in texts and attributes, and whatever is too wide for its scroll box, but for tables and code. */
function faultsOf(page: Page): Promise<string[]> {
  return page.evaluate(() => [
    ...(document.body.innerHTML.match(/\p{Script=Hangul}+/gu) ?? []),
    ...[...document.querySelectorAll('*')]
      .filter((box) => getComputedStyle(box).overflowY === 'auto')
      .filter((box) => box.scrollWidth > box.clientWidth)
      .filter((box) => !box.matches('pre, table, :has(> pre, > table)'))
      .map((box) => box.className),
  ])
}

/** By the search of the browser. Runs in the page. */
function isFound(box: Element, text: string): boolean {
  const { find } = window as unknown as { find: (text: string) => boolean }
  return find.call(window, text) && box.contains(getSelection()?.anchorNode ?? null)
}

/** Runs in the page. */
function tableFaults(tables: Element[]): string[] {
  const left = (cell: Element) => Math.round(cell.getBoundingClientRect().left)
  const right = (box: Element) => box.getBoundingClientRect().right
  const depthOf = (row: HTMLElement | undefined) =>
    Number(row?.style.getPropertyValue('--field-depth') || 0)
  const nameOf = (row: HTMLElement) => row.querySelector('td code') ?? row
  const isBesideParent = (row: HTMLElement, index: number, rows: readonly HTMLElement[]) => {
    const above = rows[index - 1]
    return above && depthOf(row) > depthOf(above) && left(nameOf(row)) <= left(nameOf(above))
  }
  const isWiderThanItself = (box: Element) => box.scrollWidth > box.clientWidth + 1
  return tables.flatMap((table) => {
    const name = table.parentElement?.ariaLabel ?? table.ariaLabel
    const pane = table.closest('.docs-sections')
    const heads = [...table.querySelectorAll('th')]
    const cells = [...table.querySelectorAll('td')]
    const hasColumns = heads.some((head) => head.checkVisibility())
    return [
      table.parentElement && isWiderThanItself(table.parentElement) && `${name} scrolls`,
      pane && right(table) > right(pane) && `${name} is cut`,
      cells.some(isWiderThanItself) && `${name} has texts over each other`,
      [...table.querySelectorAll('tr')].some(isBesideParent) && `${name} hides its structure`,
      hasColumns &&
        cells.some((cell) => left(cell) !== left(heads[cell.cellIndex] ?? cell)) &&
        `${name} is out of line`,
    ].filter((fault) => typeof fault === 'string')
  })
}

/** A server that answers with the request it got. */
async function startEcho(): Promise<string> {
  const server = createServer(async (request, response) => {
    const { method, url, headers } = request
    response.end(JSON.stringify({ method, url, headers, body: await text(request) }))
  }).listen(0, '127.0.0.1')
  onTestFinished(() => void server.close())
  await once(server, 'listening')
  return `http://127.0.0.1:${(server.address() as AddressInfo).port}`
}
