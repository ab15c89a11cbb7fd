// Query and header rows as lines of text, and back.
import { groupBy } from '../../../../contract/groupBy.ts'
import {
  createHeaderRow,
  createParamRow,
  type EndpointHeaderRow,
  type EndpointParamRow,
  isEnabledWith,
} from '../requests/records.ts'

export interface BulkSyntax<Row> {
  readonly lineOf: (row: Row) => string
  /** A line may hold several rows. */
  readonly piecesOf: (line: string) => readonly string[]
  /** Keys of the same name mean the same row. */
  readonly nameOf: (key: string) => string
  readonly createRow: () => Row
}

/** A key with its value. An address goes on with slashes or a port. */
const PAIR = /^(?!\[)[^:=/?]+(?:=|:(?!\/\/|\d+(?:\/.*)?\?[^=]+=))/

export const QUERY_BULK_SYNTAX: BulkSyntax<EndpointParamRow> = {
  lineOf: ({ key, value }) => (value ? `${key}:${value}` : key),
  // A whole address gives its query.
  piecesOf: (line) => (PAIR.test(line) ? line : line.slice(line.indexOf('?') + 1)).split('&'),
  nameOf: (key) => key.trim(),
  createRow: () => createParamRow(false, 'query'),
}

export const HEADER_BULK_SYNTAX: BulkSyntax<EndpointHeaderRow> = {
  lineOf: ({ key, value }) => `${key}: ${value}`,
  piecesOf: (line) => [line],
  nameOf: (key) => key.trim().toLowerCase(),
  createRow: createHeaderRow,
}

export function rowsToBulkText<Row extends EndpointHeaderRow>(
  rows: readonly Row[],
  { lineOf }: BulkSyntax<Row>,
): string {
  return rows.map((row) => (row.key.trim() || row.value.trim() ? lineOf(row) : '')).join('\n')
}

/** A row's own line gives that row back untouched; only the other lines are read. */
export function applyBulkText<Row extends EndpointHeaderRow>(
  text: string,
  rows: readonly Row[],
  { lineOf, piecesOf, nameOf, createRow }: BulkSyntax<Row>,
): Row[] {
  const lines = text.split(/[\r\n]/).filter((line) => line.trim() !== '')
  const rowsByLine = groupBy(rows, lineOf)
  const untouched = lines.map((line) => rowsByLine.get(line)?.shift())
  const taken = new Set(untouched)
  const rowsByName = groupBy(rows, ({ key }) => nameOf(key))

  const toRow = (pair: BulkPair): Row => {
    const namesakes = rowsByName.get(nameOf(pair.key)) ?? []
    const free = namesakes.findLast((row) => !taken.has(row))
    taken.add(free)
    const former = free ?? namesakes.at(-1)
    const enabled = !former || isEnabledWith(pair.value, former)
    return { ...(free ?? createRow()), ...pair, description: former?.description ?? '', enabled }
  }
  const read = (line: string) =>
    piecesOf(line)
      .map(parseBulkLine)
      .filter(({ key }) => key !== '')
  return lines.flatMap((line, index) => untouched[index] ?? read(line).map(toRow))
}

type BulkPair = Pick<EndpointHeaderRow, 'key' | 'value'>

/** Whichever of ":" and "=" comes first parts key and value. */
function parseBulkLine(line: string): BulkPair {
  const [, key = '', value = ''] = /^([^:=]*)[:=]?(.*)$/s.exec(line) ?? []
  return { key: key.trim(), value: value.trim() }
}
