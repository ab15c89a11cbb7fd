import fc from 'fast-check'
import { describe, expect, it, vi } from 'vitest'
import { guideHtml } from '../../../backend/imports/texts/guideHtml.ts'
import { normalizeGuideHtml, toStyledGuideHtml } from './guideHtml.ts'
import { guideHtmlToPlainText } from './plainText.ts'

const EVERYTHING = { allowTables: true, allowStructuredBlocks: true }

describe('a guide of HTML', () => {
  it.each([
    ['no heading below the third', '<h5>A</h5>', '<h3>A</h3>'],
    ['marks under one name', '<p><b>a</b> <i>b</i></p>', '<p><strong>a</strong> <em>b</em></p>'],
    ['no image and no font', '<p><img src="x"><font color="red">a</font></p>', '<p>a</p>'],
    ['no scripts and styles', '<p>a<script>b</script></p><style>c</style>', '<p>a</p>'],
    [
      'links to pages, mail and telephones',
      '<p><a title="<source >" href=" mailto:a@b.c ">a</a><a href="javascript:alert(1)">b</a></p>',
      '<p><a href="mailto:a@b.c" target="_blank" rel="noreferrer">a</a>b</p>',
    ],
    [
      'three font sizes',
      '<p><span style="font-size: 13px">a</span><span style="font-size:16px">b</span><span style="font-size:20px">c</span></p>',
      '<p><span data-size="small">a</span>b<span data-size="large">c</span></p>',
    ],
    [
      'the alignment of a div',
      '<div style="text-align:center"><p>a</p><p data-align="left">b</p></div>',
      '<p data-align="center">a</p><p>b</p>',
    ],
    ['nothing that shows nothing', '<p><br></p><p>&nbsp;</p><ul><li></li></ul><pre> </pre>', ''],
    ['the blocks of other containers', '<article><p>a</p><p>b</p></article>', '<p>a</p><p>b</p>'],
    ['the text of a table', '<table><tr><td>a</td></tr></table>', '<p>a</p>'],
    [
      'items without their only paragraph',
      '<ul><li><p data-align="right">a</p></li><li><p>b</p><p>c</p></li></ul>',
      '<ul><li>a</li><li><p>b</p><p>c</p></li></ul>',
    ],
    ['code as it is', '<pre>a\n  b&lt;c</pre>', '<pre><code>a\n  b&lt;c</code></pre>'],
    [
      'text that looks like a tag',
      '<article><p>&lt;input&gt;</p></article>',
      '<p>&lt;input&gt;</p>',
    ],
    ['blanks between marks', '<p><b>a</b><span> </span>b</p>', '<p><strong>a</strong> b</p>'],
    [
      'lists between items',
      '<ul><li>a</li><ul><li>b</li></ul></ul>',
      '<ul><li>a<ul><li>b</li></ul></li></ul>',
    ],
    [
      'the number with which a list begins, up to 999',
      '<ol start="2" style="text-align:center"><li>a</li></ol><ol start="1000"><li>b</li></ol><ol start="0"><li>c</li></ol>',
      '<ol start="2" data-align="center"><li>a</li></ol><ol><li>b</li></ol><ol><li>c</li></ol>',
    ],
    ['line breaks in code', '<pre>a<br>b</pre>', '<pre><code>a\nb</code></pre>'],
  ])('keeps %s', (_, html, normalized) => {
    expect(normalizeGuideHtml(html)).toBe(normalized)
  })

  it('keeps all of a long text', () => {
    const html = '<p>a <strong>b</strong></p>'.repeat(200)
    expect(normalizeGuideHtml(html)).toBe(html)
  })

  it('keeps tables where they are allowed, their rows in one body', () => {
    const html =
      '<table><caption>t</caption><thead><tr><th>a</th></tr></thead><tr><td><table><tr><td>b</td></tr></table></td></tr><tfoot><tr><td></td></tr></tfoot></table>'
    expect(normalizeGuideHtml(html, { allowTables: true })).toBe(
      '<p>t</p><table><tbody><tr><th>a</th></tr><tr><td><p>b</p></td></tr><tr><td><p></p></td></tr></tbody></table>',
    )
  })

  it.each([
    ['to the right', '<tr><th colspan=2>a<th>b<tr><td>c<td>d<td>e', ['a||b', 'c|d|e']],
    ['downwards', '<tr><td rowspan=2>a<td>b<td rowspan=2>c<tr><td>d', ['a|b|c', '|d|']],
    ['both ways', '<tr><td>a<td colspan=2 rowspan=2>b<td>c<tr><td>d<td>e', ['a|b||c', 'd|||e']],
    ['beyond the last row', '<tr><td rowspan=900>a<td>b<tr><td>c', ['a|b', '|c']],
    ['to the end of the head', '<thead><tr><th rowspan=0>a<tr><th>b<tbody><td>c', ['a', '|b', 'c']],
    ['beyond 100 columns', '<tr><td colspan=900>a<td>b', [`a${'|'.repeat(100)}b`]],
  ])('has an empty cell for each place that a cell covers %s', (_, rows, expected) => {
    const written = document.createElement('div')
    written.innerHTML = normalizeGuideHtml(`<table>${rows}</table>`, { allowTables: true })
    const texts = Array.from(written.querySelectorAll('tr'), (row) =>
      Array.from(row.cells, (cell) => cell.textContent).join('|'),
    )
    expect(texts).toEqual(expected)
  })

  it('keeps the sections of the block editor where they are allowed', () => {
    const section =
      '<section data-text-block="callout" data-text-tone="warning"><div data-text-role="callout-header"><span data-text-role="icon" data-text-icon="shield">✦</span><h3>a</h3></div><p data-text-role="detail">b</p><a data-text-role="link" href="https://a.b" target="_blank" rel="noreferrer">c</a></section><section data-text-block="summary-cards"><div data-text-card="summary" data-text-icon="list"></div></section>'
    expect(normalizeGuideHtml(section, EVERYTHING)).toBe(section)
    const unknown = '<section data-text-block="poll"><p>a</p><p>b</p></section>'
    expect(normalizeGuideHtml(unknown, EVERYTHING)).toBe('<p>a</p><p>b</p>')
  })

  it('goes through the rich-text editor with styles in place of its attributes', () => {
    const guide =
      '<p data-align="center">a <span data-size="small">data-size=&quot;small&quot;</span></p>'
    const styled = toStyledGuideHtml(guide)
    expect(styled).toBe(
      '<p style="text-align: center">a <span style="font-size: 0.875rem">data-size=&quot;small&quot;</span></p>',
    )
    expect(normalizeGuideHtml(styled)).toBe(guide)
  })
})

