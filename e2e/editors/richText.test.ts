import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { SCRIPT_INJECTIONS } from '../fixtures/scriptInjections.ts'
import { test } from '../support/sheetTest.ts'
import { waitFor } from '../support/waitFor.ts'

const AREA = '.guide-rich-editor__content'

const link = (href: string, text: string) =>
  `<a href="${href}" target="_blank" rel="noreferrer">${text}</a>`

/** The page of the sheet, with the caret at the end of the text. */
async function edit(opening: Promise<Page>) {
  const page = await opening
  const area = page.locator(AREA)
  const html = page.getByRole('textbox', { name: 'HTML' })
  const focusEnd = async () => {
    await area.focus()
    await select(page, 'end')
  }
  await focusEnd()
  return {
    page,
    area,
    html,
    focusEnd,
    tool: (name: string) => page.getByRole('button', { name, exact: true }),
    reports: (expected: string) =>
      waitFor(async () => expect(await html.inputValue()).toBe(expected)),
    hasFocus: () => page.locator(`${AREA}:focus`).waitFor(),
  }
}

/** Keys that move the caret reach the editor a moment later; this doesn't wait for that. */
function select(page: Page, what: 'end' | { from: number; to: number }): Promise<void> {
  return page.locator(AREA).evaluate((area, range) => {
    const { editor } = area as import('@tiptap/core').TiptapEditorHTMLElement
    editor?.commands.setTextSelection(range === 'end' ? Number.MAX_SAFE_INTEGER : range)
  }, what)
}

function selectCells(page: Page, cells: { anchorCell: number; headCell: number }): Promise<void> {
  return page.locator(AREA).evaluate((area, range) => {
    const { editor } = area as import('@tiptap/core').TiptapEditorHTMLElement
    editor?.commands.setCellSelection(range)
  }, cells)
}

function paste(page: Page, type: string, content: string): Promise<void> {
  return page.locator(AREA).evaluate(
    (area, data) => {
      const clipboardData = new DataTransfer()
      clipboardData.setData(data.type, data.content)
      area.dispatchEvent(new ClipboardEvent('paste', { clipboardData, cancelable: true }))
    },
    { type, content },
  )
}

const MARKS = [
  'strong',
  'em',
  'u',
  'code',
  'a href="https://a.example/"',
  'span data-size="small"',
  'span data-size="large"',
]
const BLOCKS = ['p', 'h1', 'h2', 'h3', 'blockquote', 'pre', 'ul', 'ol'].flatMap((name) =>
  ['', ' data-align="center"'].map(
    (alignment) => `${name}${alignment}${/l$/.test(name) ? '><li' : ''}`,
  ),
)
const ELEMENTS = [...MARKS, ...BLOCKS, 'table><tr><td', 'table><tr><th']

function inside(element: string, content: string): string {
  const ends = element.split('><').map((tag) => `</${tag.split(' ')[0]}>`)
  return `<${element}>${content}${ends.toReversed().join('')}`
}

/** Runs in the page: each letter that a reader sees, with all that holds for it. */
function describeReading(): string[] {
  const view = document.querySelector('.guide-sheet > .guide-markup-content') as Element
  const walker = document.createTreeWalker(view, NodeFilter.SHOW_TEXT)
  const letters: string[] = []
  while (walker.nextNode()) {
    const holder = walker.currentNode.parentElement as Element
    const around: string[] = []
    for (let at = holder; at !== view; at = at.parentElement as Element) {
      if (!at.matches('p, span')) around.push(at.localName + (at.getAttribute('href') ?? ''))
    }
    const marks = new Set(around.filter((name) => /^(?:strong|em|u|code|ahttp.*)$/.test(name)))
    const blocks = around.filter((name) => !marks.has(name))
    const size = holder.closest('[data-size]')?.getAttribute('data-size')
    const facts = [[...marks].sort(), blocks, size, getComputedStyle(holder).textAlign].join(' ')
    for (const letter of walker.currentNode.textContent ?? '') letters.push(`${letter}: ${facts}`)
  }
  return letters
}

