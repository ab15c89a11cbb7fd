import { plainText } from '../texts/plainText.ts'
import { isObject, listOf, textOf, type Value } from '../values.ts'

/** The rows of a list that are switched on and have a name. */
export function activeRows(rows: unknown): readonly Value[] {
  return listOf(rows)
    .filter(isObject)
    .filter((row) => row.disabled !== true && textOf(row.key) !== '')
}

/** With what may be sent, too: rows that are off but described. Without a value, nothing sends them yet. */
export function withOptional<
  Row extends { readonly keyName: string; readonly description: string },
>(sent: readonly Row[], rows: unknown, read: (row: Value) => Row): readonly Row[] {
  const taken = new Set(['', ...sent.map(({ keyName }) => keyName.toLowerCase())])
  const optional = listOf(rows)
    .filter(isObject)
    .filter(({ disabled }) => disabled === true)
    .map((row) => read({ ...row, value: '' }))
    .filter(({ keyName, description }) => description && !taken.has(keyName.toLowerCase()))
  return [...sent, ...optional]
}

export function describe(item: Value): string {
  return plainText(writtenDescription(item))
}

/** A description is a text, or an object that holds one. */
export function writtenDescription({ description }: Value): string {
  return textOf(isObject(description) ? description.content : description)
}
