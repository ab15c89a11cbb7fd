/*
 * Draws the summary cards of a guide section in up to three columns, or below each other when a
 * card would get too tall. The cards are laid out once to learn their heights and again for the
 * columns chosen. Drawing starts only after that, so the trial leaves nothing on the page.
 */
import { translate } from '../../../../core/language/translate.ts'
import { stackRuns } from '../../blocks/panel.ts'
import { PANEL } from '../../blocks/shapes.ts'
import type { PdfReportRenderer } from '../../frame/PdfReportRenderer.ts'
import { sans } from '../../page/fonts.ts'
import type { Span } from '../guideNodes.ts'
import {
  type Card,
  cardSpan,
  drawCardRows,
  drawRoundMark,
  type LaidOutCard,
  structuredCardsOf,
  textRun,
} from './cardParts.ts'

/** One taller card puts all of them below each other. */
const TALLEST_IN_COLUMNS = 440

export function drawStructuredSummaryCards(
  report: PdfReportRenderer,
  section: Element,
  span: Span,
): void {
  const cards = structuredCardsOf(section, 'summary')
  const layoutIn = (columns: number) =>
    cards.map((card, position) => layoutCard(report, card, cardSpan(span, columns, position)))
  // No cards give 0 columns, but then no span is computed and the loop in drawCardRows never runs.
  const wished = Math.min(3, cards.length)
  const columns = layoutIn(wished).some(({ height }) => height > TALLEST_IN_COLUMNS) ? 1 : wished
  // Laid out anew, since a change to one column widens the cards and so alters their line breaks
  // and heights.
  drawCardRows(report, layoutIn(columns), columns, PANEL)
}

function layoutCard(report: PdfReportRenderer, card: Card, span: Span): LaidOutCard {
  const inner = { x: span.x + 20, width: span.width - 40 }
  const content = stackRuns(78, [
    textRun(report, card.title || translate('요약'), inner, sans(15, 900, 'text'), 30),
    textRun(report, card.description, inner, sans(13, 600, 'muted'), 27, 10),
  ])
  return {
    span,
    height: Math.max(132, content.height + 92),
    lines: content.lines,
    drawMarks: () => {
      const circle = { x: inner.x, y: report.y + 20, size: 30 }
      drawRoundMark(report, '✦', circle, { fill: 'accentSoft' }, sans(13, 900, 'accent'))
    },
  }
}
