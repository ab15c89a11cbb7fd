import { type Decision, decide, ofEach, type Sides } from './sides.ts'

/** Stands before the description of what a file calls deprecated. */
const MARK = /^Deprecated\.\s*/

/** Whoever only marks a description, or takes the mark away, leaves its words to the other. */
export function decideCell(cell: string, words: Sides<string | undefined>): Decision {
  const whole = decide(words)
  if (cell !== 'description' || !whole.hasReplaced) return whole
  const said = decide(ofEach(words, (text) => text?.replace(MARK, '')))
  const { base, mine, theirs } = ofEach(words, (text = '') => MARK.test(text))
  return said.hasReplaced ? whole : { ...said, isMarked: mine === base ? theirs : mine }
}

/** The row with or without the mark, as was decided. A text that says so itself needs none. */
export function withMark<Row extends object>(row: Row, isMarked: boolean | undefined): Row {
  const text = String(Reflect.get(row, 'description') ?? '')
  if (isMarked === undefined || isMarked === /\bdeprecat(ed|ion)\b/i.test(text)) return row
  const description = isMarked ? withRemark('Deprecated.', text) : text.replace(MARK, '')
  return { ...row, description }
}

export function withRemark(remark: string, description: string): string {
  const isLong = description.includes('\n')
  return `${remark}${isLong ? '\n\n' : ' '}${description}`.trim()
}
