/*
 * Turns a callout section of a guide into a coloured panel with a title, a body, a spelt-out link,
 * a round mark and an optional status pill. The texts are read from the element first, then
 * wrapped and stacked, because the panel's height follows from them. The frame and marks are drawn
 * last, in a callback that reads the cursor only when the panel calls it.
 */
import { translate } from '../../../../core/language/translate.ts'
import { drawPanel, stackRuns } from '../../blocks/panel.ts'
import { drawBox } from '../../blocks/shapes.ts'
import type { PdfReportRenderer } from '../../frame/PdfReportRenderer.ts'
import { sans } from '../../page/fonts.ts'
import type { Colour } from '../../page/palette.ts'
import { childOf, role, type Span, textOf } from '../guideNodes.ts'
import { drawPill, drawRoundMark, linkOf, linkTextOf, textRun } from './cardParts.ts'

type Tone = Readonly<Record<'outline' | 'fill' | 'accent', Colour>>

/**
 * Stands in when a section names no tone or one that TONES lacks.
 */
const PLAIN_TONE: Tone = { outline: '#aebcf5', fill: '#f6f7ff', accent: 'accent' }
const TONES: ReadonlyMap<string | null, Tone> = new Map([
  ['warning', { outline: '#f3c35e', fill: '#fff9e9', accent: '#9a6700' }],
  ['production', { outline: '#73c998', fill: '#f1fbf4', accent: '#167347' }],
  ['development', { outline: '#78a6fa', fill: '#f4f8ff', accent: '#2563eb' }],
])

const WIDEST_STATUS = 160

export function drawStructuredCallout(
  report: PdfReportRenderer,
  section: Element,
  span: Span,
): void {
  // A missing attribute gives null, which the map's key type admits and which finds nothing. The
  // accent is split off so that `frame` holds just the outline and fill for the box.
  const { accent, ...frame } = TONES.get(section.getAttribute('data-text-tone')) ?? PLAIN_TONE
  const header = childOf(section, role('callout-header'))
  const title = textOf(header?.querySelector('h3')) || translate('중요 안내')
  const status = textOf(header?.querySelector(role('status')))
  const [detail, link] = [childOf(section, role('detail')), linkOf(section)]
  // The detail is read on its own and put after the rest, parted by a blank line; filter drops
  // whichever is empty, so no stray gap remains.
  const texts = [textOf(section, [header, detail, link]), textOf(detail)]
  const body = texts.filter(Boolean).join('\n\n')

  const inner = { x: span.x + 24, width: span.width - 48 }
  // Estimates the pill at 16 per character plus 32, up to the widest: 4 characters reserve 96, and
  // 8 or more reserve 160. Without a status the title gets that room.
  const statusWidth = status ? Math.min(WIDEST_STATUS, 16 * status.length + 32) : 0
  // In a span of 600 the inner width is 552, so a status of 4 characters leaves the title 552 - 46
  // - 96 = 410. The floor of 180 keeps a narrow span from squeezing it to nothing.
  const besideStatus = { x: span.x + 66, width: Math.max(180, inner.width - 46 - statusWidth) }
  const content = stackRuns(45, [
    textRun(report, title, besideStatus, sans(16, 900, 'text'), 31),
    textRun(report, body, inner, sans(14, 600, 'muted'), 29, 18),
    textRun(report, linkTextOf(link), inner, sans(12, 800, accent), 25, 12),
  ])

  drawPanel(report, {
    height: content.height + 54,
    gap: 18,
    lines: content.lines,
    drawFrame: (height, isFirstPiece) => {
      const area = { ...span, y: report.y, height }
      drawBox(report, area, { ...frame, lineWidth: 1.5, radius: 14 })
      drawBox(report, { ...area, width: 6 }, { fill: accent, radius: 3 })
      // Every piece gets the frame and the accent strip, but the mark and the status belong beside
      // the title, which is in the first.
      if (!isFirstPiece) return
      const circle = { x: span.x + 22, y: area.y + 22, size: 30 }
      const pill = { right: span.x + span.width - 20, y: area.y + 23, mostWidth: WIDEST_STATUS }
      drawRoundMark(report, '!', circle, { fill: accent }, sans(13, 900, 'paper'))
      drawPill(report, status, pill, { background: 'paper', text: accent })
    },
  })
}
