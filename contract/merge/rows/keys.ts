import { LIST_ROW } from '../../api/jsonExample.ts'
import type {
  BodyFieldRowBody,
  ErrorResponseBody,
  HeaderRowBody,
  ParameterRowBody,
} from '../../api/rows.ts'

// By which a row is known again in another state of its list. They ignore the case of a name.

export const headerKey = ({ keyName }: HeaderRowBody) => nameKey(keyName)

export const parameterKey = ({ keyName }: ParameterRowBody) => nameKey(keyName)

/** Among the fields of the same parent. */
export const fieldKey = ({ fieldName }: BodyFieldRowBody) => nameKey(fieldName)

/** The row of a list, which is called "items" in older documents. */
export const listKey = (row: BodyFieldRowBody) =>
  row.type === 'ARRAY' && [LIST_ROW, 'items'].includes(fieldKey(row)) ? LIST_ROW : null

export const errorResponseKey = ({ statusCode }: Pick<ErrorResponseBody, 'statusCode'>) =>
  String(statusCode ?? 'none')

export function nameKey(name: string | null | undefined): string {
  return (name ?? '').trim().toLowerCase()
}
