import { escapeHtmlOnce } from './escapeHtml.ts'
import { safeLinkUrl } from './safeLinkUrl.ts'

/** A text with one of these tags is HTML, any other is text with markdown marks. */
export const HTML_TAG =
  /<\/?(?:p|h[1-6]|ul|ol|li|blockquote|pre|code|hr|br|a|strong|em|span|div|section|table|thead|tbody|tr|th|td)\b/i

const FENCE = /^\s*```/
const HEADING = /^\s*(#{1,6})\s+(?=\S)/
const RULE = /^\s*(?:-{3,}|\*{3,})\s*$/
const QUOTE = /^\s*>\s?/
/** A year is no item number: dates are written "2026. 4. 1.". */
const NUMBER = /^\s*\d{1,3}\.\s+/
const BULLET = /^\s*[-*]\s+/
const BLOCK_STARTS = [FENCE, HEADING, RULE, QUOTE, NUMBER, BULLET]

/** The HTML of a text with the marks that people type for headings, lists and emphasis. */
export function markdownLinesToHtml(text: string): string {
  const lines = text.split('\n')
  let html = ''
  let at = 0
  const takeWhile = (belongs: (line: string) => boolean): string[] => {
    const start = at
    while (at < lines.length && belongs(lines[at] ?? '')) at += 1
    return lines.slice(start, at)
  }
  while (at < lines.length) {
    const line = lines[at] ?? ''
    if (FENCE.test(line)) {
      at += 1
      html += codeBlock(takeWhile((next) => !FENCE.test(next)))
      at += 1
    } else if (HEADING.test(line)) {
      html += heading(line)
      at += 1
    } else if (RULE.test(line)) {
      html += '<hr />'
      at += 1
    } else if (QUOTE.test(line)) {
      html += quote(takeWhile((next) => !next.trim() || QUOTE.test(next)))
    } else if (NUMBER.test(line)) {
      html += list(
        'ol',
        takeWhile((next) => NUMBER.test(next)),
      )
    } else if (BULLET.test(line)) {
      html += list(
        'ul',
        takeWhile((next) => BULLET.test(next)),
      )
    } else if (line.trim()) {
      html += paragraph(takeWhile((next) => next.trim() !== '' && !startsBlock(next)))
    } else {
      at += 1
    }
  }
  return html
}

function startsBlock(line: string): boolean {
  return BLOCK_STARTS.some((start) => start.test(line))
}

function codeBlock(lines: readonly string[]): string {
  return `<pre><code>${escapeHtmlOnce(lines.join('\n'))}</code></pre>`
}

function heading(line: string): string {
  const level = Math.min(HEADING.exec(line)?.[1]?.length ?? 1, 3)
  return `<h${level}>${inlineMarkdownToHtml(line.replace(HEADING, '').trim())}</h${level}>`
}

function quote(lines: readonly string[]): string {
  const paragraphs: string[][] = [[]]
  for (const line of lines) {
    const text = line.replace(QUOTE, '')
    if (text.trim()) paragraphs.at(-1)?.push(text)
    else paragraphs.push([])
  }
  return `<blockquote>${paragraphs.map(paragraph).join('')}</blockquote>`
}

function list(name: 'ol' | 'ul', lines: readonly string[]): string {
  const items = lines.map((line) => {
    const text = [QUOTE, BULLET, NUMBER, HEADING].reduce(
      (rest, mark) => rest.replace(mark, ''),
      line,
    )
    return `<li>${inlineMarkdownToHtml(text.trim())}</li>`
  })
  return `<${name}>${items.join('')}</${name}>`
}

function paragraph(lines: readonly string[]): string {
  return `<p>${lines.map((line) => inlineMarkdownToHtml(line.trim())).join('<br />')}</p>`
}

/** The start of a link, or code, bold, underlined or italic text; "2 * 3 * 4" is none. */
const INLINE_MARK =
  /\[|`([^`]+)`|\*\*([^*]+)\*\*|<u>([^<]*(?:<(?!\/?u>)[^<]*)*)<\/u>|\*(?!\s)([^*]+)(?<!\s)\*/gi

function inlineMarkdownToHtml(text: string): string {
  const marks = new RegExp(INLINE_MARK)
  const linkAt = linkReader(text)
  let html = ''
  let done = 0
  for (let match = marks.exec(text); match; match = marks.exec(text)) {
    const { index } = match
    const [mark, code, bold, underlined, italic = ''] = match
    const link = mark === '[' ? linkAt(index) : null
    if (mark === '[' && !link) continue
    html += escapeHtmlOnce(text.slice(done, index))
    if (link) html += writeLink(link)
    else if (code !== undefined) html += `<code>${escapeHtmlOnce(code)}</code>`
    else if (bold !== undefined) html += `<strong>${inlineMarkdownToHtml(bold)}</strong>`
    else if (underlined !== undefined) html += `<u>${inlineMarkdownToHtml(underlined)}</u>`
    else html += `<em>${inlineMarkdownToHtml(italic)}</em>`
    done = link?.end ?? index + mark.length
    marks.lastIndex = done
  }
  return html + escapeHtmlOnce(text.slice(done))
}

interface Link {
  readonly label: string
  readonly url: string
  readonly end: number
}

/** Reads "[label](url)" at ever later places. */
function linkReader(text: string): (start: number) => Link | null {
  const labelEndFrom = forwardSearch(text, ']')
  const urlEndFrom = forwardSearch(text, ')')
  return (start) => {
    const labelEnd = labelEndFrom(start + 1)
    if (text[labelEnd + 1] !== '(') return null
    const urlEnd = urlEndFrom(labelEnd + 2)
    const label = text.slice(start + 1, labelEnd)
    const url = text.slice(labelEnd + 2, urlEnd)
    return label && url && urlEnd < text.length ? { label, url, end: urlEnd + 1 } : null
  }
}

/** Finds a character from ever later places on without searching any part of the text twice. */
function forwardSearch(text: string, character: string): (from: number) => number {
  let found = -1
  return (from) => {
    if (found < from) {
      const next = text.indexOf(character, from)
      found = next < 0 ? text.length : next
    }
    return found
  }
}

function writeLink({ label, url }: Link): string {
  const safeUrl = safeLinkUrl(url)
  const html = inlineMarkdownToHtml(label)
  return safeUrl ? `<a href="${escapeHtmlOnce(safeUrl)}">${html}</a>` : html
}
