import { REMARK } from './words.ts'

/** Three states of one thing. `theirs` is the earlier work and `mine` the later one. */
export interface Sides<Value> {
  readonly base: Value
  readonly mine: Value
  readonly theirs: Value
}

export interface Decision {
  readonly from: 'mine' | 'theirs'
  /** Both changed it, and not to the same. */
  readonly hasReplaced: boolean
  /** Whether a description is called deprecated, where the other side has changed no more than that. */
  readonly isMarked?: boolean
}

/** What came of one thing. */
export interface Outcome<Value> {
  readonly value: Value
  readonly hasReplaced: boolean
}

/** Whose state of one thing stands, by what each of the three says. */
export function decide({ base, mine, theirs }: Sides<string | undefined>): Decision {
  const isEdited = theirs !== base
  // A new remark gives way to whatever people have written.
  const givesWay = isEdited && beforeRemark(mine) === beforeRemark(base)
  if (givesWay || mine === theirs) return { from: 'theirs', hasReplaced: false }
  return { from: 'mine', hasReplaced: isEdited }
}

const beforeRemark = (words: string | undefined) => words?.split(REMARK, 1)[0]

/** For what makes sense only as one of the two has it. */
export function mergeWhole<Value>(
  sides: Sides<Value>,
  wordsOf: (value: Value) => string,
): Outcome<Value> {
  const { from, hasReplaced } = decide(ofEach(sides, wordsOf))
  return { value: sides[from], hasReplaced }
}

export function ofEach<Value, Result>(
  { base, mine, theirs }: Sides<Value>,
  look: (value: Value) => Result,
): Sides<Result> {
  return { base: look(base), mine: look(mine), theirs: look(theirs) }
}

export function memberOf<Content, Name extends keyof Content>(
  sides: Sides<Content>,
  name: Name,
): Sides<Content[Name]> {
  return ofEach(sides, (content) => content[name])
}
