import type { ApiCall } from './apiCall.ts'

/** The caller's headers, and the content type of a plain text body. */
export function requestHeaders({ headers: given, body }: ApiCall): Headers {
  const headers = new Headers(given)
  if (typeof body === 'string' && body !== '' && !headers.has('Content-Type')) {
    headers.set('Content-Type', 'application/json')
  }
  return headers
}

/** The call for `fetch`; the session's cookies travel to another origin too. */
export function requestInit({ method, body, signal }: ApiCall, headers: Headers): RequestInit {
  return { method, headers, body, signal, credentials: 'include' }
}
