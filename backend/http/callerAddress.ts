import { BlockList, isIP, isIPv6 } from 'node:net'

/** Who calls, by the other end of the connection and its `X-Forwarded-For`. */
export type CallerAddress = (connected: string, forwardedFor: string | undefined) => string

/** Anybody can write that header: only the entry that our own proxy has added, the last, is believed. */
export function callerAddressBehind(trustedProxy: string | null): CallerAddress {
  // It knows an address in all its spellings, also IPv4 inside IPv6.
  const proxies = new BlockList()
  if (trustedProxy !== null) proxies.addAddress(trustedProxy, familyOf(trustedProxy))
  return (connected, forwardedFor) => {
    const last = withoutPort(forwardedFor?.split(',').at(-1)?.trim() ?? '')
    return isIP(last) && proxies.check(connected, familyOf(connected)) ? last : connected
  }
}

/** Each connection has another: "1.2.3.4:5678", "[2001:db8::7]:443". */
function withoutPort(entry: string): string {
  const [, inBrackets, ipv4] = /^(?:\[(.*)\]|([\d.]+))(?::\d+)?$/.exec(entry) ?? []
  return inBrackets ?? ipv4 ?? entry
}

/** What limits count by: a single connection to the Internet has all addresses of an IPv6 network of 64 bits. */
export function networkOf(address: string): string {
  const isIPv4Inside = address.includes('.')
  if (!isIPv6(address) || isIPv4Inside) return address
  const [start = [], end = []] = address.split('::').map((part) => part.split(':').filter(Boolean))
  const zeros = Array<string>(8 - start.length - end.length).fill('0')
  return [...start, ...zeros, ...end].slice(0, 4).join(':')
}

/**
 * One customer may have 65,536 networks of IPv6, which count as one where callers take turns, where a single account
 * or link is tried and where much is stored. Else each counts for itself: a mobile operator gives as many to its
 * customers.
 */
export function customerOf(network: string): string {
  return network.includes('.') ? network : network.split(':').slice(0, 3).join(':')
}

function familyOf(address: string) {
  return isIPv6(address) ? 'ipv6' : 'ipv4'
}
