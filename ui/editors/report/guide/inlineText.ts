/*
 * Sets running text with mixed styles into lines. The nodes are first flattened into segments of
 * text with one style each, then cut into words and spaces that fill lines up to the width, and
 * finally drawn token by token. Width is measured once per token during layout and used again for
 * alignment, chips and underlines. report.y is the baseline of the next line throughout.
 */
import { type Alignment, drawBox, drawRule, drawText, SHARE_ON_LEFT } from '../blocks/shapes.ts'
import { splitLongWord } from '../blocks/wrapText.ts'
import type { PdfReportRenderer } from '../frame/PdfReportRenderer.ts'
import { sans, type TextStyle } from '../page/fonts.ts'
import { isGuideBlockElement, type Span } from './guideNodes.ts'

export interface InlineStyle extends TextStyle {
  readonly underline?: boolean
  readonly capitals?: boolean
}

export interface InlineLook {
  readonly style: InlineStyle
  readonly lineHeight: number
  readonly alignment?: Alignment
}

export const GUIDE_BASE_STYLE: InlineStyle = sans(17, 500, 'muted')

/** What a line needs below its baseline, besides its height. */
export const LINE_RESERVE = 6

/** Answers whether there was anything to draw. */
export function drawGuideInlineBlock(
  report: PdfReportRenderer,
  nodes: Iterable<Node>,
  span: Span,
  { style, lineHeight, alignment = 'left' }: InlineLook,
): boolean {
  const segments = Array.from(nodes).flatMap((node) => collectGuideInlineSegments(node, style))
  // Callers rely on this answer: blank content leaves report.y untouched, and a list item then
  // makes room for its marker itself.
  if (segments.every((segment) => segment === BLOCK_EDGE || !segment.text.trim())) return false
  for (const line of layoutGuideInlineSegments(report, segments, span.width)) {
    report.ensureSpace(lineHeight + LINE_RESERVE)
    // The free width is shared out by alignment. A centred line of 24 in a span of 1100 from 70
    // begins at 70 + 1076 / 2 = 608.
    let x = span.x + (span.width - line.width) * SHARE_ON_LEFT[alignment]
    for (const token of line.tokens) {
      if (token.text !== ' ') drawToken(report, token, x)
      x += token.width
    }
    report.y += lineHeight
  }
  return true
}

/** Ends a line that has begun, so that two paragraphs of a list item stay two. */
const BLOCK_EDGE = 'block edge'

interface StyledText {
  readonly text: string
  readonly style: InlineStyle
}

type Segment = StyledText | typeof BLOCK_EDGE

interface Token extends StyledText {
  readonly width: number
}

interface Line {
  readonly tokens: Token[]
  width: number
}

function collectGuideInlineSegments(node: Node, style: InlineStyle): Segment[] {
  const styled = (text: string, look: InlineStyle): Segment[] => [
    { text: style.capitals ? text.toUpperCase() : text, style: look },
  ]
  // Line breaks in the source count as spaces, so "\n" reaches the layout only from a br or from
  // code.
  if (node instanceof Text) return styled(node.data.replace(/[ \t\r\n]+/g, ' '), style)
  if (!(node instanceof Element)) return []
  if (node.localName === 'br') return styled('\n', style)
  const inner = styleInside(node, style)
  // Code keeps its text as it is, including line breaks, and elements inside it lose their own
  // styles.
  if (node.localName === 'code') return styled(node.textContent, inner)
  const segments = Array.from(node.childNodes).flatMap((child) =>
    collectGuideInlineSegments(child, inner),
  )
  return isGuideBlockElement(node) ? [BLOCK_EDGE, ...segments, BLOCK_EDGE] : segments
}

function styleInside(element: Element, style: InlineStyle): InlineStyle {
  switch (element.localName) {
    case 'strong':
      // Never makes text lighter: in a heading of weight 900 bold words stay at 900, in a
      // paragraph of 500 they get 800.
      return { ...style, weight: Math.max(style.weight, 800), colour: 'text' }
    case 'em':
      return { ...style, italic: true, colour: 'text' }
    case 'u':
      return { ...style, underline: true }
    case 'a':
      return { ...style, weight: Math.max(style.weight, 700), colour: 'accent', underline: true }
    case 'span':
      // Works on the inherited size: from 24, small gives 21 and large 27. Nested spans multiply.
      return { ...style, size: guideInlineFontSize(element, style.size) }
    case 'code': {
      const size = Math.max(12, Math.round(0.9 * style.size))
      return { ...style, family: 'mono', size, weight: 700, colour: 'text' }
    }
    default:
      return style
  }
}

function guideInlineFontSize(span: Element, size: number): number {
  const step = span.getAttribute('data-size')
  if (step === 'small') return Math.round(0.88 * size)
  return step === 'large' ? Math.round(1.13 * size) : size
}

function layoutGuideInlineSegments(
  report: PdfReportRenderer,
  segments: readonly Segment[],
  mostWidth: number,
): Line[] {
  const lines: Line[] = []
  let line: Line = { tokens: [], width: 0 }
  const hasBegun = () => line.tokens.length > 0
  const endLine = () => {
    lines.push(line)
    line = { tokens: [], width: 0 }
  }
  const add = (text: string, style: InlineStyle) => {
    const width = report.measure(text, style)
    // A token that does not fit begins the next line. On an empty line it is placed regardless, so
    // no empty line is made for it.
    if (hasBegun() && line.width + width > mostWidth) endLine()
    // Has to come after the check above: a space that no longer fits ends the line and is then
    // dropped, so no line begins with a space.
    if (text === ' ' && !hasBegun()) return
    line.tokens.push({ text, style, width })
    line.width += width
  }

  for (const segment of segments) {
    if (segment === BLOCK_EDGE) {
      // Only a line with content is ended, so edges that meet leave no empty line between two
      // paragraphs. A "\n" below ends the line in any case: two in a row give an empty line, while
      // one after the last word adds nothing.
      if (hasBegun()) endLine()
      continue
    }
    const { text, style } = segment
    for (const [piece] of text.matchAll(/\n|\s+|\S+/g)) {
      if (piece === '\n') endLine()
      else if (!piece.trim()) add(' ', style)
      else for (const part of splitLongWord(report, piece, mostWidth, style)) add(part, style)
    }
  }
  if (hasBegun()) endLine()
  return lines
}

function drawToken(report: PdfReportRenderer, { text, style, width }: Token, x: number): void {
  const { y } = report
  if (style.family === 'mono') {
    // Reaches 4 beyond the text on each side: with size 22 and a baseline at 500 it goes from 474
    // to 504. It is drawn before the text, which its fill would cover otherwise. Code of several
    // words gets a chip for each word.
    const chip = { x: x - 4, y: y - style.size - 4, width: width + 8, height: style.size + 8 }
    drawBox(report, chip, { fill: 'panelStrong', outline: 'line', radius: 6 })
  }
  drawText(report, text, x, y, style)
  if (style.underline) drawRule(report, x, y + 4, width, style.colour, 1.2)
}
