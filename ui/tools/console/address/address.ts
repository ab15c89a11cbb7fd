import { ENDPOINT_TEST_FAILURES } from '../../../../contract/api/endpointTestFailure.ts'
import { encodeUrlPart } from '../../../model/request/requestUrl.ts'
import {
  createParamRow,
  type EndpointParamRow,
  type EndpointRequestRecord,
  rowsInUse,
} from '../requests/records.ts'

export type RequestAddress = Pick<
  EndpointRequestRecord,
  'baseUrl' | 'pathTemplate' | 'pathParams' | 'queryParams'
>

const PLACEHOLDER = /\{([^}]+)\}/g

/** The address that a run sends: every value arrives as its row has it. */
export function buildEndpointRequestUrl(address: RequestAddress): string {
  const text = joinPath(address, encodeUrlPart)
  const rows = rowsInUse(address.queryParams)
  const url = URL.parse(text)
  if (!url || rows.length === 0) return text
  // The rows of a name together replace what the template has under it.
  for (const { key } of rows) url.searchParams.delete(key.trim())
  for (const { key, value } of rows) url.searchParams.append(key.trim(), value)
  return url.href
}

/** The address for reading, with nothing encoded. */
export function buildDisplayUrl(address: RequestAddress): string {
  const text = joinPath(address, (value) => value)
  const query = rowsInUse(address.queryParams).map(displayPair).join('&')
  return query ? `${text}${text.includes('?') ? '&' : '?'}${query}` : text
}

export function displayPair({ key, value }: EndpointParamRow): string {
  return `${key.trim()}=${value}`
}

/** Why nothing can be sent to an address, as a Korean source text; null if something can. */
export function addressFault(address: string): string | null {
  if (holdsLogin(address)) return ENDPOINT_TEST_FAILURES.URL
  const protocol = URL.parse(address)?.protocol
  return protocol === 'http:' || protocol === 'https:' ? null : '실행 가능한 URL이 필요합니다.'
}

/** Whether a name or a password stands before the host. */
export function holdsLogin(address: string): boolean {
  return /^\s*(?:https?:[/\\]*|[/\\]{2,})[^/\\?#]+@/i.test(address)
}

/** One row for each name between braces; a name that had a row keeps its value. */
export function pathRowsFromTemplate(
  template: string,
  rows: readonly EndpointParamRow[],
): EndpointParamRow[] {
  const names = Array.from(template.matchAll(PLACEHOLDER), ([, name = '']) => name.trim())
  return [...new Set(names)].filter(Boolean).map((key) => ({
    ...(rows.find((row) => row.key.trim() === key) ?? createParamRow(true, 'path')),
    key,
    required: true,
    enabled: true,
  }))
}

function joinPath(address: RequestAddress, write: (value: string) => string): string {
  const template = address.pathTemplate.trim()
  const values = new Map(address.pathParams.map(({ key, value }) => [key.trim(), value.trim()]))
  const path = template.replace(PLACEHOLDER, (placeholder, name: string) => {
    const value = name.trim() && values.get(name.trim())
    return value ? write(value) : placeholder
  })
  const base = address.baseUrl.trim()
  if (!base || /^(https?:)?\/\//i.test(template)) return path
  // Without a server nothing is sent yet. The one that is typed in front may need the last slash.
  const edges = /^https?:/i.test(base) ? /^\/+|\/+$/g : /^\/+/
  return path ? `${base.replace(/\/+$/, '')}/${path.replace(edges, '')}` : base
}
