import type { HeaderRowBody } from './rows.ts'

/** What readers, requests and the categories below get: a row without a key yet is its author's alone. */
export function keyedHeaders<Row extends HeaderRowBody>(rows: readonly Row[]): readonly Row[] {
  return rows
    .filter(({ keyName }) => keyName.trim() !== '')
    .map((row, sortOrder) => ({ ...row, sortOrder }))
}
