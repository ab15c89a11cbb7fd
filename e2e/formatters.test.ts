import { readFileSync } from 'node:fs'
import type { Locator, Page } from 'playwright-core'
import { expect } from 'vitest'
import { test as base } from './support/test.ts'
import { openToolsWindow } from './support/toolsWindow.ts'
import { waitFor } from './support/waitFor.ts'

const test = base.extend('visitor', ({ site, openPage }) =>
  openPage({
    baseURL: site.url,
    viewport: { width: 1440, height: 900 },
    permissions: ['clipboard-read', 'clipboard-write'],
  }),
)

const editorOf = (page: Page) => page.locator('.cm-content:visible')
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const tab = (page: Page, name: string) => page.getByRole('tab', { name: `${name} Formatter` })
const pressTools = (page: Page) => page.getByTitle('JSON / SQL 도구를 별도 창으로 열기').click()

function hasText(page: Page, text: string) {
  const lines = editorOf(page).locator('.cm-line')
  return waitFor(async () => expect((await lines.allTextContents()).join('\n')).toBe(text))
}

/** The message goes after a moment, so it is awaited from before the press. */
const expectPassing = (message: Locator, pressed: Locator) =>
  Promise.all([message.waitFor(), pressed.click()])

async function write(page: Page, text: string) {
  await editorOf(page).click()
  await page.keyboard.press('Control+a')
  await page.keyboard.insertText(text)
}

/** Twice, since the second request for a tab looks just like the first. */
async function expectTextSurvivesPresses(main: Page, tools: Page) {
  await tab(tools, 'SQL').click()
  await write(tools, 'select kept')
  for (let press = 0; press < 2; press += 1) {
    await pressTools(main)
    await tab(tools, 'JSON').and(tools.locator('[aria-selected="true"]')).waitFor()
    await tab(tools, 'SQL').click()
    await hasText(tools, 'select kept')
  }
}

const expectClosable = (tools: Page) =>
  Promise.all([
    tools.waitForEvent('close'),
    // The window may be gone before the press is reported.
    button(tools, '창 닫기')
      .click()
      .catch(() => {}),
  ])

test('the tools window keeps its text, follows the theme and closes', async ({
  desktop,
  user: _,
}) => {
  const tools = await openToolsWindow(desktop)
  const options = tools.getByText('포맷 옵션')
  const place = await options.boundingBox()
  await expectPassing(
    tools.getByText('자동 감지 · PostgreSQL 기준으로 정렬했습니다.'),
    button(tools, '정렬'),
  )
  expect(await options.boundingBox()).toEqual(place)
  await expectTextSurvivesPresses(desktop.page, tools)
  await button(desktop.page, '다크 모드로 전환').click()
  await tools.locator('html[data-theme="dark"]').waitFor()
  const asked = () => desktop.observations.filter(({ kind }) => kind === 'question')
  await button(tools, '창 닫기').click()
  await waitFor(() => expect(asked()).toHaveLength(1))
  await hasText(tools, 'select kept')
  await button(tools, '초기화').click()
  await expectClosable(tools)
  expect(asked()).toHaveLength(1)
})

test('the popup of a browser keeps its text and closes, too', async ({ visitor: page }) => {
  await page.goto('/demo')
  const opening = page.waitForEvent('popup')
  await pressTools(page)
  const tools = await opening
  await expectTextSurvivesPresses(page, tools)
  tools.on('dialog', (dialog) => dialog.accept())
  await expectClosable(tools)
})

