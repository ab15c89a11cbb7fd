/*
 * Times the guide, JSON and XML code on generated texts inside a page. The guide and JSON
 * functions set it beside DOMPurify and jsonc-parser, while the others take ordinary XML or texts
 * made to be slow. The long texts are built before `medianTimes` gets its named tasks, so building
 * them does not count. Small writers turn a number into one piece of text, and `repeat` or `fill`
 * makes a long text of them.
 */
import DOMPurify from 'dompurify'
import { format } from 'jsonc-parser'
import {
  fill,
  HOSTILE_GUIDES,
  hostileDenseXml,
  hostileNestedXml,
  hostileXml,
} from '../../e2e/fixtures/hostileTexts.ts'
import { normalizeGuideHtml } from '../../ui/model/guide/guideHtml.ts'
import { validateJson } from '../../ui/model/json/jsonValidation.ts'
import { parseXmlNodes } from '../../ui/model/xml/parse.ts'
import { printDocumentedXml } from '../../ui/model/xml/print.ts'
import { parseXmlNodesOrEmpty } from '../../ui/model/xml/storedXml.ts'
import { medianTimes } from './times.ts'

// What needs the parsers of a browser, or is slower in one: this runs in a page.

export function measureGuide() {
  // About a million characters: the length of section 1000 stands for that of all, and the number
  // of sections is rounded up.
  const guide = repeat(guideSection, Math.ceil(1_000_000 / guideSection(1000).length))
  return medianTimes({
    ours: () => normalizeGuideHtml(guide, { allowTables: true, allowStructuredBlocks: true }),
    theirs: () => DOMPurify.sanitize(guide),
  })
}

export function measureJson() {
  const json = `[${Array.from({ length: 5_800 }, (_, number) => jsonOrder(number)).join()}]`
  return medianTimes({
    // Both results are searched, so that neither side is spared the joining of its pieces.
    ours: () => putTogether(validateJson(json).pretty),
    theirs: () => putTogether(formatWithLibrary(json)),
  })
}

export function measureXml(elementCount: number): number {
  // The root is not counted. 1,000 elements make 200 orders; 12 make 2.4, which `Array.from` cuts
  // to two orders, or ten elements.
  const text = `<orders>${repeat(order, elementCount / 5)}</orders>`
  return medianTimes({ both: () => printDocumentedXml(parseXmlNodes(text)) }).both
}

/** Texts that somebody could write to keep the page of a reader busy. */
export function measureHostileTexts(length: number): number {
  // The names follow the order of the characters. Each run of one character stands where a scanner
  // that starts anew at every position would need time growing with the square of `length`.
  const [brackets, links, digits, zeros, lines] = ['[', '[a](', '1', '0', '\n'].map((text) =>
    text.repeat(length),
  )
  return medianTimes(
    {
      all: () => {
        normalizeGuideHtml(brackets)
        normalizeGuideHtml(links)
        normalizeGuideHtml(`<span style="font-size:${digits}">a</span>`)
        validateJson(`[1${zeros}1]`)
        parseXmlNodesOrEmpty(`<a><b/>c${lines}d</a>`)
      },
    },
    5,
  ).all
}

/** How long the first look at each text holds the window; a text that was given up is never tried again. */
export function measureFreezing(length: number): Record<string, number> {
  // Shared by all guide tasks and put in front of their texts, so that no two calls get the same
  // guide and each is a first look.
  let run = 0
  const guideTask = (text: string) => () =>
    normalizeGuideHtml(`${++run}${text}`, { allowTables: true, allowStructuredBlocks: true })
  const xmlTask = (text: string) => () => parseXmlNodesOrEmpty(text)
  const hostileGuides = Object.entries(HOSTILE_GUIDES).map(
    ([name, write]) => [name, guideTask(write(length))] as const,
  )
  return medianTimes(
    {
      'ordinary guide': guideTask(fill(length, guideSection)),
      ...Object.fromEntries(hostileGuides),
      'ordinary XML': xmlTask(`<orders>${fill(length, order)}</orders>`),
      'XML with thousands of prefixes': xmlTask(hostileXml(length)),
      'XML that declares them again and again': xmlTask(hostileNestedXml(length)),
      'XML with 200 prefixes around tiny elements': xmlTask(hostileDenseXml(length)),
      'the same with 16, which is still read': xmlTask(hostileDenseXml(length, 16)),
    },
    5,
  )
}

function guideSection(number: number): string {
  return `<h2>${number}. 인증과 권한</h2>
<p data-align="center">모든 요청은 <strong>액세스 토큰</strong>을 <code>Authorization</code> 헤더로 보냅니다. <a href="https://example.com/docs/${number}?a=1&amp;b=2">인증 안내</a>를 보세요. The token expires after 30 minutes, so a client <em>should</em> refresh it early.</p>
<ul><li>주문 조회 <span data-size="small">(읽기 전용)</span></li><li>Orders need the scope orders:write</li></ul>
<pre><code>curl -H "Authorization: Bearer $TOKEN" \\
  https://api.example.com/orders/${number}</code></pre>
<table><tbody><tr><th>코드</th><th>설명</th></tr><tr><td>409</td><td>이미 취소된 주문입니다</td></tr></tbody></table>`
}

/** With an id that no double can hold. */
function jsonOrder(number: number): string {
  // For 42 the id is a 7, sixteen 3s and 42. These 19 digits lie far above 2^53, so code that took
  // them through a `Number` would print others. `paid` is false for every third order, 42 among
  // them.
  return `{"id":7${String(number).padStart(18, '3')},"customer":"김하늘 ${number}","email":"customer${number}@example.com","total":${number}.5,"paid":${number % 3 > 0},"coupon":null,"lines":[{"sku":"A-${number}","count":${number % 9}}]}`
}

/** `applyEdits` of the library takes minutes. */
function formatWithLibrary(text: string): string {
  let formatted = ''
  let done = 0
  // Relies on edits that are sorted by offset and do not overlap. `done` is where the last edit
  // ended in the old text, and what lies between two edits is copied as it stands. For an
  // insertion at offset 1 of "[1]", "[" is copied, the new text follows and `done` becomes 1. One
  // pass is enough for all edits.
  for (const edit of format(text, undefined, { insertSpaces: true, tabSize: 2 })) {
    formatted += text.slice(done, edit.offset) + edit.content
    done = edit.offset + edit.length
  }
  return formatted + text.slice(done)
}

/** The engine joins the pieces of a long text only when somebody searches it. */
function putTogether(text: string): number {
  // The generated JSON holds no such character, so the search has to go through the whole text.
  return text.indexOf('\0')
}

/** Five elements. */
function order(number: number): string {
  // Each order declares its prefix itself, so any number of them can be joined. The `<b>` in the
  // CDATA section is text and not a sixth element; `measureXml` divides by five.
  return `<o:order xmlns:o="urn:orders" id="${number}"><o:name>주문 ${number}</o:name><o:price currency="KRW">1200</o:price><o:note><![CDATA[<b>]]></o:note><o:paid/></o:order>`
}

function repeat(write: (number: number) => string, count: number): string {
  return Array.from({ length: count }, (_, number) => write(number)).join('')
}
