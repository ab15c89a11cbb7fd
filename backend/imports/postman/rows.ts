import { plainText } from '../texts/plainText.ts'
import { isObject, listOf, member, textOf, type Value } from '../values.ts'

/** The rows of a list that are switched on and have a name. */
export function activeRows(rows: unknown): readonly Value[] {
  return listOf(rows)
    .filter(isObject)
    .filter((row) => row.disabled !== true && textOf(row.key) !== '')
}

export function describe(item: Value): string {
  return plainText(writtenDescription(item))
}

/** A description is a text, or an object that holds one. */
export function writtenDescription({ description }: Value): string {
  return textOf(member(description, 'content') ?? description)
}
