import type { EndpointTestRequest, EndpointTestResult } from '../../contract/api/endpointTest.ts'
import { SETTLEMENT_RESULT } from '../story/documents.ts'
import { COMMIT, ORDER_ID, PARTNER, REQUEST_ID } from '../story/names.ts'
import { prettyJson } from '../story/rows.ts'

/** Nothing is sent: the story's own server seems to answer. */
export function demoEndpointTestResult({ url, method }: EndpointTestRequest): EndpointTestResult {
  const isXml = url.includes('settlement')
  const order = {
    orderId: ORDER_ID,
    syncStatus: method === 'GET' ? 'COMPLETED' : 'QUEUED',
    documentVersion: 4,
    gitCommit: COMMIT,
    partnerCode: PARTNER.code,
  }
  return {
    finalUrl: url,
    statusCode: method === 'POST' ? 202 : 200,
    statusText: method === 'POST' ? 'Accepted' : 'OK',
    durationMs: 86,
    headers: [
      { key: 'content-type', value: isXml ? 'application/xml' : 'application/json' },
      { key: 'x-request-id', value: REQUEST_ID },
    ],
    body: isXml ? SETTLEMENT_RESULT : prettyJson(order),
  }
}
