/** Why a test was not sent or has no result, for all that run them. `{0}` is the header, or what happened. */
export const ENDPOINT_TEST_FAILURES = {
  METHOD: '지원하지 않는 요청 메서드입니다.',
  URL: 'HTTP 또는 HTTPS 주소를 입력해 주세요.',
  HEADERS: '요청 헤더가 올바르지 않습니다.',
  HEADER: '요청 헤더 형식이 올바르지 않습니다.',
  RESERVED_HEADER: '{0} 헤더는 앱에서 직접 설정할 수 없습니다.',
  BODY: '요청 본문은 10MB 이하의 텍스트여야 합니다.',
  TOO_MANY: '실행 중인 요청이 너무 많습니다. 잠시 후 다시 시도해 주세요.',
  SCHEME: 'http://와 https:// 중 서버가 쓰는 쪽으로 주소를 바꿔 주세요. ({0})',
  PORT: '보안을 위해 웹 요청에 쓸 수 없는 포트이니 서버가 다른 포트를 쓰게 해 주세요.',
  CERTIFICATE: '서버의 인증서를 신뢰할 수 없습니다. ({0})',
  REFUSED: '이 주소와 포트에서 연결을 받는 서버가 없습니다. ({0})',
  UNKNOWN_NAME: '서버 이름을 찾을 수 없습니다. ({0})',
  TOO_SLOW: '서버가 제때 응답하지 않았습니다. ({0})',
  CUT_OFF: '서버가 응답을 마치기 전에 연결을 끊었습니다. ({0})',
  FAILED: 'API 요청에 실패했습니다. ({0})',
  ANSWER_TOO_LARGE: '응답 본문이 10MB 제한을 초과했습니다.',
  TIMEOUT: 'API 요청 시간이 30초를 초과했습니다.',
} as const

/** By the codes and messages of the system, OpenSSL, BoringSSL, and both HTTP clients of Node.js. */
const FAULTS: readonly (readonly [keyof typeof ENDPOINT_TEST_FAILURES, RegExp])[] = [
  ['PORT', /^ bad port$/],
  ['SCHEME', /wrong.version.number|packet.length.too.long|HPE_INVALID_CONSTANT/i],
  ['CERTIFICATE', /^(?!ERR_SSL|EPROTO)\S*(?:CERT|UNABLE_TO_|INVALID_CA|HOSTNAME_MISMATCH)/],
  ['REFUSED', /^(?:ECONNREFUSED|EHOSTUNREACH|EHOSTDOWN|ENETUNREACH)/],
  ['UNKNOWN_NAME', /^(?:ENOTFOUND|ENODATA|ESERVFAIL|EAI_)/],
  ['TOO_SLOW', /^(?:ETIMEDOUT|ETIMEOUT|UND_ERR_\w+_TIMEOUT)/],
  ['CUT_OFF', /^(?:ECONNRESET|ECONNABORTED|EPIPE|UND_ERR_SOCKET|HPE_INVALID_EOF)/],
]
const OPENSSL_MESSAGE = /^.*?error:[\da-f]+:[^:]*:[^:]*:([^:]+).*$/is
const LONGEST_DETAIL = 200

/** Why an API has given no answer, and in the system's own words what happened. */
export function readEndpointTestFault(error: unknown) {
  const { code = '', message } = firstCauseOf(error)
  const [fault = 'FAILED'] = FAULTS.find(([, pattern]) => pattern.test(`${code} ${message}`)) ?? []
  const detail = message.replace(OPENSSL_MESSAGE, '$1').trim().slice(0, LONGEST_DETAIL)
  return { fault, detail: detail || code || 'unknown' }
}

/** Clients wrap what happened. A host with several addresses fails once for each of them. */
function firstCauseOf(error: unknown): Error & { readonly code?: string } {
  if (!(error instanceof Error)) return new Error(String(error))
  const [firstOfSeveral] = error instanceof AggregateError ? error.errors : []
  const cause = error.cause ?? firstOfSeveral
  return cause === undefined ? error : firstCauseOf(cause)
}
