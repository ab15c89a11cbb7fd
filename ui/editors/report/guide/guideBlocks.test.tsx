/*
 * Checks how the HTML of a guide is printed, by laying out a whole report with one text document
 * and reading back its drawings. The helpers reduce a page to its lines of text, which suits the
 * cases about content and order. Other cases look at style and position, or at what happens where
 * a page ends: frames that go on, blocks that stay together, connectors between steps. Several
 * also ask misplacedTexts for an empty list, to catch layouts whose words are right but whose
 * places are not.
 */
import { expect, it } from 'vitest'
import { aPublishedDocument } from '../../published/testing.ts'
import { SAMPLE_BLOCKS } from '../../sheet/sampleGuideMarkup.ts'
import { aRequest, boxesOn, layOut, misplacedTexts, textDrawingsOn, textsOn } from '../testing.ts'

function reportOf(content: string) {
  return layOut(aRequest([aPublishedDocument(1, { documentType: 'TEXT', content })]))
}

/** What stands below "본문" on the first page of the document. */
function bodyOf(content: string) {
  // The document begins on the third page, hence index 2. Texts at or below the bottom of the
  // content, such as the footer, are left out.
  const { pages, bottom } = reportOf(content)
  const texts = pages.slice(2, 3).flatMap(textDrawingsOn)
  return texts
    .slice(texts.findIndex(({ text }) => text === '본문') + 1)
    .filter(({ y }) => y < bottom)
}

/** From top to bottom, with the texts of a line joined by "|". */
function linesOf(content: string): string[] {
  // Drawings with exactly the same y form a line; within it they keep the order in which they were
  // drawn, not their order by x. A marker and its first word thus give "•|one".
  const body = bodyOf(content)
  const baselines = [...new Set(body.map(({ y }) => y))].sort((a, b) => a - b)
  return baselines.map((at) => body.flatMap(({ y, text }) => (y === at ? [text] : [])).join('|'))
}

const block = (kind: string, content: string, attributes = '') =>
  `<section data-text-block="${kind}" ${attributes}>${content}</section>`
const card = (kind: string, text: string) => `<div data-text-card="${kind}"><p>${text}</p></div>`
const link = (text: string) => `<a data-text-role="link" href="https://a.example">${text}</a>`

// Each pair holds the markup and its expected lines. In the table with the header A, the widest
// row has two cells: the second column gets an empty label, which leaves no text, and the short
// row is filled up to "y|-". The list that starts at 9 goes on with 10 after its nested list,
// which counts from 1. Summary cards stand three in a row and horizontal steps two, so a fourth
// and a third card begin a new row.
it.each([
  ['<p> </p>', ['등록된 본문이 없습니다.']],
  ['<table><tr><td>10<br>20</td></tr></table>', ['열 1', '10', '20']],
  [
    '<table><tr><th>A</th></tr><tr><td><p>A1</p><p>B2</p></td><td>x</td></tr><tr><td>y</td></tr></table>',
    ['A', 'A1|x', 'B2', 'y|-'],
  ],
  ['<table><tr><th>A</th></tr></table>', ['A', '-']],
  ['<ul><li><p>one</p><p>two</p></li></ul>', ['•|one', 'two']],
  ['<ol start="9"><li>a<ol><li>b</li></ol></li><li>c</li></ol>', ['9.|a', '1.|b', '10.|c']],
  ['<ul><li>a<table><tr><td>1</td><td>2</td></tr></table></li></ul>', ['•|a', '열 1|열 2', '1|2']],
  [
    '<ol><li><p>save</p><pre><code>  a:\n    - b:\n        c</code></pre><p>run</p></li></ol>',
    ['1.|save', '  a:', '    - b:', '        c', 'run'],
  ],
  ['<h3>small <b>print</b></h3>', ['SMALL|PRINT']],
  ['<p>see <a href="https://a.example">here</a><br>now</p>', ['see|here', 'now']],
  [
    block('callout', `<p>10<br>20</p>${link('Go')}`),
    ['!', '중요 안내', '10', '20', 'Go · https://a.example'],
  ],
  [block('code-url', link('https://a.example')), ['코드 및 URL', 'https://a.example']],
  [
    block(
      'table',
      '<div data-text-role="rich"><p>above</p><table><tr><th>A</th></tr><tr><td>1</td></tr></table>between<table><tr><td>2</td></tr></table><ul><li>below</li></ul></div>',
    ),
    ['above', 'A', '1', 'between', '열 1', '2', '•|below'],
  ],
  [
    block('info-cards', '<div data-text-card="info"><h3>A</h3><p>a<br>b</p><p>c</p></div>'),
    ['1', 'A', 'a', 'b', 'c'],
  ],
  [
    block('summary-cards', ['a', 'b', 'c', 'd'].map((text) => card('summary', text)).join('')),
    ['✦|✦|✦', '요약|요약|요약', 'a|b|c', '✦', '요약', 'd'],
  ],
  [
    block('steps', card('step', 'a').repeat(3), 'data-text-layout="horizontal"'),
    ['1|2', '단계|단계', 'a|a', '3', '단계', 'a'],
  ],
])('prints %s', (content, lines) => {
  expect(linesOf(content)).toEqual(lines)
})

