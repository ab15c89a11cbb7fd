import {
  createDefaultInterfaceContent,
  type InterfaceField,
  type InterfaceHeaderRow,
  type InterfaceMappingRow,
  type InterfaceSpecContent,
} from './content.ts'
import { type MappingSide, mappingFieldPaths } from './mappingRows.ts'

/** A row of one version shown against another. */
export interface ComparedRow<Row> {
  readonly key: string
  readonly kind: 'added' | 'removed' | 'same'
  readonly row: Row
  /** Of a changed row: its other state, which stands beside it. */
  readonly counterpart?: Row
}

export interface ComparedSide<Row> {
  readonly rows: readonly Row[]
  /** One for each row: it tells a row whose id has changed, unless it is empty. */
  readonly signatures: readonly string[]
}

/** The rows after a change, with those before it; a changed row is removed and added. */
export function diffMappingRows<Row extends { readonly id: string }>(
  before: ComparedSide<Row>,
  after: ComparedSide<Row>,
  isEqual: (first: Row, second: Row) => boolean,
): ComparedRow<Row>[] {
  const matches = new RowMatches(before)
  const compared = after.rows.flatMap((row, index) => {
    const oldIndex = matches.take(row.id, after.signatures[index] ?? '')
    const oldRow = before.rows[oldIndex]
    if (!oldRow) return comparedRow('added', row, index)
    if (isEqual(oldRow, row)) return comparedRow('same', row, index)
    return [
      { ...comparedRow('removed', oldRow, oldIndex), counterpart: row },
      { ...comparedRow('added', row, index), counterpart: oldRow },
    ]
  })
  const removed = before.rows.flatMap((row, index) =>
    matches.isTaken(index) ? [] : comparedRow('removed', row, index),
  )
  return [...compared, ...removed]
}

export function mappingRowSignatures(
  rows: readonly InterfaceMappingRow[],
  side: MappingSide,
): string[] {
  return mappingFieldPaths(rows, side).map((path) => path.trim().toLowerCase())
}

export function headerSignatures(rows: readonly InterfaceHeaderRow[]): string[] {
  return rows.map(({ name }) => name.trim().toLowerCase())
}

export function interfaceHeadersEqual(a: InterfaceHeaderRow, b: InterfaceHeaderRow): boolean {
  return (
    a.name.trim() === b.name.trim() &&
    a.value.trim() === b.value.trim() &&
    a.description.trim() === b.description.trim() &&
    a.required === b.required
  )
}

export function mappingRowsEqual(a: InterfaceMappingRow, b: InterfaceMappingRow): boolean {
  return (
    a.depth === b.depth &&
    a.rule.trim() === b.rule.trim() &&
    fieldsEqual(a.source, b.source) &&
    fieldsEqual(a.target, b.target)
  )
}

/** With their details closed, the two rows would hide this difference, or cut a rule short of it. */
export function mappingDetailsDiffer(a: InterfaceMappingRow, b: InterfaceMappingRow): boolean {
  return a.rule !== b.rule || !detailsEqual(a.source, b.source) || !detailsEqual(a.target, b.target)
}

/** The state before a specification existed: against it, all that it says is added. */
export function blankInterfaceContent(): InterfaceSpecContent {
  const defaults = createDefaultInterfaceContent()
  return {
    ...defaults,
    metadata: emptied(defaults.metadata),
    sourceSystem: emptied(defaults.sourceSystem),
    targetSystem: emptied(defaults.targetSystem),
    requestMappings: [],
    responseMappings: [],
    requestSample: '',
    responseSample: '',
  }
}

function emptied<Texts extends Record<keyof Texts, string>>(texts: Texts): Texts {
  return { ...texts, ...Object.fromEntries(Object.keys(texts).map((name) => [name, ''])) }
}

function fieldsEqual(a: InterfaceField, b: InterfaceField): boolean {
  return (
    a.name === b.name && a.type === b.type && a.description === b.description && detailsEqual(a, b)
  )
}

function detailsEqual(a: InterfaceField, b: InterfaceField): boolean {
  return (
    a.length === b.length &&
    a.required === b.required &&
    a.primaryKey === b.primaryKey &&
    a.example === b.example
  )
}

function comparedRow<Row extends { readonly id: string }>(
  kind: ComparedRow<Row>['kind'],
  row: Row,
  index: number,
): ComparedRow<Row> {
  return { key: `${kind}-${row.id}-${index}`, kind, row }
}

/** The rows before the change, each of which may be matched once. */
class RowMatches {
  private readonly taken = new Set<number>()
  private readonly indexesById: Map<string, number[]>
  private readonly indexesBySignature: Map<string, number[]>

  constructor({ rows, signatures }: ComparedSide<{ readonly id: string }>) {
    this.indexesById = indexesBy(rows.map(({ id }) => id))
    this.indexesBySignature = indexesBy(signatures)
  }

  /** The first open row with the id or the signature, or -1. */
  take(id: string, signature: string): number {
    const index = Math.min(
      this.firstOpen(this.indexesById.get(id)),
      this.firstOpen(this.indexesBySignature.get(signature)),
    )
    if (index === Number.POSITIVE_INFINITY) return -1
    this.taken.add(index)
    return index
  }

  isTaken(index: number): boolean {
    return this.taken.has(index)
  }

  private firstOpen(indexes: number[] = []): number {
    while (indexes[0] !== undefined && this.taken.has(indexes[0])) indexes.shift()
    return indexes[0] ?? Number.POSITIVE_INFINITY
  }
}

/** The places of each text but the empty one. */
function indexesBy(texts: readonly string[]): Map<string, number[]> {
  const indexes = new Map<string, number[]>()
  for (const [index, text] of texts.entries()) {
    const known = indexes.get(text)
    if (known) known.push(index)
    else if (text) indexes.set(text, [index])
  }
  return indexes
}
