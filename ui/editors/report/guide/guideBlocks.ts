/*
 * Prints the parsed HTML of a guide from top to bottom, moving report.y on as it goes. drawNodes
 * sets the gaps between siblings and hands each node to drawGuideNode, which picks the drawing by
 * element name. Sections go on to the structured blocks, whose plain variants come back to
 * drawNodes with a drawer that looks through wrappers. The span passed down tells a block its
 * horizontal room and gets narrower inside quotes.
 */
import { drawParagraph } from '../blocks/paragraph.ts'
import { type Alignment, drawBox, drawRule } from '../blocks/shapes.ts'
import type { PdfReportRenderer } from '../frame/PdfReportRenderer.ts'
import { sans } from '../page/fonts.ts'
import { MARGIN } from '../page/pageFormat.ts'
import { drawGuideList } from './guideList.ts'
import { indented, role, type Span } from './guideNodes.ts'
import type { Guide } from './guideReader.ts'
import { drawGuideTable } from './guideTable.ts'
import { drawGuideInlineBlock, GUIDE_BASE_STYLE } from './inlineText.ts'
import { drawGuidePreBlock } from './preBlock.ts'
import { drawStructuredCallout } from './structured/callout.ts'
import { drawStructuredCodeUrl } from './structured/codeUrl.ts'
import { drawStructuredListCards } from './structured/listCards.ts'
import { drawStructuredSummaryCards } from './structured/summaryCards.ts'

export function drawGuideHtml(report: PdfReportRenderer, { html, root }: Guide): void {
  if (root) drawNodes(report, root.childNodes, { x: MARGIN, width: report.width }, 16)
  // Its words with their markup are better than none.
  else drawParagraph(report, html, 17, 'muted')
}

const LOOSE_TEXT = { style: GUIDE_BASE_STYLE, lineHeight: 31 }

/**
 * The reserve covers the space before, one line and the 6 that a line needs below it: for h2 26 +
 * 38 + 6 = 70 of 80. A change to one of them has to keep this, or the first line may ask for more
 * room than was reserved, after the space and the rule are already placed.
 */
const HEADINGS = {
  h1: { before: 14, reserve: 72, lineHeight: 44, after: 20, style: sans(30, 900, 'text') },
  h2: { before: 26, reserve: 80, lineHeight: 38, after: 18, style: sans(24, 850, 'text') },
  h3: {
    before: 14,
    reserve: 52,
    lineHeight: 28,
    after: 10,
    style: { ...sans(15, 900, 'accent'), capitals: true },
  },
}

function drawNodes(
  report: PdfReportRenderer,
  nodes: Iterable<Node>,
  span: Span,
  gap: number,
  drawNode = drawGuideNode,
): void {
  for (const [index, node] of Array.from(nodes).entries()) {
    // The gap stands only between nodes; what a block needs after its end it adds itself. A node
    // that draws nothing still gets its gap.
    if (index > 0) report.y += gap
    drawNode(report, node, span)
  }
}

function drawGuideNode(report: PdfReportRenderer, node: Node, span: Span): void {
  if (!(node instanceof Element)) {
    drawGuideInlineBlock(report, [node], span, LOOSE_TEXT)
    return
  }
  const name = node.localName
  switch (name) {
    case 'section':
      drawStructuredGuideBlock(report, node, span)
      break
    case 'p': {
      const look = { style: GUIDE_BASE_STYLE, lineHeight: 35, alignment: guideAlignOf(node) }
      drawGuideInlineBlock(report, node.childNodes, span, look)
      report.y += 8
      break
    }
    case 'h1':
    case 'h2':
    case 'h3':
      // A heading must not be the last thing on a page, so it is tied to whatever is drawn next.
      // This also holds for a row of headings.
      report.keepWithNext(() => drawHeading(report, node, name, span))
      break
    case 'ul':
    case 'ol':
      drawGuideList(report, node, span)
      break
    case 'blockquote':
      drawGuideBlockquote(report, node, span)
      break
    case 'pre':
      drawGuidePreBlock(report, node.textContent, span)
      break
    case 'table':
      drawGuideTable(report, node)
      break
    case 'hr':
      report.ensureSpace(32)
      drawRule(report, span.x, report.y + 6, span.width, 'line')
      report.y += 34
      break
    default:
      // Unknown elements are printed as running text, with their children's inline styles but
      // without a block layout.
      drawGuideInlineBlock(report, node.childNodes, span, LOOSE_TEXT)
  }
}

