import fc from 'fast-check'
import { describe, expect, it } from 'vitest'
import { isSameGuideHtml, normalizeGuideHtml, toStyledGuideHtml } from './guideHtml.ts'

const EVERYTHING = { allowTables: true, allowStructuredBlocks: true }

describe('a guide of HTML', () => {
  it.each([
    ['closer headings', '<h5>A</h5><h6>B</h6>', '<h3>A</h3><h3>B</h3>'],
    [
      'marks under their first names',
      '<p><b>a</b> <i>b</i></p>',
      '<p><strong>a</strong> <em>b</em></p>',
    ],
    ['no image, no font', '<p><img src="x"><font color="red">a</font></p>', '<p>a</p>'],
    [
      'no script with its text',
      '<p>a<script>b</script></p><style>c</style><iframe>d</iframe>',
      '<p>a</p>',
    ],
    [
      'a link that opens outside',
      '<p><a href=" mailto:a@b.c ">a</a></p>',
      '<p><a href="mailto:a@b.c" target="_blank" rel="noreferrer">a</a></p>',
    ],
    ['the label of an unsafe link', '<p><a href="javascript:alert(1)">a</a></p>', '<p>a</p>'],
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
    ['nothing invisible', '<p><br></p><p>&nbsp;</p><ul><li></li></ul><pre> </pre>', ''],
    ['the text of other containers', '<article><p>a</p><p>b</p></article>', '<p>ab</p>'],
    ['the text of tables that are not allowed', '<table><tr><td>a</td></tr></table>', '<p>a</p>'],
    [
      'a list item without its only paragraph',
      '<ul><li><p data-align="right">a</p></li><li><p>b</p><p>c</p></li></ul>',
      '<ul><li>a</li><li><p>b</p><p>c</p></li></ul>',
    ],
    [
      'code as it is',
      '<pre>a\n  b&lt;c</pre><p><code>d  e</code></p>',
      '<pre><code>a\n  b&lt;c</code></pre><p><code>d  e</code></p>',
    ],
    // What would otherwise be lost:
    [
      'text that looks like markup',
      '<article><p>the &lt;input&gt; tag</p></article>',
      '<p>the &lt;input&gt; tag</p>',
    ],
    [
      'blanks between marks',
      '<p><b>a</b><span> </span><b>b</b><i><br></i>c</p>',
      '<p><strong>a</strong> <strong>b</strong><br />c</p>',
    ],
    [
      'lists between items',
      '<ul><li>a</li><ul><li>b</li></ul></ul>',
      '<ul><li>a<ul><li>b</li></ul></li></ul>',
    ],
    ['lines of code parted by tags', '<pre>a<br>b</pre>', '<pre><code>a\nb</code></pre>'],
  ])('keeps %s', (_, html, normalized) => {
    expect(normalizeGuideHtml(html)).toBe(normalized)
  })
})
