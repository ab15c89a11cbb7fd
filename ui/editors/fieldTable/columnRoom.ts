import type { CSSProperties } from 'react'
import { nameParts } from '../../core/components/BreakingText.tsx'
import { DEEPEST_INDENT, INDENT, levelWidth } from './indent.ts'

/** What a column of a table that is read has to show. */
export interface ColumnContent {
  readonly heading: string
  /** Of the rows that have one. */
  readonly texts: readonly ColumnText[]
  /** Sentences, which wrap well and get what the others leave. One column of each table has them. */
  readonly isProse?: boolean
  /** In pixels. A longer word breaks before it takes more from the other columns. */
  readonly longestWord?: number
  /** In pixels. */
  readonly letterWidth?: number
  /** Texts such as addresses, which get a wider column when they need many lines. */
  readonly isOftenLong?: boolean
  /** In pixels: of texts that stand side by side as far as there is room. */
  readonly longestRow?: number
}

interface ColumnText {
  readonly text: string
  /** The room beside it, in pixels: an icon, the frame of a chip. */
  readonly beside?: number
  /** Of a name in a tree. */
  readonly depth?: number
}

/** All in pixels, and measured roughly. */
const PADDING = 17
/** What the first column has more. */
const EDGE = 4
const HEADING_LETTER = 6.1
const CODE_LETTER = 7
const LONGEST_WORD = 104
/** A text up to here stays on one line. */
const SHORT = 110
const PROSE = 240
const LONG_PROSE = 420
/** Up to here every table is read as blocks. */
const NARROW = 620

/** Beside prose a text wraps when it is longer than so many of the longest words. */
const WORDS_IN_LINE = 1.6
/** Prose that needs more lines gets a wider column: up to `PROSE`, and up to `LONG_PROSE`. */
const PROSE_LINES = 3
const LONG_PROSE_LINES = 8
/** The same for texts that are often long. */
const VALUE_LINES = 2
const LONG_VALUE = 200
/** The same for short texts that would stand one below the other: they get room for `ROW_LINES`. */
const MANY_TEXTS = 8
const ROW_LINES = 4
/** Wide letters: "m", and all from Hangul on. */
const LETTER_M = 109
const FIRST_HANGUL = 0x1100
/** What a column needs follows from the beginnings of its texts. */
const BEGINNING = 90

/**
 * The grid columns of a table that is read, and how much wider than `NARROW` it has to be for them.
 * Each has room for its words; what is free then goes to prose and to the texts beside it, which get
 * half of it, and all that short prose leaves. No text wraps while the end of the table is empty.
 * This follows from the texts, not from what the browser has laid out: rows out of sight need no layout.
 */
export function columnRoom(columns: readonly ColumnContent[]): CSSProperties {
  const hasProse = columns.some(({ isProse, texts }) => isProse && texts.length > 0)
  const needs = columns.map((column, index) =>
    needsOf(column, PADDING + (index === 0 ? EDGE : 0), hasProse),
  )
  const wholeWord = needs.reduce((sum, { word }) => sum + word, 0)
  const free = `(100cqi - ${Math.min(wholeWord, NARROW)}px)`
  const prose = needs.find((_, index) => columns[index]?.isProse)
  const besideProse = `max(${free} / 2, ${free} - ${prose ? prose.text - prose.word : 0}px)`
  const spare = `(100cqi - ${needs.reduce((sum, { text }) => sum + text, 0)}px)`
  const missing = needs.reduce((sum, { text, line }) => sum + line - text, 0)
  const unused = `(100cqi - ${Math.round(needs.reduce((sum, { whole }) => sum + whole, 0))}px)`
  const widths = needs.map(({ word, text, line, row }, index) => {
    if (columns[index]?.isProse) return `minmax(${word}px, 1fr)`
    const more = line - text
    const most = [
      hasProse ? `min(${text}px, ${word}px + ${besideProse})` : `${text}px`,
      more > 0 && `clamp(0px, ${spare} * ${(more / missing).toFixed(3)}, ${more}px)`,
      row > line && `clamp(0px, ${unused}, ${row - line}px)`,
    ]
    return `minmax(${word}px, calc(${most.filter(Boolean).join(' + ')}))`
  })
  const moreRoom = Math.max(0, wholeWord - NARROW)
  return {
    '--columns': widths.join(' '),
    '--level': levelWidth(columns.flatMap(namesInTree)),
    // No wider than the parent of the frame, with a pixel for each of its edges. Narrow ones reserve nothing, so a
    // plain length mostly does, which saves a fifth of the layout.
    '--more-room': moreRoom <= NARROW - 2 ? `${moreRoom}px` : `min(${moreRoom}px, 100cqi - 2px)`,
  } as CSSProperties
}

function needsOf(column: ColumnContent, padding: number, isBesideProse: boolean) {
  const { heading, texts, isProse, longestWord = LONGEST_WORD, letterWidth = CODE_LETTER } = column
  const row = (column.longestRow ?? 0) + padding
  const headingWidth = textWidth(heading, HEADING_LETTER) + padding
  let [word, text, whole] = [headingWidth, headingWidth, headingWidth]
  for (const { text: written, beside = 0, depth = 0 } of texts) {
    const around = padding + beside + Math.min(depth, DEEPEST_INDENT) * INDENT
    const beginning = written.slice(0, BEGINNING)
    const width = textWidth(beginning, letterWidth) + around
    const line = width * Math.max(1, written.length / BEGINNING)
    text = Math.max(text, width)
    whole = Math.max(whole, line)
    if (isProse) {
      word = Math.max(
        word,
        Math.min((line - padding) / PROSE_LINES + padding, PROSE),
        Math.min(line / LONG_PROSE_LINES, LONG_PROSE),
        Math.min(line, SHORT),
      )
    } else if (width > word && word < longestWord) {
      const isShort = width <= longestWord || width - around <= SHORT
      for (const part of isShort ? [written] : beginning.split(/\s+/).flatMap(nameParts)) {
        word = Math.max(word, textWidth(part, letterWidth) + around)
      }
    }
  }
  if (isProse) return { word: Math.round(word), text, line: text, whole, row }
  if (row > text * MANY_TEXTS) {
    text = Math.max(text, Math.min(Math.round(row / ROW_LINES), LONG_VALUE))
    whole = Math.max(whole, text)
  }
  const longestText = isBesideProse ? longestWord * WORDS_IN_LINE : Infinity
  const least = column.isOftenLong ? Math.min(text / VALUE_LINES + padding, LONG_VALUE) : 0
  word = Math.max(Math.round(least), Math.min(word, longestWord))
  const line = Math.max(word, text)
  return { word, text: Math.max(word, Math.min(text, longestText)), line, whole, row }
}

function namesInTree({ texts, letterWidth = CODE_LETTER }: ColumnContent) {
  return texts.flatMap(({ text, beside = 0, depth }) =>
    depth ? [{ depth, width: textWidth(text, letterWidth) + beside }] : [],
  )
}

/** Roughly. */
export function textWidth(text: string, letterWidth: number): number {
  let letters = text.length
  for (let index = 0; index < text.length; index += 1) {
    const code = text.charCodeAt(index)
    if (code === LETTER_M || code >= FIRST_HANGUL) letters += 0.65
  }
  return Math.ceil(letters * letterWidth)
}
