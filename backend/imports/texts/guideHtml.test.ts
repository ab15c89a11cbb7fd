/*
 * Compares the guide's HTML letter for letter with what is expected for headings, links, scripts,
 * tables, lists and a blank source.
 */
import { expect, test } from 'vitest'
import { guideHtml } from './guideHtml.ts'

// In the fourth case the code block parts the numbering into two lists, so the second one has to
// carry `start="2"` or it would begin again at one.
test.each([
  [
    '#### Orders\nSee **the [guide](https://a.example/?a=1&b=2)**,  [tabs](/tabs) or [above](#top).',
    '<h3>Orders</h3><p>See <strong>the <a href="https://a.example/?a=1&amp;b=2" target="_blank" rel="noreferrer">guide</a></strong>, tabs (/tabs) or above.</p>',
  ],
  [
    '[a](javascript:alert(1)) <a href="JavaScript:alert(2)" onclick="b()">b</a> <img src=x onerror="c()"><script>d()</script>"<e>"',
    '<p>a (javascript:alert(1)) b (JavaScript:alert(2)) &quot;&lt;e&gt;&quot;</p>',
  ],
  [
    '| Code | Means |\n|---|---|\n| `a` | *A* |\n\n---\n> Quote',
    '<ul><li>Code | Means</li><li><code>a</code> | <em>A</em></li></ul><hr /><blockquote><p>Quote</p></blockquote>',
  ],
  [
    '1. One\n\n```\n<a>\n```\n2. Two\n   - Three',
    '<ol><li>One</li></ol><pre><code>&lt;a&gt;</code></pre><ol start="2"><li><p>Two</p><ul><li>Three</li></ul></li></ol>',
  ],
  ['  ', ''],
])('%j becomes %j', (source, expected) => {
  expect(guideHtml(source)).toBe(expected)
})
