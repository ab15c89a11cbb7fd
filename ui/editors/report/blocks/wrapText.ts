import type { TextMeasurer, TextStyle } from '../page/fonts.ts'
import { ELLIPSIS } from './textValues.ts'

interface Measuring {
  readonly measure: TextMeasurer
}

/** At least one line. A line break of the text shows as an empty line. */
export function wrapText(
  report: Measuring,
  text: string,
  width: number,
  style: TextStyle,
): string[] {
  return text.split(/\r?\n/).flatMap((source, index, sources) => {
    if (!source.trim()) return ['']
    const lines = wrapLine(report, source, width, style)
    return index < sources.length - 1 ? [...lines, ''] : lines
  })
}

/** For code, whose lines follow each other without a gap. */
export function wrapCode(
  report: Measuring,
  text: string,
  width: number,
  style: TextStyle,
): string[] {
  return text.split(/\r?\n/).flatMap((source) => wrapText(report, source, width, style))
}

/** A text that is too long loses its empty lines first, and then its end. */
export function wrapAtMost(
  report: Measuring,
  most: number,
  text: string,
  width: number,
  style: TextStyle,
): string[] {
  const lines = wrapText(report, text, width, style)
  if (lines.length <= most) return lines
  const filled = lines.filter(Boolean)
  // Of "↳ aVeryLongName" the first line is only the arrow.
  if (most === 1 && filled.length > 1) {
    return [endWithEllipsis(report, filled.slice(0, 2).join(' '), width, style)]
  }
  return keepLines(report, most, filled, width, style)
}

/** The last line kept says that more followed. */
export function keepLines(
  report: Measuring,
  most: number,
  lines: readonly string[],
  width: number,
  style: TextStyle,
): string[] {
  const kept = lines.slice(0, most)
  if (lines.length <= most) return kept
  return kept.with(-1, endWithEllipsis(report, kept.at(-1) ?? '', width, style))
}

/** The pieces of a word that is wider than its line; each has at least one character. */
export function splitLongWord(
  report: Measuring,
  word: string,
  width: number,
  style: TextStyle,
): string[] {
  if (report.measure(word, style) <= width) return [word]
  const pieces: string[] = []
  let piece = ''
  for (const character of word) {
    if (piece && report.measure(piece + character, style) > width) {
      pieces.push(piece)
      piece = ''
    }
    piece += character
  }
  return [...pieces, piece]
}

function wrapLine(report: Measuring, source: string, width: number, style: TextStyle): string[] {
  const lines: string[] = []
  let line = ''
  for (const [run] of source.matchAll(/\s+|\S+/g)) {
    if (report.measure(line + run, style) <= width) {
      line += run
      continue
    }
    if (line) lines.push(line.trimEnd())
    const pieces = splitLongWord(report, run.trimStart(), width, style)
    line = pieces.pop() ?? ''
    for (const piece of pieces) lines.push(piece)
  }
  if (line) lines.push(line.trimEnd())
  return lines
}

function endWithEllipsis(report: Measuring, line: string, width: number, style: TextStyle): string {
  const characters = Array.from(line)
  const marked = () => characters.join('').trimEnd() + ELLIPSIS
  while (characters.length > 0 && report.measure(marked(), style) > width) characters.pop()
  return marked()
}
