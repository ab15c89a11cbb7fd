import type { Locator, Page } from 'playwright-core'
import { expect } from 'vitest'
import { SCRIPT_INJECTIONS } from '../fixtures/scriptInjections.ts'
import { answerByKey } from '../support/answerByKey.ts'
import { composeKorean } from '../support/composeKorean.ts'
import { test } from '../support/sheetTest.ts'
import { waitFor } from '../support/waitFor.ts'

const section = (title: string) => `<section data-text-block="section"><h2>${title}</h2></section>`
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
/** A block that holds text goes after a question, whose answer has the focus. */
async function removeBlock(bin: Locator) {
  await bin.press('Enter')
  await answerByKey(bin.page())
}
const hasFocus = (page: Page, selector: string) => page.locator(`${selector}:focus`).waitFor()

async function saved(page: Page) {
  await button(page, '저장').click()
  return page.locator('output').textContent()
}

async function addAndOpen(page: Page, title: string) {
  await button(page, '블록 추가').click()
  await page.locator('.guide-palette strong').getByText(title, { exact: true }).click()
  await button(page, '블록 추가').click()
  await page.locator('.guide-block-opener').last().click()
}

test.for([
  ['every kind of block', { page: 'guide' }],
  ['free text', { page: 'guide', text: '# Title' }],
  ['a text that is too deep to parse', { page: 'guide', text: `${'<div>'.repeat(600)}a` }],
] as const)('looking through %s is no edit', async ([, settings], { openSheet }) => {
  const page = await openSheet(settings)
  const opener = page.locator('.guide-block-opener').first()
  while (await opener.count()) await opener.press('Space')
  await page.locator('.ProseMirror').first().click()
  await button(page, '미리 보기').click()
  await hasFocus(page, '[role="dialog"] article')
  await page.keyboard.press('Escape')
  await hasFocus(page, '.guide-canvas-head > button')
  expect(await button(page, '저장').isDisabled()).toBe(true)

  await button(page, '블록 복제').first().click()
  await removeBlock(button(page, '블록 삭제').nth(1))
  expect(await button(page, '저장').isDisabled()).toBe(true)
})

test('composed Korean arrives whole, and a save leaves the card open', async ({ openSheet }) => {
  const page = await openSheet({ page: 'guide', text: section('old') })
  await page.locator('.guide-block-opener').press('Enter')
  const session = await page.context().newCDPSession(page)
  for (const steps of ['ㅎ하한', 'ㄱ그글']) {
    for (const text of steps) {
      await session.send('Input.imeSetComposition', { text, selectionStart: 1, selectionEnd: 1 })
    }
    await session.send('Input.insertText', { text: steps.slice(-1) })
  }
  expect(await saved(page)).toBe(section('한글'))
  expect(await page.locator('.guide-form input').first().inputValue()).toBe('한글')
})

test('an undo in the title leaves the text of a block, and comes to what was typed before it', async ({
  openSheet,
}) => {
  const page = await openSheet({ page: 'guide', text: '<p>text</p>' })
  const title = page.getByLabel('문서 제목')
  const before = await title.inputValue()
  await title.press('End')
  const input = await page.context().newCDPSession(page)
  // The press on the text ends the syllable.
  await input.send('Input.imeSetComposition', { text: '가', selectionStart: 1, selectionEnd: 1 })
  await page.locator('.guide-block-opener').click()
  await page.locator('.ProseMirror').press('End')
  await composeKorean(page)
  await title.press('End')
  await page.keyboard.type('2')
  for (let press = 0; press < 2; press += 1) await page.keyboard.press('Control+z')
  expect(await title.inputValue()).toBe(before)
  await page.keyboard.type('3')
  expect(await title.inputValue()).toBe(`${before}3`)
  expect(await page.locator('.ProseMirror').innerText()).toBe('text한글')
  await waitFor(async () => {
    await page.locator('.ProseMirror').press('Control+z')
    expect(await page.locator('.ProseMirror').innerText()).toBe('text')
  })
})

test('a block that is moved by keyboard through a long guide stays in sight', async ({
  openSheet,
}) => {
  const page = await openSheet({ page: 'guide', text: `${section('a')}<p>b</p>`.repeat(20) })
  await page.locator('.guide-block').nth(15).getByLabel('블록을 아래로 이동').focus()
  for (let press = 0; press < 12; press += 1) await page.keyboard.press('Enter')
  const { y = 0 } = (await page.locator('.guide-block:focus-within').boundingBox()) ?? {}
  expect(y).toBeLessThan(860)
})