it('gives marks their look and aligns each line', () => {
  const [plain, bold, code] = bodyOf('<p>a <strong>b</strong> <code>c</code></p>')
  // The sizes are those that sans makes of its argument: 17 becomes 24, and code takes 0.9 of
  // that, 21.6, rounded to 22.
  expect(plain?.style).toMatchObject({ weight: 500, colour: 'muted', size: 24 })
  expect(bold?.style).toMatchObject({ weight: 800, colour: 'text' })
  expect(code?.style).toMatchObject({ family: 'mono', size: 22 })
  const centred = bodyOf('<p data-align="center">가<br>가나다</p>')
  // The content reaches from 70 to 1170, so its middle is 620. A Korean letter is 24 wide here:
  // one begins 12 before the middle, three begin 36 before it.
  expect(centred.map(({ x }) => x)).toEqual([620 - 12, 620 - 36])
})

// The last number, 100, has two digits more than the indent has room for. The list must widen its
// indent instead of shrinking the numbers.
it('makes room for the numbers of a long list, which all keep their size', () => {
  const report = reportOf(`<ol>${'<li>word</li>'.repeat(100)}</ol>`)
  const numbers = report.pages.flatMap(textDrawingsOn).filter(({ text }) => /^\d+\.$/.test(text))
  expect(numbers.map(({ style }) => style.size)).toEqual(Array(100).fill(24))
  expect(misplacedTexts(report)).toEqual([])
})

it.each([
  ['ol', 9],
  ['ul', 10],
])('keeps the usual indent for <%s> with %i items', (tag, count) => {
  const [, word] = bodyOf(`<${tag}>${'<li>word</li>'.repeat(count)}</${tag}>`)
  // The margin of 70 and the plain indent of 32. Nine is the last count whose numbers have one
  // digit; bullets need no more room at ten items.
  expect(word?.x).toBe(70 + 32)
})

it('marks the end of a code sample that it cuts', () => {
  const texts = textsOn(...reportOf(`<pre>${'line\n'.repeat(50)}</pre>`).pages)
  expect(texts.filter((text) => text.startsWith('line'))).toEqual([
    ...Array(37).fill('line'),
    'line…',
  ])
})

/**
 * Numbered words make a lost, repeated or displaced word show up when the printed ones are joined
 * again.
 */
const WORDS = Array.from({ length: 1500 }, (_, index) => `w${index}`)
const LONG = WORDS.join(' ')

