import { drawText } from '../blocks/shapes.ts'
import type { PdfReportRenderer } from '../frame/PdfReportRenderer.ts'
import { sans } from '../page/fonts.ts'
import { childrenOf, indented, type Span } from './guideNodes.ts'
import { drawGuideTable } from './guideTable.ts'
import { drawGuideInlineBlock, GUIDE_BASE_STYLE, LINE_RESERVE } from './inlineText.ts'

const ITEM = { style: GUIDE_BASE_STYLE, lineHeight: 34 }
const MARKER = sans(17, 800, 'accent')
const INDENT = 32

export function drawGuideList(report: PdfReportRenderer, list: Element, span: Span): void {
  const items = childrenOf(list, 'li')
  const isOrdered = list.localName === 'ol'
  // The indent has room for one digit; each further one pushes all items to the right.
  const furtherDigits = isOrdered ? String(items.length).length - 1 : 0
  const indent = INDENT + furtherDigits * report.measure('0', MARKER)
  for (const [index, item] of items.entries()) {
    if (index > 0) report.y += 8
    report.ensureSpace(ITEM.lineHeight + LINE_RESERVE)
    drawText(report, isOrdered ? `${index + 1}.` : '•', span.x + 2, report.y, MARKER)
    drawItem(report, item, span, indent)
  }
  report.y += 10
}

/** Its text first, then the lists and tables in it. */
function drawItem(report: PdfReportRenderer, item: Element, span: Span, indent: number): void {
  const blocks = childrenOf(item, 'ul, ol, table')
  const isBlock = new Set<Node>(blocks)
  // An empty copy stands for each block, so that the words around it stay apart.
  const text = Array.from(item.childNodes, (node) =>
    isBlock.has(node) ? node.cloneNode(false) : node,
  )
  const besideMarker = { x: span.x + indent, width: span.width - indent }
  if (!drawGuideInlineBlock(report, text, besideMarker, ITEM)) report.y += ITEM.lineHeight
  for (const block of blocks) {
    if (block.localName === 'table') drawGuideTable(report, block)
    else drawGuideList(report, block, indented(span, indent))
  }
}
