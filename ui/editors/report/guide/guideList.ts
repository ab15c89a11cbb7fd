import { shrinkToFit } from '../blocks/label.ts'
import { drawText } from '../blocks/shapes.ts'
import type { PdfReportRenderer } from '../frame/PdfReportRenderer.ts'
import { sans } from '../page/fonts.ts'
import { childrenOf, indented, type Span } from './guideNodes.ts'
import { drawGuideTable } from './guideTable.ts'
import { drawGuideInlineBlock, GUIDE_BASE_STYLE, LINE_RESERVE } from './inlineText.ts'

const ITEM = { style: GUIDE_BASE_STYLE, lineHeight: 34 }
const INDENT = 32

export function drawGuideList(report: PdfReportRenderer, list: Element, span: Span): void {
  for (const [index, item] of childrenOf(list, 'li').entries()) {
    if (index > 0) report.y += 8
    report.ensureSpace(ITEM.lineHeight + LINE_RESERVE)
    const marker = list.localName === 'ol' ? `${index + 1}.` : '•'
    const style = shrinkToFit(report, marker, INDENT - 4, sans(17, 800, 'accent'))
    drawText(report, marker, span.x + 2, report.y, style)
    drawItem(report, item, span)
  }
  report.y += 10
}

/** Its text first, then the lists and tables in it. */
function drawItem(report: PdfReportRenderer, item: Element, span: Span): void {
  const blocks = childrenOf(item, 'ul, ol, table')
  const isBlock = new Set<Node>(blocks)
  // An empty copy stands for each block, so that the words around it stay apart.
  const text = Array.from(item.childNodes, (node) =>
    isBlock.has(node) ? node.cloneNode(false) : node,
  )
  const besideMarker = { x: span.x + INDENT, width: span.width - INDENT }
  if (!drawGuideInlineBlock(report, text, besideMarker, ITEM)) report.y += ITEM.lineHeight
  for (const block of blocks) {
    if (block.localName === 'table') drawGuideTable(report, block)
    else drawGuideList(report, block, indented(span, INDENT))
  }
}
