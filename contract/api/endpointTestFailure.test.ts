import { expect, test } from 'vitest'
import { readEndpointTestFault } from './endpointTestFailure.ts'

const OPENSSL =
  '80AC:error:0A00010B:SSL routines:ssl3_get_record:wrong version number:../a.c:350:\n'

test.each([
  ['SCHEME', 'ERR_SSL_WRONG_VERSION_NUMBER', OPENSSL, 'wrong version number'],
  ['SCHEME', 'EPROTO', `write EPROTO ${OPENSSL}`, 'wrong version number'],
  ['SCHEME', 'HPE_INVALID_CONSTANT', 'Expected HTTP/', 'Expected HTTP/'],
  ['CERTIFICATE', 'DEPTH_ZERO_SELF_SIGNED_CERT', 'self-signed certificate'],
  ['CERTIFICATE', 'ERR_TLS_CERT_ALTNAME_INVALID', 'Host: a.test. is not in the names'],
  ['CERTIFICATE', 'UNABLE_TO_GET_ISSUER_CERT_LOCALLY', 'unable to get local issuer certificate'],
  ['REFUSED', 'ECONNREFUSED', 'connect ECONNREFUSED 127.0.0.1:8080'],
  ['UNKNOWN_NAME', 'ENOTFOUND', 'getaddrinfo ENOTFOUND a.invalid'],
  ['TOO_SLOW', 'UND_ERR_CONNECT_TIMEOUT', 'Connect Timeout Error'],
  ['CUT_OFF', 'UND_ERR_SOCKET', 'other side closed'],
  ['CUT_OFF', 'ECONNRESET', 'socket hang up'],
  // The server wants a certificate of its visitor: no fault of its own.
  ['FAILED', 'ERR_SSL_TLSV13_ALERT_CERTIFICATE_REQUIRED', 'certificate required'],
  ['PORT', undefined, 'bad port'],
  ['FAILED', 'EBUSY', '', 'EBUSY'],
])('%s: %s %j', (fault, code, message, detail = message) => {
  const reason = Object.assign(new Error(message), { code })
  const failures = [reason, new TypeError('fetch failed', { cause: new AggregateError([reason]) })]
  expect(failures.map(readEndpointTestFault)).toEqual([
    { fault, detail },
    { fault, detail },
  ])
})
