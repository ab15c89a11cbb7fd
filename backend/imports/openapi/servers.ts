import { isObject, listOf, member, textOf, type Value } from '../values.ts'

/** Where a file's operations are called, as it says it: perhaps without a host. Null when it says nothing. */
export function serverOfFile(root: Value): string | null {
  if (root.swagger === undefined) return firstServer(root)
  const host = textOf(root.host)
  const scheme = textOf(listOf(root.schemes)[0]) || 'https'
  return withoutLastSlash(`${host && `${scheme}://${host}`}${textOf(root.basePath)}`) || null
}

/** Null for an operation that is called where the file says. */
export function serverOfOperation(operation: Value, path: Value): string | null {
  return firstServer(operation) ?? firstServer(path)
}

function firstServer({ servers }: Value): string | null {
  const server = listOf(servers)[0]
  if (!isObject(server)) return null
  const url = textOf(server.url).replace(
    /\{([^{}]+)\}/g,
    (place, name) => textOf(member(member(server.variables, name), 'default')) || place,
  )
  return withoutLastSlash(url || '/')
}

/** The root of an unnamed host stays. */
const withoutLastSlash = (url: string) => url.replace(/(.)\/$/, '$1')
