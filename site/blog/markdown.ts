import { escapeHtml } from '../../contract/guide/escapeHtml.ts'

/**
 * The blog's small, fixed Markdown: fences, headings, tables, lists and paragraphs; in them code,
 * links and bold. The result goes into the page as it is, so every piece of text is escaped here.
 */

const FENCE = /^```/
const HEADING = /^(#{1,3})\s+(.+)$/s
const TABLE_ROW = /^\|/
const TABLE_SEPARATOR = /^[\s:|-]+\|\s*$/
const LIST_MARKER = /^[-*]\s+/
const PARAGRAPH_END = /^(?:\s*$|#{1,3}\s|```|[-*]\s|\|)/
const INLINE_FORM = /`([^`]+)`|\[([^\]]+)\]\(([^\s)]+)\)|\*\*([^*]+)\*\*/g
/** Browsers read "//host" and "/\host" as another site. */
const ALLOWED_TARGET = /^(?:https?:\/\/|\/(?![/\\])|#[a-z\d-]+$)/i

export function blogMarkdownToHtml(markdown: string): string {
  const lines = markdown.split(/\r\n|\r|\n/)
  const blocks: string[] = []
  let next = 0
  let headings = 0

  function takeWhile(fits: (line: string) => boolean): string[] {
    const start = next
    while (next < lines.length && fits(lines[next] ?? '')) next++
    return lines.slice(start, next)
  }

  while (next < lines.length) {
    const line = lines[next++] ?? ''
    if (!line.trim()) continue
    const [, marks, heading] = HEADING.exec(line) ?? []
    if (FENCE.test(line)) {
      const code = takeWhile((other) => !FENCE.test(other))
      next++
      blocks.push(codeBlock(line, code))
    } else if (heading) {
      const tag = marks === '###' ? 'h3' : 'h2'
      blocks.push(`<${tag} id="section-${++headings}">${blogInlineToHtml(heading)}</${tag}>`)
    } else if (TABLE_ROW.test(line) && TABLE_SEPARATOR.test(lines[next] ?? '')) {
      next++
      const rows = takeWhile((other) => TABLE_ROW.test(other))
      blocks.push(table(line, rows))
    } else if (LIST_MARKER.test(line)) {
      blocks.push(list([line, ...takeWhile((other) => LIST_MARKER.test(other))]))
    } else {
      const text = [line, ...takeWhile((other) => !PARAGRAPH_END.test(other))].join(' ')
      blocks.push(`<p>${blogInlineToHtml(text)}</p>`)
    }
  }
  return blocks.join('\n')
}

export function blogInlineToHtml(text: string): string {
  let html = ''
  let end = 0
  for (const form of text.matchAll(INLINE_FORM)) {
    html += escapeHtml(text.slice(end, form.index)) + inlineForm(form)
    end = form.index + form[0].length
  }
  return html + escapeHtml(text.slice(end))
}

/** The headings of a converted text, each without its tags but still escaped. */
export function listHeadings(html: string): { id: string; html: string }[] {
  return [...html.matchAll(/<h[23] id="([^"]+)">(.*?)<\/h[23]>/gs)].map(
    ([, id = '', content = '']) => ({ id, html: content.replace(/<[^>]+>/g, '') }),
  )
}

function inlineForm([, code, label = '', target = '', bold]: RegExpExecArray): string {
  if (code) return `<code>${escapeHtml(code)}</code>`
  if (bold) return `<strong>${escapeHtml(bold)}</strong>`
  if (!ALLOWED_TARGET.test(target)) return escapeHtml(label)
  return `<a href="${escapeHtml(target)}">${escapeHtml(label)}</a>`
}

/** Where it is wider than the page it scrolls, which not every browser lets the keyboard do by itself. */
const scrollBox = (label: string) => `tabindex="0" role="group" aria-label="${label}"`

function codeBlock(fence: string, lines: readonly string[]): string {
  const language = fence.replace(/[^a-zA-Z\d-]/g, '')
  const attribute = language && ` class="language-${language}"`
  return `<pre ${scrollBox('코드')}><code${attribute}>${escapeHtml(lines.join('\n'))}</code></pre>`
}

function table(head: string, rows: readonly string[]): string {
  const headCells = cellsOf(head).map((cell) => `<th scope="col">${cell}</th>`)
  const body = rows.map((row) => `<tr><td>${cellsOf(row).join('</td><td>')}</td></tr>`)
  return `<div class="qv-blog-table" ${scrollBox('표')}><table><thead><tr>${headCells.join('')}</tr></thead><tbody>${body.join('')}</tbody></table></div>`
}

function cellsOf(row: string): string[] {
  const cells = row.trim().replace(/^\|/, '').replace(/\|$/, '').split('|')
  return cells.map((cell) => blogInlineToHtml(cell.trim()))
}

function list(lines: readonly string[]): string {
  const items = lines.map((line) => `<li>${blogInlineToHtml(line.replace(LIST_MARKER, ''))}</li>`)
  return `<ul>${items.join('')}</ul>`
}
