import type { ParameterRowBody } from '../../../contract/api/rows.ts'
import { numbered } from '../../content/content.ts'
import { EMPTY_PARAMETER, pathNames, tidyPath } from '../parameters.ts'
import { decoded, isObject, listOf, member, objectOf, textOf, type Value } from '../values.ts'
import { activeRows, describe } from './rows.ts'
import { withoutLogin, withoutSecret } from './secrets.ts'

interface Address {
  /** "https://api.example.com" or "{{baseUrl}}"; empty when the address begins with its path. */
  readonly origin: string
  readonly endpoint: string
  readonly pathParameters: readonly ParameterRowBody[]
  readonly queryParameters: readonly ParameterRowBody[]
}

export function readAddress(url: unknown): Address {
  const parts = objectOf(url)
  const raw = typeof url === 'string' ? url : textOf(parts.raw) || joined(parts)
  const [, origin = '', path = '', query = ''] =
    /^((?:[a-z]+:\/\/)?[^/?#]*)([^?#]*)\??([^#]*)/i.exec(raw.trim()) ?? []
  const endpoint = path
    .replace(/\{\{([^{}]+)\}\}/g, '{$1}')
    .split('/')
    .map((part) => part.replace(/^:([^:{}]+)$/, '{$1}'))
    .join('/')
  const variables = new Map(activeRows(parts.variable).map((row) => [textOf(row.key), row]))
  return {
    origin,
    endpoint: tidyPath(endpoint),
    pathParameters: numbered(
      pathNames(endpoint).map((name) => parameter(name, variables.get(name) ?? {}, true)),
    ),
    queryParameters: numbered(
      (Array.isArray(parts.query) ? activeRows(parts.query) : pairsOf(query)).map((row) =>
        parameter(decoded(textOf(row.key)), row, false),
      ),
    ),
  }
}

/** The servers of requests, with the collection's own values for its variables; null while one is left. */
export function serversWith(variables: unknown): (origin: string) => string | null {
  const values = new Map(
    listOf(variables)
      .filter(isObject)
      .map((variable) => [textOf(variable.key ?? variable.id), textOf(variable.value)]),
  )
  const resolve = (text: string) =>
    text.replace(/\{\{([^{}]+)\}\}/g, (place, name) => values.get(name.trim()) || place)
  return (origin) => {
    // A variable may be made of others.
    const server = withoutLogin(resolve(resolve(origin)))
    if (/^\/|^$|\{\{/.test(server)) return null
    return (/^https?:\/\//i.test(server) ? server : `http://${server}`).replace(/\/$/, '')
  }
}

function parameter(keyName: string, row: Value, required: boolean) {
  return {
    ...EMPTY_PARAMETER,
    keyName,
    required,
    exampleValue: withoutSecret(keyName, decoded(textOf(row.value))),
    description: describe(row),
  }
}

function joined({ protocol, host, port, path }: Value): string {
  const scheme = protocol ? `${textOf(protocol)}://` : ''
  const name = Array.isArray(host) ? host.map(textOf).join('.') : textOf(host)
  const steps = listOf(path).map((step) => textOf(member(step, 'value') ?? step))
  return `${scheme}${name}${port ? `:${textOf(port)}` : ''}/${steps.join('/') || textOf(path)}`
}

function pairsOf(query: string): Value[] {
  return query
    .split('&')
    .filter(Boolean)
    .map((pair) => {
      const [key = '', ...value] = pair.split('=')
      return { key, value: value.join('=') }
    })
}
