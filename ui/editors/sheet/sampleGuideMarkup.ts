/**
 * Sample guide HTML as strings: one rich text, and sections of several kinds that carry their
 * kind, cards, roles and tones in `data-text-` attributes. The builders at the end are function
 * declarations, so SECTIONS can call them while the module loads. The constants they and SECTIONS
 * read, such as TEXT and LINK, must stand above SECTIONS.
 */
const TABLE = `<table><tr><th>Environment</th><th>Base URL</th><th>Calls a minute</th></tr><tr><td>Sandbox</td><td><code>https://sandbox.partner.example</code></td><td>60</td></tr><tr><td>Production</td><td><code>https://api.partner.example</code></td><td>600</td></tr></table>`

/**
 * The doubled backslash leaves a single one in the text, where it continues the shell command on
 * the next line.
 */
const CODE = `<pre>curl --request POST 'https://sandbox.partner.example/v1/partners/P-2048/orders' \\
  --header 'Authorization: Bearer {accessToken}' --header 'X-Request-Id: req_20260329_001' --data-raw '{}'</pre>`

/**
 * The table comes last and the text has no line break. `sampleReport` relies on both, as it cuts
 * from `<table>` to the end of the line; anything put behind the table would be lost there.
 */
export const SAMPLE_RICH_TEXT = `<h2>Order numbers</h2><p>The <strong>channel chooses</strong> the number. The same <code>X-Request-Id</code> gives the <em>first</em> answer again: see <a href="https://example.com">retries</a>. <span data-size="small">Since 2026.</span></p><ul><li>Quantities are whole packs.<ol><li>Count</li><li>Round up</li></ol></li><li>Old products stay readable.</li></ul><blockquote><p>Never send a key from a browser.</p></blockquote>${TABLE}`

const LINK = '<a data-text-role="link" href="https://example.com">Create an order</a>'
const TEXT = '<p>Look the order up by its number and see that its status is ACCEPTED.</p>'

const SECTIONS = [
  block('rich', `<div data-text-role="rich">${SAMPLE_RICH_TEXT}<hr><h3>Code</h3>${CODE}</div>`),
  block('section', '<h2>Before you begin</h2><p data-text-role="description">What you need.</p>'),
  block('summary-cards', ['sparkles', 'list', 'link', 'code', 'file'].map(summaryCard).join('')),
  block('info-cards', numberedCards('info', 2)),
  block('steps', numberedCards('step', 3)),
  block('steps', numberedCards('step', 3), ' data-text-layout="horizontal"'),
  callout('info', 'server', `<p data-text-role="detail">Keys last a year.</p>${LINK}`),
  callout('warning', 'shield'),
  callout('development', 'server'),
  callout('production', 'check'),
  block('code-url', `<h3>Send the first order</h3>${TEXT}${CODE}${LINK}`),
  block(
    'html-markup',
    '<div data-text-role="rich"><p data-align="center">Written as HTML</p></div>',
  ),
  block('table', `<div data-text-role="rich">${TABLE}</div>`),
]

export const SAMPLE_BLOCKS = SECTIONS.join('')

export function manyBlocks(count: number): string {
  // Goes through the sections in order and starts over at the end: with thirteen of them, a count
  // of 14 gives each once and then the first again.
  return Array.from({ length: count }, (_, index) => SECTIONS[index % SECTIONS.length]).join('')
}

export function longRichText(letters: number): string {
  // Takes the table out by its exact text, so TABLE has to be part of the sample unchanged.
  const piece = SAMPLE_RICH_TEXT.replace(TABLE, '')
  // Whole pieces only, so that no tag is cut in half. The length therefore rounds up, and it
  // counts markup too: one letter more than a piece gives two pieces, and zero gives an empty
  // text.
  return piece.repeat(Math.ceil(letters / piece.length))
}

/**
 * `attributes` is put directly behind a closing quote, so a caller has to begin it with a space,
 * as `callout` does.
 */
function block(kind: string, content: string, attributes = ''): string {
  return `<section data-text-block="${kind}"${attributes}>${content}</section>`
}

function icon(name: string): string {
  return `<span data-text-role="icon" data-text-icon="${name}">✦</span>`
}

function summaryCard(name: string): string {
  return `<div data-text-card="summary" data-text-icon="${name}">${icon(name)}<h3>Key point</h3>${TEXT}</div>`
}

function numberedCards(kind: string, count: number): string {
  // `map` counts from zero and the cards from one. Only the first card ends with a link, so a row
  // has cards of unequal length.
  const card = (_: unknown, index: number) =>
    `<div data-text-card="${kind}"><span data-text-role="index">${index + 1}</span><div data-text-role="body"><h3>Check the order</h3><span data-text-role="tag">1 day</span>${TEXT}${index === 0 ? LINK : ''}</div></div>`
  return Array.from({ length: count }, card).join('')
}

/**
 * The tone is used twice: as the attribute of the section and as the visible word in its header.
 * `more` follows the text, inside the section.
 */
function callout(tone: string, iconName: string, more = ''): string {
  const header = `<div data-text-role="callout-header">${icon(iconName)}<h3>Use keys on servers only</h3><span data-text-role="status">${tone}</span></div>`
  return block('callout', header + TEXT + more, ` data-text-tone="${tone}"`)
}
