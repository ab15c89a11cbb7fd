import { isIP } from 'node:net'
import { groupBy } from '../../../contract/groupBy.ts'
import { isPublicAddress } from '../../base/publicAddresses.ts'
import type { ImportedOperation } from '../analysis.ts'

interface Address {
  readonly host: string
  readonly path: string
}

/** The whole address of a server, of which a file may name only the path or leave out the scheme. */
export function wholeAddress(named: string, sourceAddress: string | null): string {
  // Readers of published documents see it, and nothing can be sent to an address with a password.
  const server = named.replace(USER, '$1')
  if (hasHost(server)) return server
  if (server.startsWith('//')) return `https:${server}`
  if (HOST_ALONE.test(server)) return `https://${server}`
  if (sourceAddress === null || URL.canParse(server) || !URL.canParse(server, sourceAddress)) {
    return server
  }
  const { origin, pathname } = new URL(server, sourceAddress)
  // Names in braces are filled in by the reader.
  const path = pathname.replaceAll('%7B', '{').replaceAll('%7D', '}')
  return `${origin}${path}`.replace(/\/$/, '')
}

/** A variable at the beginning may stand for one. */
export function hasHost(server: string): boolean {
  return /^(?:[a-z][a-z\d+.-]*:\/\/|\{)/i.test(server)
}

const USER = /^((?:[a-z][a-z\d+.-]*:)?\/\/)[^/?#]*@/i
const HOST_ALONE = /^(?:[a-z\d-]+\.)+[a-z]{2,}(?::\d+)?(?:\/|$)|^[a-z\d.-]+:\d+(?:\/|$)/i

export function isSameAddress(one: string, other: string): boolean {
  const [a, b] = [addressOf(one), addressOf(other)]
  return a.host === b.host && a.path === b.path
}

/** Whether the server that a file names is at an address. Without a host, only the path tells. */
export function isCalledAt(server: string, address: string | null): boolean {
  if (address === null) return false
  return hasHost(server) ? server === address : addressOf(server).path === addressOf(address).path
}

/** In a tie the first that is preferred, else the first by name: some servers list their operations in any order. */
export function mostCommonServer(
  operations: readonly Pick<ImportedOperation, 'serverUrl'>[],
  preferred: readonly (string | null)[],
): string | null {
  const groups = [...groupBy(operations, ({ serverUrl }) => serverUrl)]
  const most = Math.max(...groups.map(([, group]) => group.length))
  const servers = groups.filter(([, group]) => group.length === most).map(([server]) => server)
  return preferred.find((server) => servers.includes(server)) ?? servers.sort()[0] ?? null
}

interface CategoryAddress {
  readonly baseUrl: string | null
  /** The one that the last file gave: empty when it had none, null without a file. */
  readonly fileBaseUrl: string | null
}

/**
 * A newer file replaces what an earlier one gave, never what a person has set, nor a public address by a local one, nor
 * one that can be called by a part of it.
 */
export function mayFollow({ baseUrl, fileBaseUrl }: CategoryAddress, server: string): boolean {
  if ((baseUrl ?? '') !== (fileBaseUrl ?? '')) return false
  if (hasHost(baseUrl ?? '') && !hasHost(server)) return false
  return publicAddress(baseUrl) === null || publicAddress(server) !== null
}

/** A path alone or an address of the own network may be that of any API. */
export function publicAddress(url: string | null): Address | null {
  const address = addressOf(url ?? '')
  const name = address.host.replace(/:\d+$/, '')
  const isLocal = isIP(name) ? !isPublicAddress(name) : !/\.(?!local$|localhost$)[^.]+$/.test(name)
  return isLocal ? null : address
}

/** The domain that its owner has registered, such as "shop.co.kr" of "api.shop.co.kr". */
export function siteOf(host: string): string {
  const name = host.replace(/:\d+$/, '')
  return isIP(name) ? name : (SITE.exec(name)?.[0] ?? name)
}

/** Below a country, many owners share a domain for companies, offices or schools. */
const SITE = /[^.]+\.(?:(?:ac|co|com|edu|go|gov|ne|net|or|org|pe|re)\.[a-z]{2}|[^.]+)$/

/** Without what leads to the same place: scheme, usual port, letter case, last slash. */
export function addressOf(url: string): Address {
  const [, host = '', path = ''] =
    /^(?:(?:[a-z][a-z\d+.-]*:)?\/\/([^/?#]*))?([^?#]*)/i.exec(url) ?? []
  return {
    host: host
      .toLowerCase()
      .replace(/^.*@/, '')
      .replace(/:(80|443)$/, ''),
    path: path.replace(/\/+$/, ''),
  }
}
