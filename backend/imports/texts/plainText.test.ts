/*
 * Holds plainText to three promises. Markup turns into readable text while lookalikes stay as
 * written, long runs of unfinished marks are read within a time limit, and a text beyond the
 * limits of the parser comes back unchanged. The rows are tables of source and result, so a new
 * case needs no more than a new row.
 */
import { expect, test } from 'vitest'
import { plainText } from './plainText.ts'

// Null stands for a source that must come back as it is. In the case about eighty letters the
// longest line has 74. The break before "do" goes because a small letter follows; the one before
// "Word" stays, as 34 + 1 + 4 would have fitted.
test.each([
  ['Send <token> as snake_case, __typename, 2 * 3 * 4 & *.json', null],
  ['"<module>.<script>", <b, List<String>, <?xml?> and "<p" <!-- open', null],
  ['15000*2048*2, 2**3 and 4**5, 1~10, 20~30, "*" or */json, \'__name__\'', null],
  ['^\\d+\\.\\d+$ and \\\\server\\a_b', null],
  ['100 - ok\n200 - bad\n\n- a\n  - b\n- c\n\n2026. 4. 1. 변경\n2026. 5. 1. 삭제', null],
  [
    'Lists what the editor of this text has broken at eighty letters as editors\ndo, or *at a place* where the next\nWord had fitted.',
    'Lists what the editor of this text has broken at eighty letters as editors do, or at a place where the next\nWord had fitted.',
  ],
  [
    '결제 승인을 요청한 가맹점이 카드사에서 받은 승인 번호와 함께 보관해야 하는\n**거래(transaction)**의 *식별자*입니다.',
    '결제 승인을 요청한 가맹점이 카드사에서 받은 승인 번호와 함께 보관해야 하는 거래(transaction)의 식별자입니다.',
  ],
  [
    '<p>Returns the   <i>objects</i> of a bucket.</p> <note> <p>See <a href="https://s3.example/acl">ACL</a>.</p> </note> <ul> <li> <p> <code>s3:*</code> </p> </li> <li>Two</li> </ul>',
    'Returns the objects of a bucket.\n\nSee ACL (https://s3.example/acl).\n\n- s3:*\n- Two',
  ],
  [
    '<p>Errors:</p> <ul> <li> <ul> <li> <p>400</p> </li> <li>409</li> </ul> </li> <li> <ul> <li>500</li> </ul> </li> </ul> <dl><dt>A</dt><dd>First</dd></dl>',
    'Errors:\n\n- 400\n- 409\n- 500\n\n- A\n  First',
  ],
  [
    '## Orders\n**All** _open_ orders, see [the\nguide](https://a.example/{id}_y "Guide") or [above](#top).\n\n* `a * b * <p>`\n* <https://b.example>\n\n3. Three\n4. Four',
    'Orders\n\nAll open orders, see the guide (https://a.example/{id}_y) or above.\n\n- a * b * <p>\n- https://b.example\n\n3. Three\n4. Four',
  ],
  [
    'Limits:\n\n| Data          | Most | Notes |\n|---------------|:----:|-------|\n| Runs per file |  20  |       |\n| Size |  | 10<sup>6</sup> |\n\na | b',
    'Limits:\n\nData | Most | Notes\nRuns per file | 20\nSize | | 10^6\n\na | b',
  ],
  ['> [!NOTE]\n> One<br/>Two <b>three</b>', 'Note: One\nTwo three'],
  [
    'Call:\n```json\n{"a": "*b*"}\n```\nthen &lt;b&gt; &amp;lt;\n\n    GET  /a_b_\n',
    'Call:\n\n{"a": "*b*"}\n\nthen <b> &lt;\n\nGET  /a_b_',
  ],
  ['A comment.\n        Goes on.\n\n        * One', 'A comment.\nGoes on.\n\n- One'],
  ['A comment.\n\n        Goes on.\n        * One', 'A comment.\n\nGoes on.\n\n- One'],
  [
    '<h3>Since 4.1</h3>\n\n### Result:\nThe `name`, **never** null.\n\n<details>\n<ul><li>`a` - One</li></ul>\n</details>',
    'Since 4.1\n\nResult:\n\nThe name, never null.\n\n- a - One',
  ],
  ['<span class="note">Old</a>, not <span> or <b', 'Old, not <span> or <b'],
  ['**Note:**This is old.', 'Note:This is old.'],
  ['See [tabs][A] and [b][].\n\n[a]: /tabs "Tabs"\n[b]: /b', 'See tabs (/tabs) and b (/b).'],
  ['At:[https://a.example](https://a.example/).', 'At:https://a.example.'],
])('%j reads %j', (source, expected) => {
  expect(plainText(source)).toBe(expected ?? source)
})

// Each part opens something or could, and is repeated without its end. A pattern that searches the
// rest of the text from every such place would take time that grows with the square of the length.
test.each([
  '`',
  '<a ',
  '<a>',
  '[',
  '*a',
  '***a ',
  '_*a',
  '```\n',
  '![',
  '&#',
  'https://a (',
  ' ',
  '<li>',
  '| ',
  '\n|',
  '<p>',
  '>',
  'a\n',
])('a long text of %j takes no time', (part) => {
  const begin = performance.now()
  plainText(`- *a${part.repeat(100_000)}b`)
  // The limit is wide, so that a slow machine passes and steep growth does not. The result itself
  // isn't looked at.
  expect(performance.now() - begin).toBeLessThan(5000)
})

// The table has 4002 lines, and its line under the head splits into 4001 pieces. The product of
// about 16 million is far above MOST_CELLS, for which markdownToHtml throws.
test.each([
  ['levels', `${'>'.repeat(20_000)} *a*`],
  ['cells', `${'|a'.repeat(4000)}\n${'|-'.repeat(4000)}${'\n|b'.repeat(4000)}`],
])('a text with more %s than a parser can follow stays as it is', (_, text) => {
  // The caller must get the source here and no error.
  expect(plainText(text)).toBe(text)
})