test('a key press loses nothing of any pair of nested elements', async ({ openSheet }) => {
  const { page, html, tool, focusEnd } = await edit(openSheet({ page: 'richText', text: '' }))
  for (const outer of ELEMENTS) {
    const pairs = ELEMENTS.flatMap((inner) => [
      inside(outer, inside(inner, 'a')),
      inside(outer, `b${inside(inner, 'c')}d`),
    ])
    await html.fill(`${pairs.join('<hr>')}<hr><p>end</p>`)
    await tool('Open anew').click()
    const before = await page.evaluate(describeReading)
    await focusEnd()
    await page.keyboard.type('!')
    await page.locator('.guide-sheet > .guide-markup-content').getByText('end!').waitFor()
    expect((await page.evaluate(describeReading)).slice(0, -1), outer).toEqual(before)
  }
})

test('looking around is no edit, and an edit that is taken back leaves none', async ({
  openSheet,
}) => {
  const text = '<p><em><strong>a</strong></em></p><table><tr><td>b<td>c<tr><td>d</table><p>e</p>'
  const { page, area, html, tool, reports, focusEnd } = await edit(
    openSheet({ page: 'richText', text }),
  )
  await area.getByText('a').click()
  await area.getByText('c').click()
  await tool('링크 삽입').click()
  await tool('취소').click()
  await page.getByRole('dialog').waitFor({ state: 'detached' })
  expect(await html.inputValue()).toBe(text)
  await focusEnd()
  await page.keyboard.type('x')
  await waitFor(async () => expect(await html.inputValue()).toContain('ex'))
  await tool('실행 취소').click()
  await reports(text)
})

test('keeps caret and undo through its own reports and a change of language, not through another key', async ({
  openSheet,
}) => {
  const { page, area, tool, reports } = await edit(
    openSheet({ page: 'richText', text: '<p>ad</p>' }),
  )
  await select(page, { from: 2, to: 2 })
  await page.keyboard.type('b')
  await tool('영어로 전환').dispatchEvent('click')
  await tool('Bold').waitFor()
  await page.keyboard.type('c')
  await reports('<p>abcd</p>')
  expect(await area.getAttribute('aria-label')).toBe('Write guide')
  expect(await tool('Undo').isEnabled()).toBe(true)
  await tool('Open anew').click()
  expect([await area.textContent(), await tool('Undo').isEnabled()]).toEqual(['abcd', false])
})

test('composed Korean arrives whole', async ({ openSheet }) => {
  const { page, reports } = await edit(openSheet({ page: 'richText', text: '' }))
  const session = await page.context().newCDPSession(page)
  for (const steps of ['ㅎ하한', 'ㄱ그글']) {
    for (const text of steps) {
      await session.send('Input.imeSetComposition', { text, selectionStart: 1, selectionEnd: 1 })
    }
    await session.send('Input.insertText', { text: steps.slice(-1) })
  }
  await reports('<p>한글</p>')
  await page.keyboard.type('\na')
  await reports('<p>한글</p><p>a</p>')
})

test('a pause ends an undo step, also in a syllable that is taken out and put in again', async ({
  openSheet,
}) => {
  const { page, tool, reports } = await edit(openSheet({ page: 'richText', text: '' }))
  const session = await page.context().newCDPSession(page)
  const compose = (text: string) => {
    const end = text.length
    return session.send('Input.imeSetComposition', { text, selectionStart: end, selectionEnd: end })
  }
  await compose('가')
  await reports('<p>가</p>')
  await page.waitForTimeout(600)
  await compose('')
  await session.send('Input.insertText', { text: '가' })
  await page.keyboard.type(' b')
  await reports('<p>가 b</p>')
  await tool('실행 취소').click()
  await reports('<p>가</p>')

  // Whoever undoes right after such a pause takes something back, too.
  await compose('나')
  await reports('<p>가나</p>')
  await page.waitForTimeout(600)
  await compose('')
  await session.send('Input.insertText', { text: '나' })
  await tool('실행 취소').click()
  await reports('<p>가</p>')
})

