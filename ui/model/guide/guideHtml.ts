import { escapeHtmlOnce } from '../../../contract/guide/escapeHtml.ts'
import { HTML_TAG, markdownLinesToHtml } from '../../../contract/guide/markdown.ts'
import { type GuideFontSize, guideFontSizeCss } from './guideFormat.ts'
import { parseGuideHtml } from './parseGuideHtml.ts'
import { type GuideHtmlOptions, sanitizeGuideNodes } from './sanitize.ts'

/**
 * The one form of a guide text: every guide passes through here before it is compared, shown or
 * edited. Empty when nothing of it can be seen.
 */
export function normalizeGuideHtml(
  text: string | null | undefined,
  options: GuideHtmlOptions = {},
): string {
  const source = sourceOf(text)
  // Of a text that was not parsed nothing is safe to show but the text itself.
  return sanitizeSource(source, options) ?? escapeHtmlOnce(source)
}

/**
 * The guide as it is sent to the backend, and for nothing else: a text that could not be parsed
 * stays as it came, unsafe, or a slow computer would store a colleague's guide as escaped markup.
 */
export function guideHtmlToStore(text: string, options: GuideHtmlOptions = {}): string {
  return sanitizeSource(sourceOf(text), options) ?? text
}

/** The guide as the rich-text editor loads it: with styles in place of the data attributes. */
export function toStyledGuideHtml(text: string, options: GuideHtmlOptions = {}): string {
  return withStyles(normalizeGuideHtml(text, options))
}

export function withStyles(normalized: string): string {
  // Quotes in texts and values are escaped, so these can only be attributes.
  return normalized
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

/** Nothing when the text could not be parsed. */
function sanitizeSource(source: string, options: GuideHtmlOptions): string | null {
  if (!source) return ''
  const container = parseGuideHtml(HTML_TAG.test(source) ? source : markdownLinesToHtml(source))
  if (!container) return null
  const html = sanitizeGuideNodes(container, options)
  // Bare text would be taken for markdown the next time.
  return html && !HTML_TAG.test(html) ? `<p>${html}</p>` : html
}

function sourceOf(text: string | null | undefined): string {
  return (text ?? '').replaceAll('\r\n', '\n').trim()
}