const LINK = '<a href="https://a.b" target="_blank" rel="noreferrer">'

it.each([
  [
    'a word processor on the web',
    '<b style="font-weight:normal"><h2><span style="font-weight:400">a</span></h2><br><ul><li style="font-weight:700"><p><span style="font-weight:700">b</span></p></li><ul><li><span style="font-style:italic">c</span></li></ul></ul></b>',
    '<h2>a</h2><ul><li><p><strong>b</strong></p><ul><li><em>c</em></li></ul></li></ul>',
  ],
  [
    'a mail',
    '<div>a<div><br></div><div>b<br></div><div><b>c <span style="font-weight:normal">d</span></b></div></div>',
    '<p>a</p><p>b</p><p><strong>c </strong>d</p>',
  ],
  [
    'a mail that a table places',
    '<table><tr><td> </td><td><table><tr><td><h2>a</h2><p>b</p></td></tr><tr><td>c</td><td>d</td></tr></table></td></tr></table>',
    '<h2>a</h2><p>b</p><p>c | d</p>',
  ],
  [
    'a spreadsheet',
    '<sheet><table><tr><td style="font-weight:bold">a</td><td>b<br>c</td></tr><tr><td></td><td>d</td></tr></table></sheet>',
    '<p><strong>a</strong> | b c<br />| d</p>',
  ],
  [
    'a table with merged cells',
    '<table><tr><th rowspan=2>a<th colspan=2>b<th rowspan=2>c<tr><th>d<th>e<tr><td>1<td>2<td>3<td>4</table>',
    '<p>a | b | | c<br />| d | e<br />1 | 2 | 3 | 4</p>',
  ],
  [
    'a web page',
    '<main>a<a href="https://a.b" style="text-decoration:underline"><h3>b</h3><div style="text-decoration:underline">c <i>d</i></div></a><h1><div>e</div><div>f</div></h1></main>',
    `<p>a</p><h3>${LINK}b</a></h3><p>${LINK}c <em>d</em></a></p><h1>e f</h1>`,
  ],
])('keeps the form of what was copied from %s', (_, html, normalized) => {
  expect(normalizeGuideHtml(html)).toBe(normalized)
})

it('does not multiply a long address by the blocks in its link', () => {
  const address = `https://a.b/${'c'.repeat(10_000)}`
  const blocks = '<p>d</p>'.repeat(1000)
  expect(normalizeGuideHtml(`<a href="${address}">${blocks}</a>`).length).toBeLessThan(200_000)
})