test('each tool formats the selection, and a second press takes that back', async ({
  openSheet,
}) => {
  const { page, tool, reports, hasFocus } = await edit(
    openSheet({ page: 'richText', text: '<p>a</p>' }),
  )
  await select(page, { from: 1, to: 2 })
  for (const [name, formatted, undoing = name] of [
    ['굵게', '<p><strong>a</strong></p>'],
    ['기울임', '<p><em>a</em></p>'],
    ['밑줄', '<p><u>a</u></p>'],
    ['인라인 코드', '<p><code>a</code></p>'],
    ['제목 2', '<h2>a</h2>', '본문 스타일'],
    ['불릿 목록', '<ul><li>a</li></ul>'],
    ['순번 목록', '<ol><li>a</li></ol>'],
    ['인용문', '<blockquote><p>a</p></blockquote>'],
    ['코드 블록', '<pre><code>a</code></pre>'],
    ['가운데 정렬', '<p data-align="center">a</p>', '왼쪽 정렬'],
  ] as const) {
    await tool(name).click()
    await reports(formatted)
    expect(await tool(name).getAttribute('aria-pressed')).toBe('true')
    await tool(undoing).click()
    await reports('<p>a</p>')
  }
  await page.getByLabel('글씨 크기').selectOption('large')
  await reports('<p><span data-size="large">a</span></p>')
  await page.getByLabel('글씨 크기').selectOption('normal')
  await reports('<p>a</p>')
  await hasFocus()

  await page.getByLabel('Read-only').check()
  await page.locator(`${AREA}[contenteditable="false"]`).waitFor()
  expect(await page.getByRole('toolbar').locator(':is(button, select):enabled').count()).toBe(0)
})

test('table tools show inside a table, where no other can be inserted', async ({ openSheet }) => {
  const { area, tool, reports } = await edit(openSheet({ page: 'richText', text: '' }))
  expect(await tool('아래에 행 추가').count()).toBe(0)
  await tool('3행 3열 표 삽입').click()
  expect(await tool('표 안에서는 새 표를 삽입할 수 없습니다.').isDisabled()).toBe(true)
  await tool('아래에 행 추가').click()
  await tool('현재 열 삭제').click()
  expect([await area.locator('th').count(), await area.locator('td').count()]).toEqual([2, 6])
  await tool('현재 표 삭제').click()
  await reports('')
})

test('a link is inserted, changed and removed in its dialog', async ({ openSheet }) => {
  const { page, tool, reports, hasFocus } = await edit(openSheet({ page: 'richText', text: '' }))
  const openDialog = async () => {
    await tool('링크 삽입').click()
    await page.getByLabel('URL').and(page.locator(':focus')).waitFor()
  }
  await openDialog()
  await page.keyboard.type('tel:\n')
  expect(await page.getByRole('alert').textContent()).toBe('URL 형식이 올바르지 않습니다.')
  await page.getByLabel('URL').fill('a.example')
  await page.keyboard.press('Enter')
  expect(await page.getByRole('alert').textContent()).toBe('링크 텍스트를 입력해 주세요.')
  await page.keyboard.type('<docs>\n')
  await hasFocus()
  await page.keyboard.type('!')
  await reports(`<p>${link('https://a.example', '&lt;docs&gt;')}!</p>`)

  await select(page, { from: 3, to: 3 })
  await openDialog()
  await page.keyboard.type('kim@a.example\n')
  await reports(`<p>${link('mailto:kim@a.example', '&lt;docs&gt;')}!</p>`)

  await hasFocus()
  await select(page, { from: 3, to: 3 })
  await openDialog()
  await tool('링크 해제').click()
  await reports('<p>&lt;docs&gt;!</p>')
})

