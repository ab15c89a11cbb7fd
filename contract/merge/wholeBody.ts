import { LIST_ROW, VALUE_ROW } from '../api/jsonExample.ts'
import type { BodyFieldRowBody } from '../api/rows.ts'
import type { Outcome, Sides } from './sides.ts'

type Fields = readonly BodyFieldRowBody[]

/** A list or plain value that is the whole body has no room for the members of an object: then the later side stands. */
export function withoutMixture(
  merged: Outcome<Fields>,
  { mine, theirs }: Pick<Sides<Fields>, 'mine' | 'theirs'>,
): Outcome<Fields> {
  const isNewMixture = isMixture(merged.value) && !isMixture(mine) && !isMixture(theirs)
  return isNewMixture ? { value: mine, hasReplaced: true } : merged
}

function isMixture(fields: Fields): boolean {
  const named = fields.filter(({ depth, fieldName }) => depth === 0 && fieldName.trim())
  return named.length > 1 && named.some(isWhole)
}

export function isWhole({ fieldName }: BodyFieldRowBody): boolean {
  return [LIST_ROW, VALUE_ROW].includes(fieldName.trim())
}