describe('a guide of plain text', () => {
  it.each([
    ['paragraphs and lines', 'a\nb\n\nc', '<p>a<br />b</p><p>c</p>'],
    ['headings', '#### a *b*', '<h3>a <em>b</em></h3>'],
    [
      'lists',
      '3. a\n4. # b\n- c\n* **d**',
      '<ol><li>a</li><li>b</li></ol><ul><li>c</li><li><strong>d</strong></li></ul>',
    ],
    ['quotes', '> a\n> b\n\n> c\nd', '<blockquote><p>a<br />b</p><p>c</p></blockquote><p>d</p>'],
    [
      'code',
      '```js\n  a < b\n```\n`*c*`',
      '<pre><code>  a &lt; b</code></pre><p><code>*c*</code></p>',
    ],
    ['rules', 'a\n---\nb', '<p>a</p><hr /><p>b</p>'],
    [
      'links',
      '[a](https://b.c/?d&e) [f](javascript:g)',
      '<p><a href="https://b.c/?d&amp;e" target="_blank" rel="noreferrer">a</a> f</p>',
    ],
    ['underlined text', '<u>a</u> 2 < 3', '<p><u>a</u> 2 &lt; 3</p>'],
    ['products', '2 * 3 * 4', '<p>2 * 3 * 4</p>'],
    [
      'text that was escaped before',
      '&lt;b&gt; &amp;&#39; &nbsp;',
      '<p>&lt;b&gt; &amp;&#39; &amp;nbsp;</p>',
    ],
    ['dates', '2026. 4. 1. 회의', '<p>2026. 4. 1. 회의</p>'],
  ])('keeps %s', (_, text, normalized) => {
    expect(normalizeGuideHtml(text)).toBe(normalized)
  })
})

it('is read whole, also when the machine slept meanwhile', () => {
  const guide = `<p>${'a'.repeat(5000)}</p>`
  let time = 0
  const clock = vi.spyOn(performance, 'now').mockImplementation(() => time)
  clock.mockImplementationOnce(() => time).mockImplementationOnce(() => (time += 60_000))
  const normalized = normalizeGuideHtml(guide)
  clock.mockRestore()
  expect(normalized).toBe(guide)
})

it('reads as lines of text', () => {
  const guide =
    '<h2>a</h2><ol start="3"><li>b</li><li>c<ul><li>d</li></ul></li></ol><p>e <a href="https://f.g">h</a><br>&lt;i&gt;</p><pre>j \n\n k</pre><table><tr><td>l</td></tr></table>'
  expect(guideHtmlToPlainText(guide, EVERYTHING).split('\n')).toEqual([
    'a',
    '3. b',
    '4. c',
    '4. - d',
    'e h (https://f.g)',
    '<i>',
    'j',
    ' k',
  ])
})

const NAMES =
  'p h1 h4 ul ol li blockquote pre hr br code a span strong i u div section article table caption thead tfoot tr th td svg foreignObject marquee math mtext template noscript'
const ATTRIBUTES = [
  '',
  ' style="text-align:center; font-size: 20px"',
  ' colspan="2" rowspan="2" start="7"',
  ' data-align="right" data-size="small"',
  ' href="https://a.b/?c=1&amp;d"',
  ' data-text-block="callout" data-text-tone="info"',
  ' data-text-card="summary" data-text-icon="link"',
  ' data-text-role="icon" data-text-icon="code"',
]
const TEXTS = [
  'a',
  ' ',
  '\n ',
  '&nbsp;',
  '&lt;b&gt;',
  '&amp;lt;',
  '&#13;',
  '**b** # 1. c',
  '<!-- c -->',
]

const markup = (() => {
  const name = fc.constantFrom(...NAMES.split(' '))
  return fc.array(
    fc.oneof(
      fc.constantFrom(...TEXTS),
      fc.tuple(name, fc.constantFrom(...ATTRIBUTES)).map(([tag, rest]) => `<${tag}${rest}>`),
      name.map((tag) => `</${tag}>`),
    ),
    { maxLength: 20 },
  )
})()

it('has its one form after one pass, however broken it was', () => {
  fc.assert(
    fc.property(markup, fc.boolean(), (parts, allowsAll) => {
      const options = allowsAll ? EVERYTHING : {}
      const normalized = normalizeGuideHtml(parts.join(''), options)
      expect(normalizeGuideHtml(normalized, options)).toBe(normalized)
    }),
    { numRuns: 2000, seed: 1 },
  )
})

it('comes from an imported file in this form', () => {
  fc.assert(
    fc.property(markup, (parts) => {
      const guide = guideHtml(parts.join(''))
      expect(normalizeGuideHtml(guide)).toBe(guide)
    }),
    { numRuns: 2000, seed: 1 },
  )
})
