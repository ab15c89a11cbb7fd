import { BlockList, isIP, isIPv6 } from 'node:net'

/** Who calls, by the other end of the connection and its `X-Forwarded-For`. */
export type CallerAddress = (connected: string, forwardedFor: string | undefined) => string

/** Anybody can write that header: only the entry that our own proxy has added, the last, is believed. */
export function callerAddressBehind(trustedProxy: string | null): CallerAddress {
  // It knows an address in all its spellings, also IPv4 inside IPv6.
  const proxies = new BlockList()
  if (trustedProxy !== null) proxies.addAddress(trustedProxy, familyOf(trustedProxy))
  return (connected, forwardedFor) => {
    const last = forwardedFor?.split(',').at(-1)?.trim() ?? ''
    return isIP(last) && proxies.check(connected, familyOf(connected)) ? last : connected
  }
}

function familyOf(address: string) {
  return isIPv6(address) ? 'ipv6' : 'ipv4'
}
