import type { BodyFieldRowBody, ParameterRowBody } from '../../../contract/api/rows.ts'
import { isParameterType } from '../../model/records.ts'
import type { FieldEditRow, ParameterEditRow } from '../../model/rows.ts'

/** A body field or a parameter, as an editor holds it or as it is stored. */
export type FieldTableRow = FieldEditRow | ParameterEditRow | BodyFieldRowBody | ParameterRowBody

/** What the cells of a row show, by column. */
export type FieldValues = Omit<FieldEditRow, 'id' | 'depth'>

export type FieldColumn = keyof FieldValues

export function fieldValuesOf(row: FieldTableRow): FieldValues {
  if ('name' in row) return row
  const { required, defaultValue, enumValues, description: desc } = row
  const common = { required, defaultValue, enumValues, desc, length: '' }
  if ('key' in row) return { ...common, name: row.key, type: row.type, example: row.value }
  const example = row.exampleValue
  if ('keyName' in row) {
    const type = isParameterType(row.dataType) ? row.dataType : 'STRING'
    return { ...common, name: row.keyName, type, example }
  }
  return { ...common, name: row.fieldName, type: row.type, example, length: row.length }
}
