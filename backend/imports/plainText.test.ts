import { expect, test } from 'vitest'
import { plainText } from './plainText.ts'

test.each([
  ['Send <token> as snake_case, __typename, 2 * 3 * 4 & *.json', null],
  ['first line\nsecond line\n\n- a\n- b', null],
  ['^\\d+\\.\\d+$ and List<String>', null],
  [
    '<p>Returns the   <i>objects</i> of a bucket.</p> <note> <p>See <a href="https://s3.example/acl">ACL</a>.</p> </note> <ul> <li> <p> <code>s3:*</code> </p> </li> <li>Two</li> </ul>',
    'Returns the objects of a bucket.\n\nSee ACL (https://s3.example/acl).\n\n- s3:*\n- Two',
  ],
  [
    '<p>Errors:</p> <ul> <li> <ul> <li> <p>400</p> </li> <li>409</li> </ul> </li> <li> <ul> <li>500</li> </ul> </li> </ul> <p>End</p>',
    'Errors:\n\n- 400\n- 409\n- 500\n\nEnd',
  ],
  [
    '## Orders\n**All** _open_ orders, see [the guide](https://a.example/x_y_z "Guide") or [above](#top).\n\n* `a * b * <p>`\n* <https://b.example>',
    'Orders\nAll open orders, see the guide (https://a.example/x_y_z) or above.\n\n- a * b * <p>\n- https://b.example',
  ],
  [
    'Limits:\n\n| Data          | Most | Notes |\n|---------------|:----:|-------|\n| Runs per file |  20  |       |\n\na | b',
    'Limits:\n\nData | Most | Notes\nRuns per file | 20\n\na | b',
  ],
  ['One<br/>Two <b>three</b>', 'One\nTwo three'],
  [
    'Call:\n```json\n{"a": "*b*"}\n```\nthen &lt;b&gt; &amp;lt;',
    'Call:\n{"a": "*b*"}\nthen <b> &lt;',
  ],
  ['See [tabs][A] and [b][].\n\n[a]: /tabs "Tabs"\n[b]: /b', 'See tabs (/tabs) and b (/b).'],
  ['[https://a.example](https://a.example)', 'https://a.example'],
  ['At:[https://a.example](https://a.example/).', 'At:https://a.example.'],
])('%j reads %j', (source, expected) => {
  expect(plainText(source)).toBe(expected ?? source)
})

test.each([
  '`',
  '<a ',
  '<a>',
  '[',
  '*a',
  '_a ',
  '```\n',
  '![',
  '&#',
  'https://a (',
  'https://',
  ' ',
  '<li>',
  '|',
  '| ',
  '\n|',
  '<p>',
])('a long text of %j takes no time', (part) => {
  const begin = performance.now()
  plainText(`*a${part.repeat(100_000)}b`)
  expect(performance.now() - begin).toBeLessThan(5000)
})