test('the dialog stays in the window, and Escape never costs a text', async ({ visitor: page }) => {
  await page.addInitScript(() => {
    window.open = () => null
  })
  await page.goto('/demo')
  const dialog = page.getByRole('dialog', { name: '개발자 도구' })
  await pressTools(page)
  await page.getByText('정상 JSON').waitFor()

  const hangulKey = { key: 'ㄹ', code: 'KeyF', metaKey: true }
  for (const pressFind of [
    () => page.keyboard.press('Control+f'),
    () => dialog.dispatchEvent('keydown', hangulKey),
  ]) {
    await pressFind()
    await page.locator('.cm-search [main-field]:focus').waitFor()
    await page.keyboard.press('Escape')
    await page.locator('.cm-search').waitFor({ state: 'detached' })
  }
  await button(page, '로그아웃').press('Escape')
  await dialog.getByText('Developer Tools').hover()
  await page.mouse.down()
  await page.mouse.move(0, 0)
  await page.mouse.up()
  const corner = { x: expect.closeTo(12), y: expect.closeTo(12) }
  await waitFor(async () => expect(await dialog.boundingBox()).toMatchObject(corner))
  await editorOf(page).press('Escape')
  await dialog.waitFor({ state: 'detached' })

  await pressTools(page)
  await tab(page, 'SQL').click()
  await write(page, 'select 1')
  await page.keyboard.press('Escape')
  await tab(page, 'JSON').click()
  await tab(page, 'SQL').click()
  const downloading = page.waitForEvent('download')
  await button(page, '다운로드').click()
  const file = await downloading
  expect(file.suggestedFilename()).toMatch(/^quorvane-sql-\d{4}-\d\d-\d\d\.sql$/)
  expect(readFileSync(await file.path(), 'utf8')).toBe('SELECT\n  1')
})

test('the SQL page formats a paste, and every step can be undone', async ({ visitor: page }) => {
  await page.goto('/tools/sql-formatter')
  await write(page, 'select 1;')
  await page.evaluate(() => navigator.clipboard.writeText('select a::text'))
  await page.keyboard.press('Control+v')
  await hasText(page, 'select 1;SELECT\n    a::text')
  await page.keyboard.press('Control+z')
  await hasText(page, 'select 1;')

  await button(page, '정렬').click()
  await hasText(page, 'SELECT\n    1;')
  await page.keyboard.press('Control+z')
  await hasText(page, 'select 1;')

  await button(page, '초기화').click()
  await page.getByRole('alertdialog').getByRole('button').last().click()
  await page.getByText('입력 대기').waitFor()
  await page.locator('.cm-focused').waitFor()
  await page.keyboard.press('Control+z')
  await hasText(page, 'select 1;')

  await write(page, 'select (\n1')
  await page.getByText(/^Line 2, Col \d+$/).waitFor()
  expect(await button(page, '복사').isDisabled()).toBe(true)
})

test('in English nothing of the pages is cut off, at the width where their links appear', async ({
  visitor: page,
}) => {
  await page.addInitScript(() => localStorage.setItem('quorvane-app-language-v1', 'en'))
  await page.setViewportSize({ width: 768, height: 900 })
  for (const path of ['/tools/json-formatter', '/tools/sql-formatter']) {
    await page.goto(path)
    await page.getByRole('link', { name: 'Manage OpenAPI' }).waitFor()
    expect(await page.evaluate(() => document.documentElement.scrollWidth)).toBe(768)
  }
})

test('the JSON page copies JSON-like input, in English', async ({ visitor: page }) => {
  await page.addInitScript(() => localStorage.setItem('quorvane-app-language-v1', 'en'))
  await page.goto('/tools/json-formatter')
  await page.getByLabel('JSON editor').click()
  await page.keyboard.insertText('{info: {}, paths: {},}')
  await page.getByText('API specification candidate').waitFor()
  await expectPassing(page.getByText('Formatted JSON copied to clipboard.'), button(page, 'Copy'))
  const copied = await page.evaluate(() => navigator.clipboard.readText())
  expect(copied).toBe('{\n  "info": {},\n  "paths": {}\n}')
  expect(await page.locator('#root').innerHTML()).not.toMatch(/[가-힣]/)
})

test('an error stays marked in its place when Korean was typed before it', async ({
  visitor: page,
}) => {
  await page.goto('/tools/json-formatter')
  await write(page, '": }')
  await page.keyboard.press('Home')
  await page.keyboard.insertText('{"a')
  await page.getByText('Line 1, Col 7').waitFor()
  const input = await page.context().newCDPSession(page)
  const compose = (text: string) =>
    input.send('Input.imeSetComposition', { text, selectionStart: 0, selectionEnd: 0 })
  await compose('한')
  await page.getByText('Line 1, Col 8').waitFor()
  await compose('')
  await page.keyboard.insertText('한')
  const textBefore = await page.locator('.cm-lintPoint').evaluate((mark) => {
    const range = document.createRange()
    range.setStart(mark.closest('.cm-line') ?? mark, 0)
    range.setEndBefore(mark)
    return range.toString()
  })
  expect(textBefore).toBe('{"a한": ')
})