test('blocks are moved, copied and deleted by keyboard', async ({ openSheet }) => {
  const page = await openSheet({ page: 'guide', text: ['a', 'b', 'c'].map(section).join('') })
  await page.locator('.guide-block-opener').first().focus()
  for (const key of ['Tab', 'Tab', 'Enter', 'Enter']) await page.keyboard.press(key)
  await hasFocus(page, '.guide-block:last-child [aria-label="블록을 위로 이동"]')
  for (const key of ['Tab', 'Enter']) await page.keyboard.press(key)
  expect(await saved(page)).toBe(['b', 'c', 'a', 'a'].map(section).join(''))

  for (let left = 4; left > 0; left -= 1) await removeBlock(button(page, '블록 삭제').first())
  await hasFocus(page, '.guide-add > button')
  await page.getByText('블록을 추가해 문서를 작성하세요.').waitFor()
  expect(await saved(page)).toBe('')
})

test('a summary keeps two to five cards', async ({ openSheet }) => {
  const page = await openSheet({ page: 'guide', text: '' })
  await addAndOpen(page, '요약 카드')
  for (let press = 0; press < 3; press += 1) await button(page, '항목').first().click()
  expect(await page.locator('.guide-entry').count()).toBe(5)
  for (let press = 0; press < 3; press += 1) await button(page, '삭제').first().click()
  expect(await button(page, '삭제').first().isDisabled()).toBe(true)
})

test('a card of a block goes at once only while nobody has described it', async ({ openSheet }) => {
  const page = await openSheet({ page: 'guide', text: '' })
  await addAndOpen(page, '단계형 프로세스')
  const cards = page.locator('.guide-entry')
  const opened = await cards.count()
  await cards.first().getByLabel('설명', { exact: true }).fill('what took an hour to write')
  await button(page, '삭제').first().click()
  await page.getByRole('alertdialog').getByRole('button', { name: '취소' }).click()
  expect(await cards.count()).toBe(opened)
  await button(page, '삭제').last().click()
  await waitFor(async () => expect(await cards.count()).toBe(opened - 1))
})

test('a link that cannot be stored says so at its field', async ({ openSheet }) => {
  const page = await openSheet({ page: 'guide', text: '' })
  await addAndOpen(page, '코드·URL')
  await page.getByLabel('참고 링크 이름').fill('Docs')
  await page.getByText('URL을 입력해야 링크가 저장됩니다.').waitFor()
  await page.getByLabel('참고 링크 URL').fill('see the docs')
  await page.getByText('URL 형식이 올바르지 않아 링크가 저장되지 않습니다.').waitFor()
  await page.getByLabel('참고 링크 URL').fill('a.example')
  expect(await saved(page)).toContain('href="https://a.example"')
})

test('a long name in a table leaves the text beside it its room, and a short one stays whole', async ({
  openSheet,
}) => {
  const text = 'How long it waits for an answer. '
  const table = (name: string, beside: string) =>
    `<table><tr><td><code>${name}</code></td><td>${beside}</td></tr></table>`
  const long = table('connection.timeout.'.repeat(6), text)
  const page = await openSheet({ page: 'guide', text: long + table('orderId', text.repeat(9)) })
  const cell = page.getByRole('cell', { name: text.trim(), exact: true })
  expect(await cell.evaluate((element) => element.clientWidth)).toBeGreaterThan(140)
  const name = page.getByText('orderId', { exact: true })
  expect(await name.evaluate((element) => element.getClientRects().length)).toBe(1)
})

test('a text that begins with a table opens in its first cell', async ({ openSheet }) => {
  const table = (cell: string) =>
    `<table><tbody><tr><td><p>${cell}</p></td><td><p>c</p></td></tr></tbody></table><p>d</p>`
  const page = await openSheet({ page: 'guide', text: table('a') })
  await page.locator('.guide-block-opener').press('Enter')
  await hasFocus(page, '.ProseMirror')
  await page.keyboard.type('b')
  expect(await saved(page)).toContain(table('ba'))
})