test('an undo in its dialog reaches nothing behind that', async ({ openSheet }) => {
  const { page, tool, hasFocus, reports } = await edit(openSheet({ page: 'richText', text: '' }))
  await page.keyboard.type('text')
  await tool('링크 삽입').click()
  const url = page.getByLabel('URL').and(page.locator(':focus'))
  await url.waitFor()
  await page.keyboard.type('a')
  for (let press = 0; press < 5; press += 1) await page.keyboard.press('Control+z')
  expect(await url.inputValue()).toBe('')
  await reports('<p>text</p>')

  await page.keyboard.press('Escape')
  await hasFocus()
  await page.keyboard.press('Control+z')
  await reports('')
})

test('only what is written as an address becomes a link by itself', async ({ openSheet }) => {
  const { page, reports } = await edit(openSheet({ page: 'richText', text: '' }))
  await page.keyboard.type('README.md ~~a~~ www.a.example.com kim@a.com b')
  await reports(
    `<p>README.md ~~a~~ ${link('https://www.a.example.com', 'www.a.example.com')} ${link('mailto:kim@a.com', 'kim@a.com')} b</p>`,
  )
})

test.for([
  ['2026. 4. 1. a', '<p>2026. 4. 1. a</p>'],
  ['4. 1.(a) b\n4. 2. c\n1. 3d', '<p>4. 1.(a) b</p><p>4. 2. c</p><p>1. 3d</p>'],
  ['## 1. a\nb', '<h2>1. a</h2><p>b</p>'],
  ['- a\n  - b\n- 1. c', '<ul><li>a</li><li>b</li><li>1. c</li></ul>'],
  ['1. a\n2. 3b\n\n3. 1. c', '<ol><li>a</li><li>3b</li></ol><p>3. 1. c</p>'],
  ['> a\n> - b\n> - c', '<blockquote><p>a</p><ul><li>b</li><li>c</li></ul></blockquote>'],
  ['_id and _rev, * and (*), **a**', '<p>_id and _rev, * and (*), **a**</p>'],
  [
    '1. a\n\nb\n2. c\nd\n\n- `e` f',
    '<ol><li>a</li></ol><p>b</p><ol start="2"><li>c</li><li>d</li></ol><ul><li><code>e</code> f</li></ul>',
  ],
] as const)('typed "%s" keeps its signs and numbers', async ([typed, html], { openSheet }) => {
  const { page, reports } = await edit(openSheet({ page: 'richText', text: '' }))
  await page.keyboard.type(typed)
  await reports(html)
})

test('a list stays that was made with its button, and one key brings a typed sign back', async ({
  openSheet,
}) => {
  const { page, tool, reports } = await edit(openSheet({ page: 'richText', text: '' }))
  await tool('순번 목록').click()
  await page.keyboard.type('1. 3a\n2. ')
  await reports('<ol><li>3a</li></ol>')
  await page.keyboard.press('Backspace')
  await page.keyboard.type('b')
  await reports('<ol><li>3a</li><li>2. b</li></ol>')
})

test('undo knows of no list that a date has taken back', async ({ openSheet }) => {
  const { page, tool, reports } = await edit(openSheet({ page: 'richText', text: '' }))
  await page.keyboard.type('3. 1')
  await reports('<p>3. 1</p>')
  await tool('실행 취소').click()
  await reports('<p>3. </p>')
  await tool('다시 실행').click()
  await reports('<p>3. 1</p>')
})

// The letters a, b and c begin at 3, 8 and 13.
test.for([
  ['into a new item', { from: 3, to: 9 }, 9, '\n', 'a b a b! c'],
  ['with their line break', { from: 4, to: 9 }, 14, '', 'a b c b!'],
  ['at the start of an item', { from: 3, to: 9 }, 13, '', 'a b a b!c'],
] as const)(
  'items pasted %s stay in one list',
  async ([, copied, at, typed, items], { openSheet }) => {
    const text = '<ol><li>a</li><li>b</li><li>c</li></ol>'
    const { page, reports } = await edit(openSheet({ page: 'richText', text }))
    await select(page, copied)
    await page.keyboard.press('ControlOrMeta+C')
    await select(page, { from: at, to: at })
    await page.keyboard.type(typed)
    await page.keyboard.press('ControlOrMeta+V')
    await page.keyboard.type('!')
    await reports(`<ol><li>${items.replaceAll(' ', '</li><li>')}</li></ol>`)
  },
)

