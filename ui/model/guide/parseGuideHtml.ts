/**
 * The HTML as the content of an element in a document of its own, where nothing runs or loads.
 * Nothing where there is no parser, and for a text that would keep the window busy: whoever can
 * store a guide must not be able to freeze its readers.
 */
export function parseGuideHtml(html: string): Element | null {
  if (typeof document === 'undefined' || isGivenUp(html)) return null
  const markup = withoutCss(withPlainFormatting(html))
  const container = html.length > LONGEST_AT_ONCE ? parseInPieces(markup) : parseAtOnce(markup)
  if (container) return container
  givenUpTexts = [html, ...givenUpTexts].slice(0, MOST_REMEMBERED)
  return null
}

/** An attribute as it came, also of a mark, behind which the parser found it (`withPlainFormatting`). */
export function writtenAttribute(element: Element, name: string): string | null {
  const behind = element.firstChild
  if (element.hasAttributes() || !(behind instanceof Element)) return element.getAttribute(name)
  return behind.localName === 'wbr' ? behind.getAttribute(name) : null
}

/** Whose attribute was found: that of a mark stands behind it. */
export function ownerOf(found: Element): Element {
  return (found.localName === 'wbr' && found.parentElement) || found
}

/** Whether it was already too much for the parser. */
export function isGivenUp(html: string): boolean {
  return givenUpTexts.includes(html)
}

/** Too short to do harm. */
const LONGEST_AT_ONCE = 2048
const PIECE_LENGTH = 1024
const BUDGET_MS = 1000
/** What a piece takes beyond this, it waited for a busy machine or slept with it: no fault of the text. */
const MOST_FOR_A_PIECE_MS = 100
/** The parser looks through all open elements at almost every tag. */
const MOST_LEVELS = 256
/** Counting walks the whole tree. */
const MOST_PIECES_BETWEEN_COUNTS = 16
const MOST_REMEMBERED = 50

/** Nobody waits for the same text twice. */
let givenUpTexts: readonly string[] = []

const FORMATTING_TAG_WITH_ATTRIBUTES =
  /<(?:b|big|code|em|font|i|nobr|s|small|strike|strong|tt|u)(?=[\t\n\f\r /])/gi

/**
 * The parser opens every unclosed formatting element again in each paragraph, but at most three
 * that are alike. So their attributes go to an empty element behind them:
 * the parser itself then decides where the tag ends, and no quote or comment can hide one from us.
 */
function withPlainFormatting(html: string): string {
  return html.replace(FORMATTING_TAG_WITH_ATTRIBUTES, '$&><wbr')
}

const TAG_WITH_CSS = /<(?:style|source)(?=[\t\n\f\r />])/gi

/**
 * Chromium reads style sheets and `media` even in a document that is never shown, and brackets too deep in
 * each other end the whole page. Of two attributes with the same name the first one counts. Quotation marks would
 * end a text that only names such a tag.
 */
function withoutCss(html: string): string {
  return html.replace(TAG_WITH_CSS, '$& type=text media=x')
}

let inertDocument: Document | undefined

function parseAtOnce(html: string): Element {
  inertDocument ??= document.implementation.createHTMLDocument('')
  const container = inertDocument.createElement('div')
  container.innerHTML = html
  return container
}

function parseInPieces(html: string): Element | null {
  let spent = 0
  let begin = performance.now()
  const target = document.implementation.createHTMLDocument('')
  target.open()
  target.write('<!doctype html><body>')
  let nextCount = 1
  for (let piece = 1, written = 0; written < html.length; piece += 1) {
    target.write(html.slice(written, written + PIECE_LENGTH))
    written += PIECE_LENGTH
    const end = performance.now()
    spent += Math.min(end - begin, MOST_FOR_A_PIECE_MS)
    begin = end
    if (spent > BUDGET_MS || openLevels(target.body) > MOST_LEVELS) return null
    if (piece < nextCount) continue
    if (hasMultiplied(target.body, written)) return null
    nextCount += Math.min(piece, MOST_PIECES_BETWEEN_COUNTS)
  }
  target.close()
  return hasMultiplied(target.body, html.length) ? null : target.body
}

function openLevels(container: Element): number {
  let levels = 0
  for (let last = container.lastChild; last; last = last.lastChild) levels += 1
  return levels
}

/** Far more elements than the text has room for tags: the parser made them by opening others again. */
function hasMultiplied(container: Element, textLength: number): boolean {
  return container.getElementsByTagName('*').length > textLength / '<br>'.length + 1000
}