it.each([
  ['a quote', `<blockquote><p>${LONG}</p></blockquote>`],
  ['a callout', block('callout', `<p>${LONG}</p>`)],
  ['a summary card', block('summary-cards', card('summary', LONG) + card('summary', 'x'))],
  [
    'a step',
    block('steps', card('step', 'x') + card('step', LONG), 'data-text-layout="horizontal"'),
  ],
])('frames every word of %s that is taller than a page', (_, content) => {
  const report = reportOf(content)
  // Skips the two pages before the document. Only words whose baseline lies inside an outlined box
  // on their own page count, so a word outside its frame is missing from the joined text below.
  const framedLines = report.pages.slice(2).map((page) => {
    const frames = boxesOn(page).filter(({ outline }) => outline)
    return textDrawingsOn(page)
      .filter(({ text }) => /^w\d/.test(text))
      .filter(({ y }) => frames.some((frame) => y > frame.y && y < frame.y + frame.height))
      .map(({ text }) => text)
  })
  expect(framedLines.flat().join(' ')).toBe(LONG)
  // No page of the document may go without framed words, which rules out an empty frame left
  // behind before a page break.
  expect(framedLines.filter((lines) => lines.length === 0)).toEqual([])
  expect(misplacedTexts(report)).toEqual([])
})

it.each([
  '<h1>head</h1><h2>two</h2><p>body</p>',
  '<h2>head</h2><table><tr><th>label</th></tr><tr><td>body</td></tr></table>',
  '<h2>head</h2><blockquote><pre>body\n2\n3\n4</pre></blockquote>',
  `<h2>head</h2>${block('callout', '<p>body</p>')}`,
  block('code-url', '<h3>head</h3><pre>body\n2\n3\n4</pre>'),
  '<ul><li>body</li></ul>',
  '<ul><li><pre>body\n2\n3</pre></li></ul>',
])('keeps %s together wherever the page ends', (content) => {
  // Rules and lines differ in height: together they move the content in small steps.
  for (let rules = 12; rules < 30; rules += 6) {
    // A rule moves the content by 50, its 34 and the gap of 16, and a line by 35. Six more rules
    // make 300, which falls between 8 lines (280) and 9 (315), so the three rounds try different
    // places for the page end.
    for (let lines = 1; lines <= 12; lines += 1) {
      const report = reportOf(`${'<hr>'.repeat(rules)}<p>${'x<br>'.repeat(lines)}</p>${content}`)
      // The filling has only rules and "x", so a page matches only if a part of the tested block
      // is on it. Two matches mean that the block was torn apart.
      const pages = report.pages.filter((page) => /\b(?:head|body)\b|•/.test(textsOn(page).join()))
      expect(pages, `${rules} rules, ${lines} lines`).toHaveLength(1)
      expect(misplacedTexts(report)).toEqual([])
    }
  }
})

it('joins steps that follow each other on one page', () => {
  const { pages } = reportOf(block('steps', card('step', 'a').repeat(12)))
  const connectors = pages.flatMap(({ drawings }) =>
    drawings.filter((drawing) => drawing.kind === 'line' && drawing.width === 0),
  )
  expect(pages).toHaveLength(4)
  // Two of the four pages stand before the document, so the steps fill two. Twelve steps have 11
  // neighbouring pairs, and the pair that the page end separates gets no connector.
  expect(connectors).toHaveLength(10)
})

it.each([
  ['every block', SAMPLE_BLOCKS],
  ['a long address', `<p>https://a.example/${'x'.repeat(200)}</p>`],
  ['a long description of code', block('code-url', `<p>${LONG}</p>`)],
  ['a list 60 levels deep', '<ul><li>word'.repeat(60)],
  ['a table of 16 columns', `<table><tr>${'<th>a long label</th>'.repeat(16)}</tr></table>`],
])('keeps the texts of %s in their places', (_, content) => {
  // The deep list leaves its tags open, so the nesting comes from the parser. The address has no
  // space at which it could wrap.
  expect(misplacedTexts(reportOf(content))).toEqual([])
})

it('prints a guide that the parser gave up as text', () => {
  // The markup is printed along with the words, so the test looks for the word within the joined
  // text.
  const texts = textsOn(...reportOf(`${'<blockquote>'.repeat(400)}<p> kept </p>`).pages)
  expect(texts.join(' ')).toContain('kept')
})