const MERGED = '<table data-pm-slice="0 0 []"><tr><td colspan=2>a<td>b</table>'

test.for([
  [
    'yes',
    'text/html',
    MERGED,
    '<table><tbody><tr><td><p>a</p></td><td><p></p></td><td><p>b</p></td></tr></tbody></table>',
  ],
  ['no', 'text/html', MERGED, '<p>a | | b</p>'],
  ['no', 'text/html', '<meta charset="utf-8"><b>a</b><img src=x>', '<p><strong>a</strong></p>'],
  ['no', 'text/plain', 'a\u00a0<b>\r\nc', '<p>a &lt;b&gt;</p><p>c</p>'],
  ['no', 'text/plain', 'A. _a_\nB. *b*', '<p>A. _a_</p><p>B. *b*</p>'],
] as const)(
  'with tables (%s), pasted %s %s',
  async ([tables, type, content, html], { openSheet }) => {
    const { page, reports } = await edit(openSheet({ page: 'richText', text: '', tables }))
    await paste(page, type, content)
    await reports(html)
  },
)

test.for([
  ['ab', 'after typed text', 3, '<p>ab</p><pre><code>x\n  y!</code></pre>'],
  ['ab', 'within it', 2, '<p>a</p><pre><code>x\n  y</code></pre><p>!b</p>'],
  ['', 'into an empty line', 1, '<pre><code>x\n  y!</code></pre>'],
] as const)(
  'code of several lines keeps them: pasted into "%s" %s',
  async ([text, , at, html], { openSheet }) => {
    const { page, reports } = await edit(
      openSheet({ page: 'richText', text: text && `<p>${text}</p>` }),
    )
    await select(page, { from: at, to: at })
    await paste(page, 'text/html', '<pre>x\n  y</pre>')
    await page.keyboard.type('!')
    await reports(html)
  },
)

test('a table pasted with other text into a cell is shown there as it is stored', async ({
  openSheet,
}) => {
  const table = '<table><tr><td>a<td>b</table>'
  const { page, area } = await edit(openSheet({ page: 'richText', text: table, tables: 'yes' }))
  await select(page, { from: 4, to: 4 })
  await paste(page, 'text/html', `<p>c</p><table><tr><td>d<td>e</table>`)
  await waitFor(async () =>
    expect(await area.locator('td').allInnerTexts()).toEqual(['c\n\nd | ea', 'b']),
  )
  await paste(page, 'text/html', '<table><tr><td>f<td>g</table>')
  await waitFor(async () => expect(await area.locator('td').allInnerTexts()).toEqual(['f', 'g']))
  // Behind the cells, which the next key would empty if they were still selected.
  await page.keyboard.type('!')
  await waitFor(async () => expect(await area.locator('td').allInnerTexts()).toEqual(['f', 'g!']))
})

test('a pasted link leads where it did, and a pasted address where it says', async ({
  openSheet,
}) => {
  const { page, reports } = await edit(openSheet({ page: 'richText', text: '' }))
  const [long, short, base] = [
    'http://a.example/long',
    'http://a.example/lo...',
    'http://a.example',
  ]
  await paste(page, 'text/html', `<a href="${long}">${short}</a>`)
  await paste(page, 'text/plain', base)
  await reports(`<p>${link(long, short)}${link(base, base)}</p>`)
  // Two links that read as one.
  await paste(
    page,
    'text/html',
    `<p>c</p><a href="${long}">${base}</a><a href="http://b.example">/lo</a>`,
  )
  await reports(`<p>${link(long, short)}${link(base, base)}c</p><p>${link(long, `${base}/lo`)}</p>`)
})

