import type { AnswerOf, CallName } from '../../../contract/calls.ts'
import { LINK_PASSWORD_HEADER } from '../../../contract/constants.ts'
import { API_BASE_URL, isLocalHostName } from '../settings/baseUrls.ts'
import type { TypedCall } from './apiCall.ts'
import { toNetworkApiError } from './apiError.ts'
import { loadDemoLayer, mayBeDemoLink, routeDemoRequest } from './demoLayer.ts'
import { type MissingFeatures, readApiError } from './errorBody.ts'
import { parseAnswer } from './parseAnswer.ts'
import { requestHeaders, requestInit } from './requestInit.ts'

const MISSING_FEATURES: MissingFeatures = {
  'GET /api/public-links/:token/category-preview':
    '외부 공개 링크 카테고리 미리보기 기능을 찾지 못했습니다. 백엔드를 최신 코드로 다시 실행해 주세요.',
}

export async function sendPublicRequest<Name extends CallName>(
  call: TypedCall<Name>,
  password?: string | null,
): Promise<AnswerOf<Name>> {
  try {
    if (mayBeDemoLink(call.sent)) await loadDemoLayer()
    const demo = routeDemoRequest(call)
    if (demo.handled) return demo.payload
    const headers = requestHeaders(call)
    if (password) headers.set(LINK_PASSWORD_HEADER, toHeaderText(password))
    const answer = await fetch(`${publicApiOrigin()}${call.path}`, requestInit(call, headers))
    if (!answer.ok) throw await readApiError(answer, call, MISSING_FEATURES)
    return parseAnswer(answer, await answer.text())
  } catch (error) {
    throw toNetworkApiError(call.path, error)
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
