import type { ParameterRowBody } from '../../../contract/api/rows.ts'
import { numbered } from '../../content/content.ts'
import { LONGEST_LINE } from '../../http/input.ts'
import { EMPTY_PARAMETER, type Parameter, pathNames, tidyPath } from '../parameters.ts'
import { decoded, isObject, listOf, member, objectOf, textOf, type Value } from '../values.ts'
import { activeRows, describe } from './rows.ts'
import { withoutSecret, withoutTextSecrets, withoutTokens } from './secrets.ts'

interface Address {
  /** Null when the address begins with its path, or with a variable that has no value. */
  readonly serverUrl: string | null
  readonly endpoint: string
  readonly pathParameters: readonly ParameterRowBody[]
  readonly queryParameters: readonly Parameter[]
}

/** A collection's variables by their names, the secret ones without a value. */
export type Variables = ReadonlyMap<string, Value>

export function variablesOf(collection: Value): Variables {
  return new Map(
    listOf(collection.variable)
      .filter(isObject)
      .filter(({ disabled }) => disabled !== true)
      .map((variable) => {
        const name = textOf(variable.key ?? variable.id)
        const isSecret = variable.type === 'secret' || /key$/i.test(name)
        return [name, isSecret ? { ...variable, value: '' } : variable]
      }),
  )
}

export function readAddress(url: unknown, ofCollection: Variables): Address {
  const parts = objectOf(url)
  const raw = typeof url === 'string' ? url : textOf(parts.raw) || joined(parts)
  const [, origin = '', path = '', query = ''] =
    /^((?:[a-z]+:\/\/)?[^/?#]*)([^?#]*)\??([^#]*)/i.exec(raw.trim()) ?? []
  const endpoint = withoutTokens(path)
    .replace(/\{\{([^{}]+)\}\}/g, '{$1}')
    .split('/')
    .map((part) => part.replace(/^:([^:{}]+)$/, '{$1}'))
    .join('/')
  const variables = new Map(activeRows(parts.variable).map((row) => [textOf(row.key), row]))
  const rows = Array.isArray(parts.query) ? activeRows(parts.query) : pairsOf(query)
  return {
    serverUrl: serverOf(origin, ofCollection),
    endpoint: tidyPath(endpoint),
    pathParameters: numbered(
      pathNames(endpoint).map((name) =>
        parameter(name, variables.get(name) ?? ofCollection.get(name) ?? {}, true),
      ),
    ),
    queryParameters: rows.map(queryParameter),
  }
}

/** More than is kept of an address. Variables that hold each other a thousand times would fill the memory. */
const TOO_LONG = LONGEST_LINE + 1

/** Of "https://api.example.com" or "{{baseUrl}}". */
function serverOf(origin: string, variables: Variables): string | null {
  const fill = (place: string, name: string) =>
    textOf(variables.get(name.trim())?.value).slice(0, TOO_LONG) || place
  const resolve = (text: string) =>
    text.length < TOO_LONG ? text.replace(/\{\{([^{}]+)\}\}/g, fill) : ''
  // A variable may be made of others.
  const server = resolve(resolve(origin.replace(/^([a-z]+:\/\/)?.*@/i, '$1')))
  if (/^\/|^$|\{\{/.test(server)) return null
  const address = /^https?:\/\//i.test(server) ? server : `http://${server}`
  return withoutTextSecrets(address).replace(/\/$/, '')
}

export const queryParameter = (row: Value) => parameter(decoded(textOf(row.key)), row, false)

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