function drawHeading(
  report: PdfReportRenderer,
  heading: Element,
  level: keyof typeof HEADINGS,
  span: Span,
): void {
  const { before, reserve, lineHeight, after, style } = HEADINGS[level]
  const alignment = guideAlignOf(heading)
  report.ensureSpace(reserve)
  report.y += before
  // Must follow the step down by 26: the rule then lies 14 below the old position and 12 above the
  // baseline of the heading.
  if (level === 'h2') drawRule(report, span.x, report.y - 12, span.width, 'softLine')
  drawGuideInlineBlock(report, heading.childNodes, span, { style, lineHeight, alignment })
  report.y += after
}

function guideAlignOf(element: Element): Alignment {
  const alignment = element.getAttribute('data-align')
  return alignment === 'center' || alignment === 'right' ? alignment : 'left'
}

/** Has a frame on each of its pages. */
function drawGuideBlockquote(report: PdfReportRenderer, quote: Element, span: Span): void {
  const padding = 30
  report.ensureSpace(106)
  // Only the padding is tied to what follows, so that the top of the frame and the first content
  // share a page. The answer remembers where the frame begins.
  const start = report.keepWithNext(() => {
    report.y += padding
  })
  drawNodes(report, quote.childNodes, indented(span, 22, 12), 6)
  // The frame is drawn after the content, since only now are its pages and its end known. The fill
  // covers just the bar of 7 on the left, so it does not hide the words.
  const pages = report.pages.slice(report.pages.lastIndexOf(start.page))
  for (const page of pages) {
    const y = page === start.page ? start.y : page.top - padding
    // A one-line paragraph in a quote that starts at 500 has its baseline at 530 and leaves
    // report.y at 573. The frame ends at 591, since the minimum height of 82 would give only 582,
    // and report.y goes on to 623. On earlier pages the frame runs to the end of the page's
    // content.
    const end = page === pages.at(-1) ? Math.max(report.y + 18, y + 82) : page.end
    // The frame may reach at most 16 below the bottom of the content, also where the minimum
    // height asks for more.
    const height = Math.min(end, report.bottom + 16) - y
    report.onPage(page, () => {
      drawBox(report, { x: span.x, y, width: 7, height }, { fill: 'accentSoft' })
      drawBox(report, { x: span.x + 7, y, width: span.width - 7, height }, { outline: 'line' })
    })
    if (page === pages.at(-1)) report.y = end + 32
  }
}

function drawStructuredGuideBlock(report: PdfReportRenderer, section: Element, span: Span): void {
  switch (section.getAttribute('data-text-block')) {
    case 'summary-cards':
      drawStructuredSummaryCards(report, section, span)
      break
    case 'info-cards':
      drawStructuredListCards(report, section, span, 'info')
      break
    case 'steps':
      drawStructuredListCards(report, section, span, 'step')
      break
    case 'callout':
      drawStructuredCallout(report, section, span)
      break
    case 'code-url':
      drawStructuredCodeUrl(report, section, span)
      break
    case 'table':
    case 'rich':
    case 'html-markup':
      // Takes the rich part if the section has one, so that other children of the section are not
      // printed; otherwise the section itself serves as the parent.
      drawStructuredGuideChildren(report, section.querySelector(role('rich')) ?? section, span)
      break
    default:
      drawStructuredGuideChildren(report, section, span)
      report.y += 10
  }
}

function drawStructuredGuideChildren(report: PdfReportRenderer, parent: Element, span: Span): void {
  // Blank text between the tags is dropped here, because it would print nothing and yet add a gap
  // of 7.
  const nodes = Array.from(parent.childNodes).filter(
    (node) => node instanceof Element || node.textContent?.trim(),
  )
  drawNodes(report, nodes, span, 7, drawStructuredChild)
}

/**
 * Wrappers are opened at any depth, so paragraphs and tables inside a div are drawn as blocks.
 * drawGuideNode would run them together as inline text.
 */
function drawStructuredChild(report: PdfReportRenderer, node: Node, span: Span): void {
  const isWrapper = node instanceof Element && node.matches('div, span[data-text-role]')
  if (isWrapper) drawStructuredGuideChildren(report, node, span)
  else drawGuideNode(report, node, span)
}
