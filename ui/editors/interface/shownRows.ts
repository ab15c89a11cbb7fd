import { type ComparedRow, diffHeaders, diffMappings } from '../../model/interface/comparison.ts'
import type { InterfaceHeaderRow, InterfaceMappingRow } from '../../model/interface/content.ts'
import type { MappingSide } from '../../model/interface/mappingRows.ts'
import { diffClassName } from '../comparison/diffColours.ts'

/** The rows of the header table: as they are, or with those of another version. */
export function shownHeaders(
  headers: readonly InterfaceHeaderRow[],
  before: readonly InterfaceHeaderRow[] | undefined,
): ComparedRow<InterfaceHeaderRow>[] {
  return before ? diffHeaders(before, headers) : headers.map(uncompared)
}

/** The same for mappings, which are recognised by the fields of one side. */
export function shownMappings(
  mappings: readonly InterfaceMappingRow[],
  before: readonly InterfaceMappingRow[] | undefined,
  side: MappingSide,
): ComparedRow<InterfaceMappingRow>[] {
  return before ? diffMappings(before, mappings, side) : mappings.map(uncompared)
}

export function diffClassOf(kind: ComparedRow<unknown>['kind']): string | undefined {
  return diffClassName(kind === 'same' ? 'unchanged' : kind)
}

/** Known by its id alone: it stays folded, open and focused when rows come above it. */
function uncompared<Row extends { readonly id: string }>(row: Row): ComparedRow<Row> {
  return { key: row.id, kind: 'same', row }
}
