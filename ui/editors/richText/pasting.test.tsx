import { expect, it } from 'vitest'
import { cleanPastedHtml } from './pasting.ts'

/** As Chromium copies a part of coloured code. */
const word = (text: string, colour = 'red') =>
  `<span style="color: ${colour}; font-family: monospace; white-space: pre;">${text}</span>`

/** As Word writes an item, its lines broken anywhere. */
const item = (level: number, marker: string, text: string) =>
  `<p class=MsoListParagraph style='margin-left:38.0pt;mso-list:l0 level${level}\nlfo1'><![if !supportLists]><span style='font-family:Wingdings;mso-list:\nIgnore'>${marker}<span style='font:7.0pt "Times New Roman"'>&nbsp;&nbsp; </span></span><![endif]>${text}<o:p></o:p></p>\n`

it.each([
  [
    'coloured code',
    word('info:') + word('\n  ', 'black') + word('title: A') + word('\n\nb: 1', 'black'),
    '<pre><code>info:\n  title: A\n\nb: 1</code></pre>',
  ],
  ['a part of one line of code', `${word('a:')}${word(' 1')}`, '<p>a: 1</p>'],
  [
    'a code editor',
    '<div style="white-space: pre;"><div><span>a</span>:</div><br><div>  b</div></div>',
    '<pre><code>a:\n\n  b</code></pre>',
  ],
  [
    'code whose lines are blocks',
    '<pre><span style="display: flex"><code>a\n b</code></span><span style="display: flex"><code>c</code></span></pre>',
    '<pre><code>a\n b\nc</code></pre>',
  ],
  [
    'a chat',
    '<div style="white-space: pre-wrap"><p><b>Kim</b> 10:01</p>\n<p>a\nb <i>c</i>\n\nd</p></div><p><span style="display: block">e</span><span style="display: block">f</span></p>',
    '<p><strong>Kim</strong> 10:01</p><p>a<br />b <em>c</em><br /><br />d</p><p>e</p><p>f</p>',
  ],
  [
    'marks that stand on lines of their own',
    '<b style="display: block">a</b><b style="display: block; font-weight: normal">b</b>',
    '<p><strong>a</strong></p><p>b</p>',
  ],
  [
    'a paragraph that breaks only where it says',
    '<p style="white-space: pre">a\n  b</p>',
    '<pre><code>a\n  b</code></pre>',
  ],
  [
    'a list of a word processor on the web, whose lines are no code',
    '<ol><li style="white-space:pre"><p><span style="white-space:pre-wrap">a<br>b</span></p></li></ol>',
    '<ol><li>a<br />b</li></ol>',
  ],
  [
    'Word with Korean markers',
    [item(1, '1.', 'a'), item(2, '가.', 'b'), item(1, '2.', 'c'), item(1, '①', 'd')].join('') +
      [item(1, '(가)', 'e'), item(1, '제1조', 'f'), item(1, 'Ⅰ.', 'g'), item(1, '1.3', 'h')].join(
        '',
      ),
    '<ol><li>a<p>가. b</p></li><li>c</li></ol><p>① d</p><p>(가) e</p><p>제1조 f</p><p>Ⅰ. g</p><p>1.3 h</p>',
  ],
  [
    'Word with levels, and a list that begins anew',
    [item(2, '·', 'a'), item(3, 'o', 'b'), item(2, '·', 'c'), item(1, '1.', 'd')].join('') +
      [item(2, '1)', 'e'), item(3, '·', 'f'), item(1, '2.', 'g'), item(1, '1.', 'h')].join(''),
    '<ul><li>a<ul><li>b</li></ul></li><li>c</li></ul><ol><li>d<p>1) e</p><ul><li>f</li></ul></li><li>g</li></ol><ol><li>h</li></ol>',
  ],
  [
    'Word with items in which nothing stands',
    [item(1, '1.', 'a'), item(1, '2.', '&nbsp;'), item(1, '3.', 'b'), item(2, '①', '')].join(''),
    '<ol><li>a</li></ol><ol start="3"><li>b</li></ol>',
  ],
  [
    'Word with a column that holds nothing but numbers',
    `<table><tr><td>${item(1, '1.', '').trim()}<td>a<td>${item(1, '·', '')}</table>`,
    '<table><tbody><tr><td><p>1. </p></td><td>a</td><td><p></p></td></tr></tbody></table>',
  ],
  [
    'a word processor whose numbers are those of empty lists',
    '<table><tr><td><ol start="2"><li><p></p></ol><td><ol type="a"><li></ol><td><ol></ol></table>',
    '<table><tbody><tr><td>2.</td><td><p></p></td><td><p></p></td></tr></tbody></table>',
  ],
  [
    'a spreadsheet whose styles stand in a sheet',
    '<style><!--td\n\t{font-weight:400;}\n.font5\n\t{font-weight:400;\n\tfont-style:italic;}\n.xl65\n\t{font-weight:700;\n\tmso-bidi-font-weight:normal;}\n.xl66\n\t{text-decoration:line-through;}\n--></style><table><tr class=xl66><td class=xl65>a <font class="font5">b</font><td class=xl66>1%<td>c</table>',
    '<table><tbody><tr><td><p><strong>a </strong><em>b</em></p></td><td>~~1%~~</td><td>c</td></tr></tbody></table>',
  ],
  [
    'a program of Apple whose styles stand in a sheet',
    '<style>\np.p1 {margin: 0.0px; font: 12.0px Helvetica}\nspan.s1 {text-decoration: line-through}\n</style><p class="p1"><span class="s1">1%</span> 2%</p>',
    '<p>~~1%~~ 2%</p>',
  ],
  [
    'raised and struck-out text',
    '<p>10<sup><span style="vertical-align: super">6</span></sup> 1<sup>st</sup> <s>1.5%</s> <b style="text-decoration: line-through">2 <i>%</i> </b>3%</p>',
    '<p>10^6 1st ~~1.5%~~ <strong>~~2 <em>%~~</em> </strong>3%</p>',
  ],
  [
    'a section that folds',
    '<h3><button aria-expanded="true" style="display: flex"><span>400</span><code>No <b>id</b>s</code></button></h3><button aria-expanded="false">More</button>',
    '<h3>400 <code>No ids</code></h3>',
    '400\r\nNo ids',
  ],
  [
    'an operation with its answers, fields and columns',
    '<div><button><b><br class="Apple-interchange-newline">get</b><div style="display: block">/a</div></button><button><svg></svg><b>405</b><div>No input</div></button><button aria-expanded="false"><strong>id</strong></button><button aria-label="expand owner"><i>owner</i></button></div><table><tr><th><button>Type</button><th><h3><button aria-expanded="true">Owner</button></h3>required</table>',
    '<p><strong>get</strong> /a</p><p><strong>405</strong> No input</p><p><strong>id</strong></p><p><em>owner</em></p><table><tbody><tr><th><p>Type</p></th><th><h3>Owner</h3>required</th></tr></tbody></table>',
  ],
  [
    'a page with commands',
    `a${[
      '<svg><title>copy</title></svg><b>Copy</b>',
      '<i aria-hidden="true">share</i><b>Share</b>',
      '<b>Copy</b><span style="opacity: 0;">Copied!</span>',
      '<b>Star</b><span>12.3k</span>',
      '<b>Watch</b><span>234</span>',
      '<b>Search</b><span><kbd>K</kbd></span>',
      '<b>Test</b><span style="position: absolute; width: 1px">get /a</span>',
    ]
      .map((command) => `<button>${command}</button>`)
      .join(
        '',
      )}<button aria-expanded="true">Fold</button><button aria-expanded="false">More</button>`,
    '<p>a</p>',
  ],
  [
    'a word with a bold part, and one with an icon',
    '<p>ID</p><p>가입일</p><p><b>ID</b>가<img alt="=">는</p>',
    '<p>ID</p><p>가입일</p><p><strong>ID</strong>가는</p>',
    'ID\n\n가입일\n\nID가=는',
  ],
  [
    'code with a marked line',
    '<pre>a\n<span style="display: block">b</span>c</pre>',
    '<pre><code>a\nb\nc</code></pre>',
    'a\nb\nc',
  ],
  [
    'code with breaks',
    '<p>See <code>a</code></p><code>b {<br>\n<i>&nbsp; c</i> // d\ne<br>}</code>',
    '<p>See <code>a</code></p><pre><code>b {\n  c // d e\n}</code></pre>',
  ],
  [
    'code in parts',
    '<p>See <code style="display: inline-flex"><i>GET</i><i>/a</i></code></p>',
    '<p>See <code>GET /a</code></p>',
    'See \nGET\n/a',
  ],
  [
    'Word with hidden text, a comment and signs',
    `a<span style='display:none;mso-hide:\nall'>b</span><b style="display: none">c</b> <span class=MsoCommentReference><![if !supportAnnotations]><a href="#_msocom_1">[K1]</a><![endif]><span style='mso-special-character:\ncomment'>&nbsp;</span></span><span style='font-family:Wingdings;mso-char-type:symbol'><span style='mso-char-type:symbol'>à</span></span> <font face="Wingdings">\uf0fc</font><font face="Symbol, serif">£<font face="Symbol">´</font></font>à<div style='mso-element:comment-list'><hr>[K1]d</div>`,
    '<p>a → ✓≤×à</p>',
  ],
  [
    'a word processor with a hidden paragraph, and a row that only keeps columns in line',
    '<p style="display: none; margin: 0">a</p><table><tr><td><p>b<span style="display: none">c</span></p><td>d<![if !supportMisalignedColumns]><tr height=0><td width=60></td><td width=60></td></tr><![endif]></table>',
    '<table><tbody><tr><td><p>b</p></td><td>d</td></tr></tbody></table>',
  ],
  [
    'a word processor that closes hidden Korean text too late',
    '<p><span style="display: none">a <font><span lang="ko">감</span></font>, <font><span lang="ko">춘</span> → 보<span style="display: none">감</span>임</span></font>.</p>',
    '<p> → 보임.</p>',
  ],
  [
    'a spreadsheet with hidden rows and columns, and a text wider than its cell',
    `<table><col><col width=0 style='display:none'><col><tr><td colspan=2>a<td rowspan=3>b<tr><td>Compan<span style='display:none'>ies</span><td>c<tr height=0 style='display:none'><td>d<td>e<tr><td>f<td>g<td>h</table>`,
    '<table><tbody><tr><td>a</td><td>b</td></tr><tr><td>Companies</td><td><p></p></td></tr><tr><td>f</td><td>h</td></tr></tbody></table>',
  ],
  [
    'a framed spreadsheet with a comment and a merged cell that begins in hidden rows',
    `<table><tr><td><table><col style='display:none'><tr style='display:none'><td>a<td rowspan=3>b<td>c<tr height=0 style='display:none'><td>d<td>e<tr><td>f<td><a class="comment-indicator"></a><comment>g</comment>h</table></table>`,
    '<table><tbody><tr><td><p>b | h</p></td></tr></tbody></table>',
  ],
  [
    'another editor of the same make',
    '<p data-pm-slice="1 1 []">10<sup>6</sup></p>',
    '<p>10^6</p>',
  ],
])('keeps what %s says', (_, html, cleaned, plainText?) => {
  expect(cleanPastedHtml(html, true, false, plainText)).toBe(cleaned)
})

it('hides a column also beside very many merged places', () => {
  const rows = '<td>shown<td>hidden<tr>'.repeat(110)
  const table = `<table><col span=99><col><col style="display:none"><tr><td colspan=99 rowspan=110>a${rows}</table>`
  const cleaned = cleanPastedHtml(table, true, false)
  expect(cleaned.match(/shown|hidden/g)).toEqual(Array(110).fill('shown'))
})
