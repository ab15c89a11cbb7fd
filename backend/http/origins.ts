import { BlockList, isIP } from 'node:net'
import { CLIENT_HEADER, LINK_PASSWORD_HEADER, READ_ID_HEADER } from '../../contract/constants.ts'

/** The pages that may call this server with the user's cookie. Writing calls from others are refused (CSRF). */
export function allowedOrigins(url: string, listening: { host: string; port: number }) {
  const own = new URL(url).origin
  if (!isLoopback(listening.host)) return new Set([own])
  const local = ['localhost', '127.0.0.1'].flatMap((host) =>
    [listening.port, 5173].map((port) => `http://${host}:${port}`),
  )
  return new Set([own, ...local])
}

const loopback = new BlockList()
loopback.addSubnet('127.0.0.0', 8, 'ipv4')
loopback.addAddress('::1', 'ipv6')

/** In each of its spellings, also as part of an address and as IPv4 inside IPv6. */
export function isLoopback(host: string): boolean {
  if (host === 'localhost') return true
  const address = host.replace(/^\[(.*)\]$/, '$1')
  const version = isIP(address)
  return version !== 0 && loopback.check(address, `ipv${version === 6 ? 6 : 4}`)
}

export const PREFLIGHT_HEADERS = {
  'Access-Control-Allow-Methods': 'GET, POST, PUT, PATCH, DELETE',
  'Access-Control-Allow-Headers': [
    'Content-Type',
    'Authorization',
    CLIENT_HEADER,
    READ_ID_HEADER,
    LINK_PASSWORD_HEADER,
  ].join(', '),
  'Access-Control-Max-Age': '600',
}

export function corsHeaders(origin: string) {
  return {
    'Access-Control-Allow-Origin': origin,
    'Access-Control-Allow-Credentials': 'true',
    'Access-Control-Expose-Headers': 'Server-Timing, Retry-After',
  }
}
