import { escapeHtmlOnce } from './escapeHtml.ts'
import { type GuideFontSize, guideFontSizeCss } from './guideFormat.ts'
import { markdownLinesToHtml } from './markdown.ts'
import { type GuideHtmlOptions, sanitizeGuideNodes } from './sanitize.ts'

/** A text with one of these tags is HTML, any other is text with markdown marks. */
const HTML_TAG =
  /<\/?(?:p|h[1-6]|ul|ol|li|blockquote|pre|code|hr|br|a|strong|em|span|div|section|table|thead|tbody|tr|th|td)\b/i

/**
 * The one form of a guide text: every guide passes through here before it is saved, compared or
 * shown. Empty when nothing of it can be seen.
 */
export function normalizeGuideHtml(
  text: string | null | undefined,
  options: GuideHtmlOptions = {},
): string {
  const source = (text ?? '').replaceAll('\r\n', '\n').trim()
  if (!source) return ''
  const container = parseGuideHtml(HTML_TAG.test(source) ? source : markdownLinesToHtml(source))
  // Without a parser nothing is safe to show but the text itself.
  if (!container) return escapeHtmlOnce(source)
  const html = sanitizeGuideNodes(container, options)
  // Bare text would be taken for markdown the next time.
  return html && !HTML_TAG.test(html) ? `<p>${html}</p>` : html
}

/** The guide as the rich-text editor loads it: with styles in place of the data attributes. */
export function toStyledGuideHtml(text: string, options: GuideHtmlOptions = {}): string {
  // Quotes in texts and values are escaped, so these can only be attributes.
  return normalizeGuideHtml(text, options)
    .replace(/ data-align="(\w+)"/g, ' style="text-align: $1"')
    .replace(
      / data-size="(\w+)"/g,
      (_, size: GuideFontSize) => ` style="font-size: ${guideFontSizeCss(size)}"`,
    )
}

export function isSameGuideHtml(
  first: string | null | undefined,
  second: string | null | undefined,
  options: GuideHtmlOptions = {},
): boolean {
  return normalizeGuideHtml(first, options) === normalizeGuideHtml(second, options)
}

let inertDocument: Document | undefined

/**
 * The HTML as the content of an element in a document of its own, where nothing runs or loads;
 * nothing where there is no parser.
 */
export function parseGuideHtml(html: string): Element | null {
  if (typeof document === 'undefined') return null
  inertDocument ??= document.implementation.createHTMLDocument('')
  const container = inertDocument.createElement('div')
  container.innerHTML = html
  return container
}
