import type { ApiCall } from './apiCall.ts'

/** The caller's headers, and the content type of what is sent. */
export function requestHeaders({ headers: given, body }: ApiCall): Headers {
  const headers = new Headers(given)
  if (body !== undefined) headers.set('Content-Type', 'application/json')
  return headers
}

/** The call for `fetch`; the session's cookies travel to another origin too. */
export function requestInit({ name, body, signal }: ApiCall, headers: Headers): RequestInit {
  const [method] = name.split(' ')
  return { method, headers, body, signal, credentials: 'include' }
}
