import type { BodyFieldRowBody, ParameterRowBody } from '../../../contract/api/rows.ts'
import { nothingLeft } from '../../core/nothingLeft.ts'
import { isParameterType } from '../../model/records.ts'
import type { FieldEditRow, ParameterEditRow } from '../../model/rows.ts'

/** A body field or a parameter, as an editor holds it or as it is stored. */
export type FieldTableRow = FieldEditRow | ParameterEditRow | BodyFieldRowBody | ParameterRowBody

/** What the cells of a row show, by column. */
export type FieldValues = Omit<FieldEditRow, 'id' | 'depth'>

export type FieldColumn = keyof FieldValues

export function fieldValuesOf(row: FieldTableRow): FieldValues {
  if ('name' in row) return row
  if ('key' in row) return valuesOfEdited(row)
  if ('keyName' in row) return valuesOfStored(row)
  const { fieldName, type, required, defaultValue, enumValues, length } = row
  const sameNamed = { type, required, defaultValue, enumValues, length }
  return { ...sameNamed, name: fieldName, desc: row.description, example: row.exampleValue }
}

function valuesOfEdited(parameter: Omit<ParameterEditRow, 'id'>): FieldValues {
  const {
    key: name,
    description: desc,
    type,
    required,
    value: example,
    defaultValue,
    enumValues,
    ...others
  } = parameter
  nothingLeft(others)
  return { name, desc, type, required, length: '', example, defaultValue, enumValues }
}

function valuesOfStored(parameter: Omit<ParameterRowBody, 'sortOrder'>): FieldValues {
  const {
    keyName: name,
    description: desc,
    dataType,
    required,
    exampleValue: example,
    defaultValue,
    enumValues,
    ...others
  } = parameter
  nothingLeft(others)
  const type = isParameterType(dataType) ? dataType : 'STRING'
  return { name, desc, type, required, length: '', example, defaultValue, enumValues }
}
