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

/** For code and typed lines, which follow each other without a gap. */
export function wrapLines(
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
  const characters = Array.from(word)
  const pieces: string[] = []
  for (let next = 0; next < characters.length; ) {
    const { line, end } = fillLine(
      report,
      characters[next] ?? '',
      characters,
      next + 1,
      width,
      style,
    )
    pieces.push(line)
    next = end
  }
  return pieces
}

function wrapLine(report: Measuring, source: string, width: number, style: TextStyle): string[] {
  const runs = source.match(/\s+|\S+/g) ?? []
  const lines: string[] = []
  let beginning = ''
  for (let next = 0; ; ) {
    const { line, end } = fillLine(report, beginning, runs, next, width, style)
    if (line) lines.push(line.trimEnd())
    const overflow = runs[end]
    if (overflow === undefined) return lines
    const pieces = splitLongWord(report, overflow.trimStart(), width, style)
    beginning = pieces.pop() ?? ''
    for (const piece of pieces) lines.push(piece)
    next = end + 1
  }
}

/**
 * Adds parts from `first` on while they fit. Their own widths are mostly known already and say
 * about where the line ends; only there is it measured as a whole, with its kerning.
 */
function fillLine(
  report: Measuring,
  beginning: string,
  parts: readonly string[],
  first: number,
  width: number,
  style: TextStyle,
): { readonly line: string; readonly end: number } {
  const lineUpTo = (end: number) => beginning + parts.slice(first, end).join('')
  const fitsUpTo = (end: number) => report.measure(lineUpTo(end), style) <= width
  let end = first
  for (let used = report.measure(beginning, style); end < parts.length; end += 1) {
    used += report.measure(parts[end] ?? '', style)
    if (used > width) break
  }
  while (end < parts.length && fitsUpTo(end + 1)) end += 1
  while (end > first && !fitsUpTo(end)) end -= 1
  return { line: lineUpTo(end), end }
}

function endWithEllipsis(report: Measuring, line: string, width: number, style: TextStyle): string {
  const characters = Array.from(line)
  const marked = () => characters.join('').trimEnd() + ELLIPSIS
  while (characters.length > 0 && report.measure(marked(), style) > width) characters.pop()
  return marked()
}
