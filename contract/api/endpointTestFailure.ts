/** Why an API has given no answer, as far as its user can do something about that. */
export type EndpointTestFault =
  'SCHEME' | 'CERTIFICATE' | 'REFUSED' | 'UNKNOWN_NAME' | 'TOO_SLOW' | 'CUT_OFF' | 'FAILED'

/** By the codes and messages of the system, OpenSSL, BoringSSL, and both HTTP clients of Node.js. */
const FAULTS: readonly (readonly [EndpointTestFault, RegExp])[] = [
  ['SCHEME', /wrong.version.number|packet.length.too.long|HPE_INVALID_CONSTANT/i],
  ['CERTIFICATE', /^(?!ERR_SSL|EPROTO)\S*(?:CERT|UNABLE_TO_|INVALID_CA|HOSTNAME_MISMATCH)/],
  ['REFUSED', /^(?:ECONNREFUSED|EHOSTUNREACH|EHOSTDOWN|ENETUNREACH)/],
  ['UNKNOWN_NAME', /^(?:ENOTFOUND|ENODATA|ESERVFAIL|EAI_)/],
  ['TOO_SLOW', /^(?:ETIMEDOUT|ETIMEOUT|UND_ERR_\w+_TIMEOUT)/],
  ['CUT_OFF', /^(?:ECONNRESET|ECONNABORTED|EPIPE|UND_ERR_SOCKET|HPE_INVALID_EOF)/],
]
const OPENSSL_MESSAGE = /^.*?error:[\da-f]+:[^:]*:[^:]*:([^:]+).*$/is
const LONGEST_DETAIL = 200

/** The fault, and in the system's own words what happened. */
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
