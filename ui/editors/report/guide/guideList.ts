/*
 * Prints lists, with a marker for each item and the item's content indented beside it. drawItem
 * gathers inline nodes until a nested list, table or code sample interrupts them, draws the
 * gathered text and then the block. Nested lists come back to drawGuideList with the narrower
 * span.
 */
import { firstNumberOf } from '../../../model/guide/elements.ts'
import { drawText } from '../blocks/shapes.ts'
import type { PdfReportRenderer } from '../frame/PdfReportRenderer.ts'
import { sans } from '../page/fonts.ts'
import { childrenOf, indented, type Span } from './guideNodes.ts'
import { drawGuideTable } from './guideTable.ts'
import { drawGuideInlineBlock, GUIDE_BASE_STYLE, LINE_RESERVE } from './inlineText.ts'
import { drawGuidePreBlock } from './preBlock.ts'

const ITEM = { style: GUIDE_BASE_STYLE, lineHeight: 34 }
const MARKER = sans(17, 800, 'accent')
const INDENT = 32
const ASCENT = 16

export function drawGuideList(report: PdfReportRenderer, list: Element, span: Span): void {
  const items = childrenOf(list, 'li')
  const isOrdered = list.localName === 'ol'
  // The indent has room for one digit; each further one pushes all items to the right.
  const firstNumber = firstNumberOf(list)
  // The last number is the longest: 100 items from 1 end at 100 and need two further digits, two
  // items from 9 end at 10 and need one.
  const furtherDigits = isOrdered ? String(firstNumber + items.length - 1).length - 1 : 0
  const indent = INDENT + furtherDigits * report.measure('0', MARKER)
  for (const [index, item] of items.entries()) {
    if (index > 0) report.y += 8
    report.ensureSpace(ITEM.lineHeight + LINE_RESERVE)
    const marker = isOrdered ? `${firstNumber + index}.` : '•'
    // Drawing the marker leaves report.y alone, so the first line of the item lands on the same
    // baseline.
    report.keepWithNext(() => drawText(report, marker, span.x + 2, report.y, MARKER))
    drawItem(report, item, span, indent)
  }
  report.y += 10
}

/** Its first text stands beside the marker. */
function drawItem(report: PdfReportRenderer, item: Element, span: Span, indent: number): void {
  const inside = indented(span, indent)
  // Unlike the span for nested blocks, this one is indented even when it is narrow already, or the
  // text would run over its marker.
  const besideMarker = { x: span.x + indent, width: span.width - indent }
  let [text, isBegun]: [Node[], boolean] = [[], false]
  const drawItemText = () => {
    const isDrawn = drawGuideInlineBlock(report, text, besideMarker, ITEM)
    // An item that begins with a nested block has no text beside its marker. Going down a line
    // keeps that block from being drawn over the marker.
    if (!isDrawn && !isBegun) report.y += ITEM.lineHeight
    isBegun = true
    text = []
  }
  for (const node of item.childNodes) {
    if (node instanceof Element && node.matches('ul, ol, table, pre')) {
      drawItemText()
      drawBlock(report, node, inside)
    } else {
      text.push(node)
    }
  }
  // Draws what follows the last block, and gives an empty item its line.
  if (text.length > 0 || !isBegun) drawItemText()
}

function drawBlock(report: PdfReportRenderer, block: Element, span: Span): void {
  if (block.matches('ul, ol')) {
    drawGuideList(report, block, span)
    return
  }
  // A box begins at its top, but the next line at its baseline.
  report.y -= ASCENT
  if (block.localName === 'table') drawGuideTable(report, block)
  else drawGuidePreBlock(report, block.textContent, span)
  report.y += ASCENT
}
