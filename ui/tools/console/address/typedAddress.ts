import {
  createParamRow,
  type EndpointParamRow,
  rowsInUse,
  templateOf,
} from '../requests/records.ts'
import {
  addressFault,
  buildDisplayUrl,
  displayPair,
  pathRowsFromTemplate,
  type RequestAddress,
} from './address.ts'
import { withScheme } from './withScheme.ts'

/** The parts of a typed address, given those from before the typing. Null if it is none. */
export function applyTypedUrl(before: RequestAddress, typed: string): RequestAddress | null {
  const text = typed.trim()
  if (CURL_COMMAND.test(typed)) return null
  if (text === buildDisplayUrl(before).trim()) return before
  const [, front = '', query = ''] = /^([^?]*)\??(.*)$/s.exec(text) ?? []
  const place = readPlace(before, front)
  if (!place) return null
  const shown = rowsInUse(before.queryParams)
  const typedRows = readQuery(query, shown, before.queryParams)
  const queryParams = isNewAddress(before, { ...before, ...place })
    ? typedRows
    : withUnshownRows(typedRows, before.queryParams, shown)
  return { ...place, queryParams }
}

/** Why a text is no address, as a Korean source text. */
export function typedUrlFault(typed: string): string | null {
  return addressFault(withScheme(typed.trim()) ?? '')
}

/** With its headers and their secrets it would be taken for a path. */
const CURL_COMMAND = /^\s*curl\s/i

/** Ids don't count. */
export function isSameAddress(one: RequestAddress, other: RequestAddress): boolean {
  return (
    one.baseUrl === other.baseUrl &&
    one.pathTemplate === other.pathTemplate &&
    sameParamRows(one.pathParams, other.pathParams) &&
    sameParamRows(one.queryParams, other.queryParams)
  )
}

function sameParamRows(rows: readonly EndpointParamRow[], others: readonly EndpointParamRow[]) {
  const members = ['key', 'value', 'description', 'required', 'enabled'] as const
  return (
    rows.length === others.length &&
    rows.every((row, index) => members.every((name) => row[name] === others[index]?.[name]))
  )
}

/** What stands in front of the query. */
function readPlace(
  before: RequestAddress,
  typed: string,
): Omit<RequestAddress, 'queryParams'> | null {
  const { baseUrl, pathTemplate, pathParams } = before
  // Untouched, it keeps its parts as they are.
  if (typed === displayPlace(before)) return { baseUrl, pathTemplate, pathParams }
  const text = withPlaceholders(before, typed)
  if (text === '') return { baseUrl: '', pathTemplate: '', pathParams }
  const address = withScheme(text)
  if (address === null) {
    // A base without a server stands in the text itself.
    const server = /^https?:/i.test(baseUrl) ? baseUrl.replace(/\/+$/, '') : ''
    // Behind two slashes stands a host, maybe with a password: it never becomes a path of the known server.
    const isPath = server !== '' && !text.startsWith('//')
    return {
      baseUrl: server,
      pathTemplate: isPath ? templateOf(server, text.replace(/^\/?/, '/')) : text,
      pathParams: pathRowsFromTemplate(text, pathParams),
    }
  }
  if (addressFault(address) !== null) return null
  const url = new URL(address)
  const path = decodePath(url.pathname)
  return {
    baseUrl: url.origin,
    pathTemplate: templateOf(url.origin, path),
    pathParams: pathRowsFromTemplate(path, pathParams),
  }
}

/** A path that still stands there as it was shown, with its values, is the template behind another server. */
function withPlaceholders({ baseUrl, ...before }: RequestAddress, text: string): string {
  // A template with a last slash holds the base, too.
  const pathTemplate = before.pathTemplate.replace(baseUrl, '')
  const shown = displayPlace({ ...before, baseUrl: '', pathTemplate })
  const isThere = shown.startsWith('/') && text.endsWith(shown)
  return isThere ? text.slice(0, -shown.length) + pathTemplate : text
}

/** Only placeholders and letters outside ASCII: any other escape means something else than its character. */
function decodePath(path: string): string {
  return path.replace(/%7b.*?%7d|(?:%[89a-f][\da-f])+/gi, (escaped) => {
    try {
      const text = decodeURIComponent(escaped)
      return /^(?:\{.*\}|[\p{L}\p{M}]+)$/u.test(text) ? text : escaped
    } catch {
      return escaped
    }
  })
}

/** A row that still stands there as it was shown stays as it is, with any `&`, `#` or `+` in it. */
function readQuery(
  query: string,
  shown: readonly EndpointParamRow[],
  known: readonly EndpointParamRow[],
): EndpointParamRow[] {
  const unmet = new Set(shown.toSorted((a, b) => b.value.length - a.value.length))
  const rows: EndpointParamRow[] = []
  let rest = `${query}&`
  while (rest !== '' && !rest.startsWith('#')) {
    const untouched = [...unmet].find((row) => rest.startsWith(`${displayPair(row)}&`))
    const pair = untouched ? displayPair(untouched) : rest.slice(0, rest.search(/[&#]/))
    if (untouched) unmet.delete(untouched)
    rows.push(...(untouched ? [untouched] : readPair(pair, known)))
    rest = rest.slice(pair.length).replace(/^&/, '')
  }
  return rows
}

function readPair(pair: string, known: readonly EndpointParamRow[]): EndpointParamRow[] {
  return Array.from(new URLSearchParams(pair), ([key, value]) => ({
    ...createParamRow(false, 'query'),
    key,
    value,
    description: known.find((row) => row.key.trim() === key.trim())?.description ?? '',
  }))
}

/** Rows that are switched off or have no name yet keep their places between the others. */
function withUnshownRows(
  typedRows: readonly EndpointParamRow[],
  before: readonly EndpointParamRow[],
  shown: readonly EndpointParamRow[],
): EndpointParamRow[] {
  const rest = [...typedRows]
  return [...before.flatMap((row) => (shown.includes(row) ? rest.splice(0, 1) : [row])), ...rest]
}

function isNewAddress(before: RequestAddress, after: RequestAddress): boolean {
  if (before.pathTemplate === after.pathTemplate) return false
  const [from, to] = [URL.parse(displayPlace(before)), URL.parse(displayPlace(after))]
  return from !== null && to !== null && from.host !== to.host && endOf(from) !== endOf(to)
}

/** On another server, the same endpoint may lie in other folders. */
const endOf = ({ pathname }: URL) => pathname.split('/').findLast(Boolean)

function displayPlace(address: RequestAddress): string {
  return buildDisplayUrl({ ...address, queryParams: [] })
}