test('hostile markup in an HTML block or a table cell does nothing', async ({ openSheet }) => {
  const page = await openSheet({ page: 'guide', text: '' })
  const happenings: string[] = []
  page.on('dialog', (dialog) => {
    happenings.push('script')
    void dialog.dismiss()
  })
  page.on('popup', () => happenings.push('window'))
  page.on('request', (request) => {
    if (!request.url().includes('/assets/')) happenings.push(request.url())
  })
  await addAndOpen(page, '표')
  await page.locator('.ProseMirror td').first().click()
  await page.locator('.ProseMirror').evaluate((area, injections) => {
    for (const html of injections.flatMap((text) => [
      text,
      `<p data-pm-slice="1 1 []">a</p>${text}`,
    ])) {
      const clipboardData = new DataTransfer()
      clipboardData.setData('text/html', html)
      area.dispatchEvent(new ClipboardEvent('paste', { clipboardData, cancelable: true }))
    }
  }, SCRIPT_INJECTIONS)
  await addAndOpen(page, 'HTML')
  await page.getByLabel('HTML 소스').evaluate(async (field: HTMLTextAreaElement, injections) => {
    for (const html of injections) {
      field.select()
      document.execCommand('insertText', false, `<p>shown</p>${html}`)
      await new Promise(requestAnimationFrame)
    }
  }, SCRIPT_INJECTIONS)
  await page.locator('.guide-markup-result').getByText('shown').waitFor()
  expect(await saved(page)).not.toMatch(
    /<(?:script|iframe|img|svg)|<(?:[^">]|"[^"]*")* (?:on\w+=|href="javascript)/i,
  )
  expect(happenings).toEqual([])
})

test('an emptied title stays empty', async ({ openSheet }) => {
  const page = await openSheet({ page: 'guide', text: '' })
  await page.getByLabel('문서 제목').fill('')
  await button(page, '미리 보기').click()
  await page.getByRole('heading', { name: '제목 없는 일반 문서' }).waitFor()
  await page.getByText('아직 추가된 블록이 없습니다.').waitFor()
  expect(await page.getByLabel('문서 제목').inputValue()).toBe('')
})

test('in English and a narrow pane, no form shows Hangul or scrolls sideways', async ({
  openSheet,
}) => {
  const page = await openSheet({ page: 'guide', language: 'en' }, 540)
  await button(page, 'Add block').click()
  const opener = page.locator('.guide-block-opener').first()
  while (await opener.count()) await opener.press('Enter')
  await waitFor(async () => expect(await page.locator('.ProseMirror').count()).toBe(2))
  expect(await page.locator('.guide-canvas').innerHTML()).not.toMatch(/[가-힣]/)
  const pane = page.locator('.docs-content-area')
  expect(await pane.evaluate((box) => box.scrollWidth - box.clientWidth)).toBe(0)
})

test('a card travels through a long guide and keeps its form and the focus', async ({
  openSheet,
}) => {
  const titles = Array.from({ length: 21 }, (_, index) => `t${index}`)
  const page = await openSheet({ page: 'guide', text: titles.map(section).join('') })
  const savedTitles = async () => (await saved(page))?.match(/t\d+/g)
  const open = page.locator('.guide-block.is-open')
  await page.locator('.guide-block-opener').last().click()
  await open.getByLabel('블록을 위로 이동').press('Enter')
  await page.keyboard.press('Enter')
  await hasFocus(page, '.is-open [aria-label="블록을 위로 이동"]')
  expect(await savedTitles()).toEqual([...titles.slice(0, 18), 't20', 't18', 't19'])

  await open.getByLabel('블록을 아래로 이동').press('Enter')
  await page.keyboard.press('Enter')
  expect(await open.getByLabel('블록을 아래로 이동').isDisabled()).toBe(true)
  await removeBlock(open.getByLabel('블록 삭제'))
  await hasFocus(page, '.guide-block:has-text("t19") > button')
  expect(await button(page, '블록을 아래로 이동').last().isDisabled()).toBe(true)
  expect(await savedTitles()).toEqual(titles.slice(0, 20))
})

// The tools take one line, and two.
test.for([1200, 700])(
  'a long text %d pixels wide stays where it was pressed',
  async (width, { openSheet }) => {
    const lines = Array.from({ length: 60 }, (_, index) => `<p>line ${index}</p>`)
    const page = await openSheet({ page: 'guide', text: lines.join('') }, width)
    const line = page.getByText('line 40', { exact: true })
    await line.scrollIntoViewIfNeeded()
    const place = await line.boundingBox()
    await page.mouse.dblclick((place?.x ?? 0) + 1, (place?.y ?? 0) + 1)
    await hasFocus(page, '.ProseMirror')
    expect(await line.boundingBox()).toMatchObject({ y: place?.y })
  },
)

test.for([
  ['higher than the window', 30],
  ['that fits the window', 0],
] as const)('a press on a text %s puts the caret there', async ([, count], { openSheet }) => {
  const lines = '<p>a line of some words</p>'.repeat(count)
  const table = '<table><tr><td>first</td><td>cell</td></tr></table>'
  const list = '<ul><li>one</li><li>item</li></ul>'
  const text = `${lines}<h2>heading</h2>${table}${list}<p>up to here</p>${lines}`
  const page = await openSheet({ page: 'guide', text })
  for (const word of ['heading', 'cell', 'item', 'up to here']) {
    const pressed = page.locator('.guide-block-preview').getByText(word, { exact: true })
    await pressed.scrollIntoViewIfNeeded()
    const { x = 0, y = 0, height = 0 } = (await pressed.boundingBox()) ?? {}
    // Beside its last line, a text goes on at its end.
    const isBeside = word === 'up to here'
    await page.mouse.dblclick(isBeside ? x + 500 : x + 1, y + height / 2)
    await page.keyboard.type('한')
    const typed = isBeside ? `${word}한` : `한${word}`
    const line = page.locator('.ProseMirror').getByText(typed, { exact: true })
    // The element of a cell begins a little higher than its text.
    expect(Math.abs(((await line.boundingBox())?.y ?? 0) - y)).toBeLessThan(8)
    await page.keyboard.press('Backspace')
    await button(page, '완료').click()
  }
})

test('a letter typed after a press on a ruled line does not replace it', async ({ openSheet }) => {
  const page = await openSheet({ page: 'guide', text: '<p>a</p><hr><p>b</p><p>c</p>' })
  await page.locator('.guide-block-preview hr').click({ force: true })
  await hasFocus(page, '.ProseMirror')
  await page.keyboard.type('d')
  expect(await saved(page)).toContain('<p>a</p><hr /><p>db</p>')
})

test('two quick presses on the top of a card open it, and do nothing else', async ({
  openSheet,
}) => {
  const blocks = `<p>a text</p>${section('title')}`.repeat(3)
  const page = await openSheet({ page: 'guide', text: blocks })
  const { x = 0, y = 0 } = (await page.locator('.guide-block').nth(2).boundingBox()) ?? {}
  await page.mouse.click(x + 100, y + 14)
  await page.waitForTimeout(30)
  // A slow hand: the second press counts as one of its own.
  await page.mouse.click(x + 100, y + 14)
  await page.locator('.is-open .ProseMirror').waitFor()
})

test('a slow second press on "완료" leaves the text closed that has come under the pointer', async ({
  openSheet,
}) => {
  const page = await openSheet({ page: 'guide', text: `<p>a</p>${section('title')}<p>b</p>` })
  await page.locator('.guide-block-opener').last().click()
  await hasFocus(page, '.ProseMirror')
  await button(page, '완료').click()
  await page.waitForTimeout(350)
  await page.mouse.down({ clickCount: 2 })
  await page.mouse.up({ clickCount: 2 })
  expect(await page.locator('.is-open').count()).toBe(0)
})

test('the caret of a long text never lies under strip and toolbar', async ({ openSheet }) => {
  const page = await openSheet({ page: 'guide', text: '<p>line</p>'.repeat(60) }, 600)
  await page.locator('.guide-block-opener').press('Enter')
  await hasFocus(page, '.ProseMirror')
  const caretUnderToolbar = () =>
    (document.querySelector('.guide-toolbar')?.getBoundingClientRect().bottom ?? 0) -
    (getSelection()?.getRangeAt(0).getBoundingClientRect().top ?? 0)
  for (let line = 0; line < 30; line += 1) {
    await page.keyboard.press('ArrowUp')
    await waitFor(async () => expect(await page.evaluate(caretUnderToolbar)).toBeLessThan(0))
  }
})
