import type { LookupAddress } from 'node:dns'
import { lookup, Resolver } from 'node:dns/promises'
import { BlockList, isIP, type LookupFunction } from 'node:net'

const PRIVATE_RANGES = [
  ['0.0.0.0', 8],
  ['10.0.0.0', 8],
  ['100.64.0.0', 10],
  ['127.0.0.0', 8],
  ['169.254.0.0', 16],
  ['172.16.0.0', 12],
  ['192.0.0.0', 24],
  ['192.0.2.0', 24],
  ['192.168.0.0', 16],
  ['198.18.0.0', 15],
  ['198.51.100.0', 24],
  ['203.0.113.0', 24],
  ['224.0.0.0', 3],
  // All of IPv6 that isn't global, then what wraps an IPv4 address or only documents.
  ['::', 3],
  ['4000::', 2],
  ['8000::', 1],
  ['2001::', 23],
  ['2001:db8::', 32],
  ['2002::', 16],
] as const

// One list each, since a list of both takes every IPv4 address for a wrapped one.
const notPublic = { 4: new BlockList(), 6: new BlockList() }
for (const [range, bits] of PRIVATE_RANGES) {
  if (range.includes(':')) notPublic[6].addSubnet(range, bits, 'ipv6')
  else notPublic[4].addSubnet(range, bits, 'ipv4')
}

export function isPublicAddress(address: string): boolean {
  const version = isIP(address)
  if (version === 4) return !notPublic[4].check(address, 'ipv4')
  return version === 6 && !notPublic[6].check(address, 'ipv6')
}

/**
 * Keeps calls to other servers out of the own network (SSRF). Finds the address behind a name, for a connection to
 * exactly that address: the name may lead elsewhere when it is asked again. Answers null for one of the own network.
 */
export async function findPublicAddress(url: URL, allowPrivate: boolean, signal: AbortSignal) {
  const host = url.hostname.replace(/^\[|\]$/g, '')
  const { address, family } = await findAddress(host, signal)
  if (!allowPrivate && !isPublicAddress(address)) return null
  const connectTo: LookupFunction = (_name, options, found) =>
    options.all ? found(null, [{ address, family }]) : found(null, address, family)
  return connectTo
}

/** No name server knows the name, or there is none to ask. */
const UNKNOWN_NAME = ['ENOTFOUND', 'ENODATA', 'EREFUSED', 'ECONNREFUSED']

/**
 * The system's own search can't be cancelled and has a few threads for everybody, which names that no server
 * answers would occupy. It is asked only for what name servers don't know, such as the hosts file.
 */
export async function findAddress(
  host: string,
  signal: AbortSignal,
  resolver = new Resolver(),
  askSystem: (host: string) => Promise<LookupAddress> = lookup,
): Promise<LookupAddress> {
  if (isIP(host) || !host.includes('.')) return askSystem(host)
  const cancel = () => resolver.cancel()
  signal.addEventListener('abort', cancel)
  try {
    for (const family of [4, 6] as const) {
      signal.throwIfAborted()
      const [address] = await resolver[`resolve${family}`](host).catch(noneIfUnknown)
      if (address) return { address, family }
    }
    return await askSystem(host)
  } finally {
    signal.removeEventListener('abort', cancel)
  }
}

function noneIfUnknown(error: NodeJS.ErrnoException): string[] {
  if (UNKNOWN_NAME.includes(error.code ?? '')) return []
  throw error
}
