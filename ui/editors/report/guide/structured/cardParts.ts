/*
 * Holds what the structured guide sections share: reading cards out of the document, placing them
 * in columns, and drawing rows, marks and pills. A section's cards become plain texts first, and
 * the caller lays each one out into lines, a height and a function for its marks. drawCardRows
 * then draws those row by row, so nothing about a card's position down the page is fixed before
 * its row is drawn.
 */
import { drawLabel } from '../../blocks/label.ts'
import { drawPanel, type PanelLine, type TextRun } from '../../blocks/panel.ts'
import { drawBox } from '../../blocks/shapes.ts'
import { truncateText } from '../../blocks/textValues.ts'
import { wrapLines } from '../../blocks/wrapText.ts'
import type { PdfReportRenderer } from '../../frame/PdfReportRenderer.ts'
import type { Area, BoxLook, Point } from '../../page/drawing.ts'
import { sans, type TextStyle } from '../../page/fonts.ts'
import type { BadgeColours } from '../../page/palette.ts'
import { childOf, childrenOf, role, type Span, textOf } from '../guideNodes.ts'

export interface Card {
  readonly index: string
  readonly title: string
  readonly description: string
  readonly tag: string
  readonly linkText: string
}

/**
 * Everything about a card but its vertical place. Its marks are a function because they depend on
 * `report.y`, which is known only once the row is drawn.
 */
export interface LaidOutCard {
  readonly span: Span
  readonly height: number
  readonly lines: readonly PanelLine[]
  /** Badge and pill, with the cursor at the top of the card. */
  drawMarks(): void
}

/**
 * Serves both between columns and between rows; the connector between steps is also this long, so
 * it follows any change here.
 */
export const CARD_GAP = 16

export function structuredCardsOf(section: Element, kind: 'summary' | 'info' | 'step'): Card[] {
  return childrenOf(section, `[data-text-card="${kind}"]`).map(structuredCardOf)
}

function structuredCardOf(card: Element, position: number): Card {
  // A card without a body element is read as its own body.
  const body = childOf(card, role('body')) ?? card
  const [index, icon] = [childOf(card, role('index')), childOf(card, role('icon'))]
  const [title, tag, link] = [childOf(body, 'h3'), childOf(body, role('tag')), linkOf(body)]
  // An index that is missing or empty becomes the card's place counted from one, so the third card
  // shows 3.
  return {
    index: textOf(index) || String(position + 1),
    title: textOf(title),
    description: textOf(body, [index, icon, title, tag, link]),
    tag: textOf(tag),
    linkText: linkTextOf(link),
  }
}

export function linkOf(parent: Element): Element | null {
  return parent.querySelector(`a${role('link')}`)
}

/** Paper cannot be clicked, so the address is spelt out. */
export function linkTextOf(link: Element | null): string {
  // The set shows a link whose text is its own address just once. Empty or missing parts are
  // dropped, so no link at all gives an empty string.
  const parts = new Set([textOf(link), link?.getAttribute('href')?.trim()])
  return [...parts].filter(Boolean).join(' · ')
}

/** The place of a card among others that fill rows of so many columns. */
export function cardSpan(span: Span, columns: number, position: number): Span {
  // With a width of 632 and 3 columns each card is (632 - 32) / 3 = 200 wide. Position 4 falls in
  // column 4 % 3 = 1 and starts 216 from the left.
  const width = (span.width - CARD_GAP * (columns - 1)) / columns
  return { x: span.x + (position % columns) * (width + CARD_GAP), width }
}

/** All cards of a row are as tall as its tallest. */
export function drawCardRows(
  report: PdfReportRenderer,
  cards: readonly LaidOutCard[],
  columns: number,
  look: BoxLook,
): void {
  // The last row may hold fewer cards, which keep their column width. A row is one panel, so its
  // cards share their height and are split together.
  for (let first = 0; first < cards.length; first += columns) {
    const row = cards.slice(first, first + columns)
    drawPanel(report, {
      height: Math.max(...row.map(({ height }) => height)),
      gap: CARD_GAP,
      lines: row.flatMap(({ lines }) => lines),
      drawFrame: (height, isFirstPiece) => {
        for (const card of row) {
          drawBox(report, { ...card.span, y: report.y, height }, { ...look, radius: 14 })
          // After the box, so that the marks lie on its fill, and only once for a row drawn in
          // several pieces.
          if (isFirstPiece) card.drawMarks()
        }
      },
    })
  }
  if (cards.length > 0) report.y += 4
}

/** An empty text has no lines. */
export function textRun(
  report: PdfReportRenderer,
  text: string,
  { x, width }: Span,
  style: TextStyle,
  lineHeight: number,
  spaceBefore = 0,
): TextRun {
  const lines = text ? wrapLines(report, text, width, style) : []
  return { spaceBefore, lines, x, lineHeight, style }
}

/** A sign or a number in a circle. */
export function drawRoundMark(
  report: PdfReportRenderer,
  text: string,
  { x, y, size }: Point & { readonly size: number },
  look: BoxLook,
  style: TextStyle,
): void {
  // Takes `x` and `y` as the corner of the circle and works out the middle for the label, which
  // sits 6 lower: a size of 30 at y 100 gives 121.
  const place = { x: x + size / 2, y: y + size / 2 + 6, width: size - 4 }
  drawBox(report, { x, y, width: size, height: size }, { ...look, radius: size / 2 })
  drawLabel(report, text, place, style, 'center')
}

export function drawPill(
  report: PdfReportRenderer,
  text: string,
  { right, y, mostWidth }: Readonly<Record<'right' | 'y' | 'mostWidth', number>>,
  colours: BadgeColours,
): void {
  // Callers pass the text on unchecked, so a card without a tag relies on this.
  if (!text) return
  const style = sans(11, 900, colours.text)
  // The pill is anchored at its right edge and grows to the left with its text, as far as
  // `mostWidth`.
  const width = Math.min(mostWidth, report.measure(text, style) + 24)
  const area: Area = { x: right - width, y, width, height: 28 }
  const place = { x: right - width / 2, y: y + 19, width: width - 16 }
  drawBox(report, area, { fill: colours.background, radius: 14 })
  drawLabel(report, truncateText(text, 18), place, style, 'center')
}
