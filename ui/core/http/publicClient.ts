import { LINK_PASSWORD_HEADER } from '../../../contract/constants.ts'
import { API_BASE_URL, isLocalHostName } from '../settings/baseUrls.ts'
import type { ApiCall } from './apiCall.ts'
import { toNetworkApiError } from './apiError.ts'
import { loadDemoLayer, mayBeDemoLink, routeDemoRequest } from './demoLayer.ts'
import { readApiError } from './errorBody.ts'
import { trackRequest } from './requestActivity.ts'
import { requestHeaders, requestInit } from './requestInit.ts'

/** The way of the anonymous visitor: no cache, and a refusal asks for a password instead of signing out. */
export function publicRequest<Answer>(
  path: string,
  call: ApiCall = {},
  password: string | null = null,
): Promise<Answer> {
  return trackRequest(() => sendPublicRequest(path, call, password)) as Promise<Answer>
}

export async function sendPublicRequest(
  path: string,
  call: ApiCall = {},
  password: string | null = null,
): Promise<unknown> {
  try {
    if (mayBeDemoLink(path)) await loadDemoLayer()
    const demo = routeDemoRequest(path, call)
    if (demo.handled) return demo.payload
    const headers = requestHeaders(call)
    if (password && !headers.has(LINK_PASSWORD_HEADER)) {
      headers.set(LINK_PASSWORD_HEADER, toHeaderText(password))
    }
    const answer = await fetch(`${publicApiOrigin()}${path}`, requestInit(call, headers))
    if (!answer.ok) throw await readApiError(answer, path)
    return answer.status === 204 ? undefined : await answer.json()
  } catch (error) {
    throw toNetworkApiError(path, error)
  }
}

/** A link opened on a workspace's own domain asks that domain. */
function publicApiOrigin(): string {
  const { protocol, hostname, pathname, origin } = window.location
  const isPublicPage = protocol === 'https:' && /(?:^|\/)public\//.test(pathname)
  return isPublicPage && !isLocalHostName(hostname) ? origin : API_BASE_URL
}

/** A header carries bytes, not letters: each character stands for one byte of the UTF-8 text. */
function toHeaderText(text: string): string {
  return String.fromCharCode(...new TextEncoder().encode(text))
}
