import { CLIENT_HEADER, LINK_PASSWORD_HEADER, READ_ID_HEADER } from '../../contract/constants.ts'

/** The pages that may call this server with the user's cookie. */
export function allowedOrigins(url: string, listening: { host: string; port: number }) {
  const own = new URL(url).origin
  if (!isLoopback(listening.host)) return new Set([own])
  const local = ['localhost', '127.0.0.1'].flatMap((host) =>
    [listening.port, 5173].map((port) => `http://${host}:${port}`),
  )
  return new Set([own, ...local])
}

export function isLoopback(host: string): boolean {
  return host === 'localhost' || host === '::1' || host === '[::1]' || /^127\./.test(host)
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
