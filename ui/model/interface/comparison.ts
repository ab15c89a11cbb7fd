import { groupBy } from '../../../contract/groupBy.ts'
import { nameKey } from '../../../contract/merge/rows/keys.ts'
import { mergeOrders } from '../../../contract/merge/rows/order.ts'
import { pairRows } from '../../../contract/merge/rows/pairRows.ts'
import {
  createDefaultInterfaceContent,
  type InterfaceField,
  type InterfaceHeaderRow,
  type InterfaceMappingRow,
  type InterfaceSpecContent,
} from './content.ts'
import type { MappingSide } from './mappingRows.ts'
import type { ListRow } from './rowLists.ts'

/** A row of one version shown against another. */
export interface ComparedRow<Row> {
  readonly key: string
  readonly kind: 'added' | 'removed' | 'same'
  readonly row: Row
  /** Of a changed row: its other state, which stands beside it. */
  readonly counterpart?: Row
}

/** Where ids tell nothing, the fields of the side that writes the message come first. */
export function diffMappings(
  before: readonly InterfaceMappingRow[],
  after: readonly InterfaceMappingRow[],
  writer: MappingSide,
): ComparedRow<InterfaceMappingRow>[] {
  const sides: MappingSide[] = [writer, writer === 'source' ? 'target' : 'source']
  const names = sides.map((side) => (row: InterfaceMappingRow) => row[side].name)
  return diffRows(before, after, names, mappingsEqual)
}

export function diffHeaders(
  before: readonly InterfaceHeaderRow[],
  after: readonly InterfaceHeaderRow[],
): ComparedRow<InterfaceHeaderRow>[] {
  return diffRows(before, after, [({ name }) => name], headersEqual)
}

/**
 * The rows after a change, and among them, where they were, those that are gone. A changed row is
 * removed and added, and so is one that has moved below another.
 */
function diffRows<Row extends ListRow>(
  before: readonly Row[],
  after: readonly Row[],
  names: readonly ((row: Row) => string)[],
  isEqual: (first: Row, second: Row) => boolean,
): ComparedRow<Row>[] {
  const idsAfter = new Set(after.map(({ id }) => id))
  const sharedIds = new Set(before.map(({ id }) => id).filter((id) => idsAfter.has(id)))
  // Names count only for rows whose ids the other version lacks.
  const nameKeys = names.map(
    (nameOf) => (row: Row) => (sharedIds.has(row.id) ? null : nameKey(nameOf(row)) || null),
  )
  const keys = [({ id }: Row) => id, ...nameKeys]
  const rowsBefore = new Set(before)
  const childrenBefore = groupByParent(before)
  const childrenAfter = groupByParent(after)

  const compare = (previous: readonly Row[] = [], current: readonly Row[] = []) => {
    const pairs = pairRows(previous, current, keys)
    const continued = new Map(Array.from(pairs, ([row, old]) => [old, row]))
    const theirs = previous.map((row) => continued.get(row) ?? row)
    return mergeOrders({ mine: current, theirs }, 'mine').flatMap((row): ComparedRow<Row>[] => {
      const old = pairs.get(row)
      const below = compare(childrenBefore.get(old ?? row), childrenAfter.get(row))
      if (!old) return [comparedRow(rowsBefore.has(row) ? 'removed' : 'added', row), ...below]
      if (isEqual(old, row)) return [comparedRow('same', row), ...below]
      return [comparedRow('removed', old, row), comparedRow('added', row, old), ...below]
    })
  }
  return compare(childrenBefore.get(null), childrenAfter.get(null))
}

/** Beyond what anybody writes: each level takes room on the stack. */
const DEEPEST = 100

/** The rows of the top level have none. */
function groupByParent<Row extends ListRow>(rows: readonly Row[]) {
  const above: Row[] = []
  return groupBy(rows, (row) => {
    const depth = Math.min(row.depth ?? 0, DEEPEST)
    above.splice(depth, above.length, row)
    return above[depth - 1] ?? null
  })
}

function comparedRow<Row extends ListRow>(
  kind: ComparedRow<Row>['kind'],
  row: Row,
  counterpart?: Row,
): ComparedRow<Row> {
  return { key: `${kind}-${row.id}`, kind, row, counterpart }
}

function headersEqual(a: InterfaceHeaderRow, b: InterfaceHeaderRow): boolean {
  return (
    a.name.trim() === b.name.trim() &&
    a.value.trim() === b.value.trim() &&
    a.description.trim() === b.description.trim() &&
    a.required === b.required
  )
}

/** Their depths are those of their parents. */
function mappingsEqual(a: InterfaceMappingRow, b: InterfaceMappingRow): boolean {
  return (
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
