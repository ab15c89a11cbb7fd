import { expect, it } from 'vitest'
import { blogInlineToHtml, blogMarkdownToHtml, listHeadings } from './markdown.ts'

const table = (head: string, body: string) =>
  `<div class="qv-blog-table" tabindex="0" role="group" aria-label="표"><table><thead><tr>${head}</tr></thead><tbody>${body}</tbody></table></div>`

it.each([
  ['', ''],
  ['a\r\nb\rc\n \nd', '<p>a b c</p>\n<p>d</p>'],
  [
    '### a\n# **b**\n## c #',
    '<h3 id="section-1">a</h3>\n<h2 id="section-2"><strong>b</strong></h2>\n<h2 id="section-3">c #</h2>',
  ],
  ['#### a\n#b\n> c\n1. d\n---', '<p>#### a #b &gt; c 1. d ---</p>'],
  [
    '```Js ("x")\n<b>\n\n# **a**\n```\nb',
    '<pre tabindex="0" role="group" aria-label="코드"><code class="language-Jsx">&lt;b&gt;\n\n# **a**</code></pre>\n<p>b</p>',
  ],
  [
    'a\n```\nnever closed',
    '<p>a</p>\n<pre tabindex="0" role="group" aria-label="코드"><code>never closed</code></pre>',
  ],
  [
    '| a | b | c |\n|:--|--:|-|\n| `1` | & |\nd',
    `${table('<th scope="col">a</th><th scope="col">b</th><th scope="col">c</th>', '<tr><td><code>1</code></td><td>&amp;</td></tr>')}\n<p>d</p>`,
  ],
  ['|a|\n-|', table('<th scope="col">a</th>', '')],
  ['| a |\n| b |', '<p>| a |</p>\n<p>| b |</p>'],
  [
    'a\n- **b:** c\n* d\n\n- e\n  - f',
    '<p>a</p>\n<ul><li><strong>b:</strong> c</li><li>d</li></ul>\n<ul><li>e</li></ul>\n<p>  - f</p>',
  ],
  ['# \n-', '<p>#  -</p>'],
])('the blocks of %j', (markdown, html) => {
  expect(blogMarkdownToHtml(markdown)).toBe(html)
})

it.each([
  [`<img src="x" onerror='y'>`, '&lt;img src=&quot;x&quot; onerror=&#39;y&#39;&gt;'],
  ['`<**a**>` **`<b>`**', '<code>&lt;**a**&gt;</code> <strong>`&lt;b&gt;`</strong>'],
  ['**a*b** *c* _d_', '**a*b** *c* _d_'],
  ['![<a>](/x"onclick="y&z)', '!<a href="/x&quot;onclick=&quot;y&amp;z">&lt;a&gt;</a>'],
])('the text %j', (text, html) => {
  expect(blogInlineToHtml(text)).toBe(html)
})

it.each(['/', '/blog/', '#section-1', 'https://a.example', 'HTTP://a.example'])(
  '%s is linked',
  (target) => expect(blogInlineToHtml(`[a](${target})`)).toBe(`<a href="${target}">a</a>`),
)

it.each(['javascript:x', 'mailto:a@b.example', '//a.example', '/\\a.example', 'a/b', '#a_b', '#'])(
  '%s leaves only its text',
  (target) => expect(blogInlineToHtml(`[<a>](${target})`)).toBe('&lt;a&gt;'),
)

it('lists headings without their links, and none that a code block shows', () => {
  const html = blogMarkdownToHtml('## [a](/) <b>\n```\n<h2 id="x">c</h2>\n```\n### d')
  expect(listHeadings(html)).toEqual([
    { id: 'section-1', html: 'a &lt;b&gt;' },
    { id: 'section-2', html: 'd' },
  ])
})