test('selected words lead where a pasted link does, and give way to other text', async ({
  openSheet,
}) => {
  const { page, reports } = await edit(openSheet({ page: 'richText', text: '<p>a b</p>' }))
  const url = 'http://a.example/long'
  await select(page, { from: 1, to: 2 })
  await paste(page, 'text/html', `<a href="${url}">http://a.example/lo…</a>`)
  await reports(`<p>${link(url, 'a')} b</p>`)
  await select(page, { from: 3, to: 4 })
  const mail = 'mailto:kim@a.example'
  await paste(page, 'text/html', `<a href="${mail}">kim@a.example</a>`)
  await reports(`<p>${link(url, 'a')} ${link(mail, 'kim@a.example')}</p>`)
})

// The cells begin at 2, 7, 14 and 19. Whatever lands on headings becomes one.
test.for([
  ['one cell', 'behind a word', [22], '<td colspan=2>1', '<th>a<th>b<tr><td>c<td>d1!'],
  ['one cell', 'over two', [2, 14], '<td>1', '<th>1<th>b<tr><td>1!<td>d'],
  ['text', 'over a heading', [7, 7], '1', '<th>a<th>1!<tr><td>c<td>d'],
  [
    'two rows',
    'over all cells',
    [19, 2],
    '<td>1<td>2<td>3<tr><td>4<td>5<td>6',
    '<th>1<th>2<th>3<tr><td>4<td>5<td>6!',
  ],
  [
    'three rows',
    'over one row',
    [2, 7],
    '<td>1<tr><td>2<tr><td>3',
    '<th>1<th>b<tr><td>2<td>d<tr><td>3!<td>',
  ],
  ['one row', 'over everything', [], '<td>1<td>2<td>3', '<th>1<th>2<th>3!'],
] as const)('%s pasted %s of a table', async ([, , at, pasted, cells], { openSheet }) => {
  const text = '<table><tr><th>a<th>b<tr><td>c<td>d</table>'
  const { page, area } = await edit(openSheet({ page: 'richText', text, tables: 'yes' }))
  const [anchorCell, headCell] = at
  if (anchorCell === undefined) await page.keyboard.press('ControlOrMeta+A')
  else if (headCell === undefined) await select(page, { from: anchorCell, to: anchorCell })
  else await selectCells(page, { anchorCell, headCell })
  await paste(page, 'text/html', /^</.test(pasted) ? `<table><tr>${pasted}</table>` : pasted)
  await page.keyboard.type('!')
  const read = () =>
    area
      .locator('tr')
      .evaluateAll((rows) =>
        rows.map((row) =>
          Array.from(row.children, (cell) => `<${cell.localName}>${cell.textContent}`).join(''),
        ),
      )
  await waitFor(async () => expect((await read()).join('<tr>')).toBe(cells))
  // What was typed, then what was pasted.
  await page.keyboard.press('ControlOrMeta+Z')
  await page.keyboard.press('ControlOrMeta+Z')
  await waitFor(async () => expect((await read()).join('<tr>')).toBe('<th>a<th>b<tr><td>c<td>d'))
})

test('a frame around one line of a longer text takes none of it away', async ({ openSheet }) => {
  const { area, page } = await edit(openSheet({ page: 'richText', text: '', tables: 'yes' }))
  await paste(page, 'text/html', '<blockquote>a<table><tr><td>b</table></blockquote>')
  await waitFor(async () => expect(await area.innerText()).toMatch(/a\s+b/))
})

test('code copied from an example keeps its lines', async ({ openSheet }) => {
  const source = await openSheet({ page: 'api' })
  const code = source.locator('pre code').first()
  const text = await code.textContent()
  await code.evaluate((element) => getSelection()?.selectAllChildren(element))
  await source.keyboard.press('ControlOrMeta+C')
  const { page, area } = await edit(openSheet({ page: 'richText', text: '' }))
  await page.keyboard.press('ControlOrMeta+V')
  await waitFor(async () => expect(await area.locator('pre').textContent()).toBe(text))
})

