import { LIST_ROW, VALUE_ROW } from '../../api/jsonExample.ts'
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

/** For a field that got another spelling. The row of a whole body is called "items" or "value" in older documents. */
export const respelledFieldKey = (row: BodyFieldRowBody) => {
  const key = fieldKey(row)
  if (row.type === 'ARRAY' && key === 'items') return LIST_ROW
  if (row.depth === 0 && row.type !== 'ARRAY' && key === 'value') return VALUE_ROW
  return respelled(key)
}

export const respelledParameterKey = (row: ParameterRowBody) => respelled(parameterKey(row))

export const errorResponseKey = ({ statusCode }: Pick<ErrorResponseBody, 'statusCode'>) =>
  String(statusCode ?? 'none')

/** Without a code, what the title begins with tells them apart: "4XX: Client errors", "default". */
export const titledErrorResponseKey = ({ statusCode, title }: ErrorResponseBody) =>
  String(statusCode ?? nameKey(/^(?:default\b|\dXX\b|[^:]*)/i.exec(title.trim())?.[0]))

/** The same for order_id, order-id and orderId; a name of nothing but such signs has none. */
const respelled = (key: string) => key.replace(/[_-]/g, '') || null

export function nameKey(name: string | null | undefined): string {
  return (name ?? '').trim().toLowerCase()
}
