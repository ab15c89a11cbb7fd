import type { BodyFieldRowBody } from '../../contract/api/rows.ts'
import type { FieldEditRow } from './rows.ts'

export interface JsonExample {
  readonly hasField: boolean
  /** Empty without a field. */
  readonly pretty: string
}

export function fieldRowsToJson(
  _rows: readonly FieldEditRow[] | readonly BodyFieldRowBody[],
): JsonExample {
  return { hasField: false, pretty: '' }
}