test('headings copied from a document keep their words apart, and their icons are no pictures', async ({
  openSheet,
}) => {
  const source = await openSheet({ page: 'reading' })
  const words = await source.locator('.docs-error-list').evaluate((element) => {
    getSelection()?.selectAllChildren(element)
    return String(getSelection()).replace(/\s+/g, ' ')
  })
  await source.keyboard.press('ControlOrMeta+C')
  const { page, area } = await edit(openSheet({ page: 'richText', text: '' }))
  await page.keyboard.press('ControlOrMeta+V')
  await waitFor(async () => expect((await area.innerText()).replace(/\s+/g, ' ')).toBe(words))
  expect(await page.getByText('본문에는 그림을 넣을 수 없습니다.').count()).toBe(0)
})

test('a pasted picture is refused with a sentence, and one undo takes back exactly the paste', async ({
  openSheet,
}) => {
  const { page, area, tool, reports } = await edit(
    openSheet({ page: 'richText', text: '<p>ab</p>' }),
  )
  const notice = area.page().getByText('본문에는 그림을 넣을 수 없습니다.')
  await page.keyboard.type('c')
  await select(page, { from: 1, to: 3 })
  await paste(page, 'text/html', '<img src="data:,">')
  await notice.waitFor()
  await reports('<p>abc</p>')
  await paste(page, 'text/html', '<div>x</div><div>y<img src="data:,"></div>')
  await page.keyboard.type('z')
  await reports('<p>x</p><p>yzc</p>')
  await tool('실행 취소').click()
  await reports('<p>x</p><p>yc</p>')
  await tool('실행 취소').click()
  await reports('<p>abc</p>')
})

test('what is too long to read is refused with a sentence', async ({ openSheet }) => {
  const { page, reports } = await edit(openSheet({ page: 'richText', text: '<p>a</p>' }))
  await paste(page, 'text/html', `${'<div>'.repeat(500)}b`)
  await page.getByText('나누어 붙여넣어 주세요.').waitFor()
  await page.keyboard.type('c')
  await reports('<p>ac</p>')
})

test.for(['<p>a</p>', '<table><tr><td>a</table>'])(
  'hostile HTML pasted into %s runs and opens nothing, also with a forged mark',
  async (text, { openSheet }) => {
    const { page, area, html } = await edit(openSheet({ page: 'richText', text }))
    const happenings: string[] = []
    page.on('dialog', (dialog) => {
      happenings.push('script')
      void dialog.dismiss()
    })
    page.on('popup', () => happenings.push('window'))
    page.on('request', (request) => {
      if (request.resourceType() !== 'font') happenings.push(request.url())
    })
    const unsafeLinks = ['javascript:alert(1)', 'javascript:alert(1)//@a.b', '/api/a', 'ftp://a.b']
    const links = unsafeLinks.map((href) => `<a href="${href}">link</a>`).join('')
    for (const mark of ['', '<p data-pm-slice="1 1 []">a</p>']) {
      for (const injection of [...SCRIPT_INJECTIONS, links]) {
        await paste(page, 'text/html', mark + injection)
      }
    }
    const unsafe = await area.evaluate((element) =>
      [...element.querySelectorAll('*')]
        .filter(
          (found) =>
            found.matches('script, iframe, object, embed, svg, img[src], form, style') ||
            found.getAttributeNames().some((name) => name.startsWith('on')) ||
            !/^(?:https?:|mailto:|tel:)/.test(found.getAttribute('href') ?? 'tel:'),
        )
        .map((found) => found.outerHTML),
    )
    expect(await html.inputValue()).toContain('link')
    expect({ unsafe, happenings }).toEqual({ unsafe: [], happenings: [] })
  },
)
