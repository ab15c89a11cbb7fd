import type { PdfReportRenderer } from '../frame/PdfReportRenderer.ts'
import type { Point } from '../page/drawing.ts'
import type { TextStyle } from '../page/fonts.ts'
import { drawText } from './shapes.ts'

/** Framed text: a callout, a code sample, a row of cards. */
export interface Panel {
  readonly height: number
  /** What stays free below it. */
  readonly gap: number
  readonly lines: readonly PanelLine[]
  /** At the cursor. Marks and pills belong to the first piece only. */
  drawFrame(height: number, isFirstPiece: boolean): void
}

/** `y` counts from the top of the panel. */
export interface PanelLine extends Point {
  readonly text: string
  readonly style: TextStyle
}

export interface TextRun {
  /** Left out with the lines, where there are none. */
  readonly spaceBefore: number
  readonly lines: readonly string[]
  readonly x: number
  readonly lineHeight: number
  readonly style: TextStyle
}

/** The runs one below the other, and the height that they take together. */
export function stackRuns(firstBaseline: number, runs: readonly TextRun[]) {
  const placed: PanelLine[] = []
  let height = 0
  for (const { spaceBefore, lines, x, lineHeight, style } of runs) {
    if (lines.length > 0) height += spaceBefore
    for (const text of lines) {
      placed.push({ text, x, y: firstBaseline + height, style })
      height += lineHeight
    }
  }
  return { lines: placed, height }
}

const SMALLEST_PIECE = 200
/** Above the first baseline and below the last one, where a panel is cut. */
const CUT_PADDING = { top: 40, bottom: 24 }

/** Stays in one piece if any page can hold it; else it goes on in another frame. */
export function drawPanel(report: PdfReportRenderer, panel: Panel): void {
  const { height, gap } = panel
  report.ensureSpace(report.fitsNewPage(height + gap) ? height + gap : SMALLEST_PIECE)
  let remaining = panel.lines.toSorted((first, second) => first.y - second.y)
  // How much of the panel lies above the current piece.
  let passed = 0
  for (;;) {
    const room = report.bottom - report.y - gap
    const isBeyond = ({ y }: PanelLine) => y - passed + CUT_PADDING.bottom > room
    const next = height - passed > room ? remaining.find(isBeyond) : undefined
    const pieceHeight = Math.min(height - passed, room)
    panel.drawFrame(pieceHeight, passed === 0)
    for (const line of remaining) {
      if (line === next) break
      drawText(report, line.text, line.x, report.y + line.y - passed, line.style)
    }
    report.y += pieceHeight + gap
    if (!next) return
    remaining = remaining.slice(remaining.indexOf(next))
    passed = next.y - CUT_PADDING.top
    report.addPage()
  }
}
