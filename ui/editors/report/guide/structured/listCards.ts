/*
 * Draws the info or step cards of a guide section, each with a numbered circle, a title, a
 * description, a link and a tag. Cards are read and laid out first, which settles their heights,
 * and drawCardRows then places them. The kind picks the colours and the default title, and steps
 * alone may stand in two columns or be joined by connectors.
 */
import { translate } from '../../../../core/language/translate.ts'
import { stackRuns } from '../../blocks/panel.ts'
import type { PdfReportRenderer } from '../../frame/PdfReportRenderer.ts'
import { sans } from '../../page/fonts.ts'
import type { Span } from '../guideNodes.ts'
import {
  CARD_GAP,
  type Card,
  cardSpan,
  drawCardRows,
  drawPill,
  drawRoundMark,
  type LaidOutCard,
  structuredCardsOf,
  textRun,
} from './cardParts.ts'

const KINDS = {
  info: { untitled: '안내 항목', fill: 'panel', badge: { fill: 'accent' }, index: 'paper' },
  step: {
    untitled: '단계',
    fill: 'paper',
    badge: { fill: 'paper', outline: 'accent', lineWidth: 1.5 },
    index: 'accent',
  },
} as const

type Kind = keyof typeof KINDS

const WIDEST_TAG = 150

export function drawStructuredListCards(
  report: PdfReportRenderer,
  section: Element,
  span: Span,
  kind: Kind,
): void {
  const cards = structuredCardsOf(section, kind)
  const isHorizontal = kind === 'step' && section.getAttribute('data-text-layout') === 'horizontal'
  // A lone step keeps the full width even when a horizontal layout is asked for.
  const columns = isHorizontal && cards.length > 1 ? 2 : 1
  const laidOut = cards.map((card, position) => {
    // Connectors run downwards, so they make sense only where steps stand in one column, and the
    // first step has none above it.
    const followsStep = kind === 'step' && columns === 1 && position > 0
    return layoutCard(report, card, cardSpan(span, columns, position), kind, followsStep)
  })
  drawCardRows(report, laidOut, columns, { fill: KINDS[kind].fill, outline: 'line' })
}

function layoutCard(
  report: PdfReportRenderer,
  card: Card,
  span: Span,
  kind: Kind,
  followsStep: boolean,
): LaidOutCard {
  const { untitled, badge, index } = KINDS[kind]
  // The text starts 72 in, to the right of the circle that spans 22 to 54, and ends 14 before the
  // card's edge.
  const inner = { x: span.x + 72, width: span.width - 86 }
  // Room is estimated per character, up to the widest: 5 characters reserve 110, and 8 would need
  // 158 but get 150.
  const tagWidth = card.tag ? Math.min(WIDEST_TAG, 16 * card.tag.length + 30) : 0
  const besideTag = { ...inner, width: Math.max(120, inner.width - tagWidth) }
  const content = stackRuns(47, [
    textRun(report, card.title || translate(untitled), besideTag, sans(16, 900, 'text'), 31),
    textRun(report, card.description, inner, sans(14, 600, 'muted'), 29, 10),
    textRun(report, card.linkText, inner, sans(12, 800, 'accent'), 25, 12),
  ])
  return {
    span,
    height: Math.max(118, content.height + 54),
    lines: content.lines,
    drawMarks: () => {
      const y = report.y + 24
      const pill = { right: span.x + span.width - 18, y, mostWidth: WIDEST_TAG }
      // Asked while drawing, because only then is it known whether the card starts a page, where
      // no earlier step stands above it. The 38 is the middle of the circle: 22 plus half of 32.
      if (followsStep && !report.isAtPageTop) drawConnector(report, span.x + 38)
      drawRoundMark(
        report,
        card.index,
        { x: span.x + 22, y, size: 32 },
        badge,
        sans(12, 900, index),
      )
      drawPill(report, card.tag, pill, { background: 'accentSoft', text: 'accent' })
    },
  }
}

function drawConnector(report: PdfReportRenderer, x: number): void {
  // Starts one gap above the card and ends at its top edge, bridging the space that drawCardRows
  // leaves between rows.
  const y = report.y - CARD_GAP
  report.draw({ kind: 'line', x, y, width: 0, height: CARD_GAP, colour: 'line', lineWidth: 2 })
}
