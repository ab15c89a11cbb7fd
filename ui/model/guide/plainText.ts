import { safeLinkUrl } from '../../../contract/guide/safeLinkUrl.ts'
import { firstNumberOf } from './elements.ts'
import { normalizeGuideHtml } from './guideHtml.ts'
import { parseGuideHtml } from './parseGuideHtml.ts'
import type { GuideHtmlOptions } from './sanitize.ts'

const BLOCK_NAMES = new Set([
  'section',
  'div',
  'hr',
  'h1',
  'h2',
  'h3',
  'p',
  'blockquote',
  'ul',
  'ol',
  'pre',
  'table',
])

/** The guide as lines of text; tables and the marks of structured blocks have none. */
export function guideHtmlToPlainText(
  text: string | null | undefined,
  options: GuideHtmlOptions = {},
): string {
  const html = normalizeGuideHtml(text, options)
  const container = parseGuideHtml(html)
  if (!container) return html
  const lines = linesWithin(container).map((line) => line.trimEnd())
  return lines.filter(Boolean).join('\n').trim()
}

function linesOfBlock(block: Element): string[] {
  switch (block.localName) {
    case 'section':
    case 'div':
      return Array.from(block.children).flatMap((child) =>
        BLOCK_NAMES.has(child.localName) ? linesOfBlock(child) : [],
      )
    case 'ul':
      return itemLines(block, () => '- ')
    case 'ol':
      return itemLines(block, (index) => `${firstNumberOf(block) + index}. `)
    case 'pre':
      return block.textContent.replace(/\n+$/, '').split('\n')
    case 'table':
      return []
    default:
      return linesWithin(block)
  }
}

function itemLines(list: Element, marker: (index: number) => string): string[] {
  return Array.from(list.children).flatMap((item, index) =>
    linesWithin(item).map((line) => marker(index) + line),
  )
}

/** The lines of the blocks in an element and of the text that stands beside them. */
function linesWithin(parent: Element): string[] {
  const lines: string[] = []
  let inlineText = ''
  const endText = () => {
    lines.push(
      ...inlineText
        .split('\n')
        .map((line) => line.trim())
        .filter(Boolean),
    )
    inlineText = ''
  }
  for (const node of parent.childNodes) {
    if (node instanceof Element && BLOCK_NAMES.has(node.localName)) {
      endText()
      lines.push(...linesOfBlock(node))
    } else {
      inlineText += textOfInline(node)
    }
  }
  endText()
  return lines
}

function textOfInline(node: Node): string {
  if (!(node instanceof Element)) return node.textContent ?? ''
  if (node.localName === 'br') return '\n'
  const text = Array.from(node.childNodes, textOfInline).join('')
  const url = node.localName === 'a' ? safeLinkUrl(node.getAttribute('href')) : ''
  return url && url !== text.trim() ? `${text} (${url})` : text
}
