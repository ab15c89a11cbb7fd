import type { HttpMethod } from '../../../../contract/api/rows.ts'
import { matchesSearchTerms } from '../../../core/display/searchTerms.ts'
import { translate } from '../../../core/language/translate.ts'
import { buildDisplayUrl } from '../address/address.ts'
import {
  ENDPOINT_TEST_METHODS,
  type EndpointRequestRecord,
  isFromDocument,
  requestName,
} from '../requests/records.ts'

export type EndpointRequestFilter = 'ALL' | 'LINKED' | 'MANUAL' | 'RECENT' | 'FAILED' | HttpMethod

/** The counts are of all requests, whatever is searched or filtered. */
export function filterChips(requests: readonly EndpointRequestRecord[]) {
  const chip = (value: EndpointRequestFilter, name: string = value) => {
    const count = requests.filter((one) => matchesEndpointTestFilter(one, value)).length
    return { value, label: `${name} ${count}` }
  }
  return [
    chip('ALL', translate('전체')),
    chip('LINKED', translate('문서')),
    chip('MANUAL', translate('수동')),
    chip('RECENT', translate('최근 실행')),
    chip('FAILED', translate('실패')),
    ...ENDPOINT_TEST_METHODS.map((method) => chip(method)),
  ]
}

export function matchesEndpointTestFilter(
  request: EndpointRequestRecord,
  filter: EndpointRequestFilter,
): boolean {
  switch (filter) {
    case 'ALL':
      return true
    case 'LINKED':
      return isFromDocument(request)
    case 'MANUAL':
      return !isFromDocument(request)
    case 'RECENT':
      return request.lastRunAt !== null
    case 'FAILED':
      return (request.lastStatusCode ?? 0) >= 400
    default:
      return request.method === filter
  }
}

export function matchesEndpointTestSearch(request: EndpointRequestRecord, search: string): boolean {
  return matchesSearchTerms(
    search,
    requestName(request),
    request.method,
    request.baseUrl,
    request.pathTemplate,
    buildDisplayUrl(request),
    request.linkedDocumentLabel,
    ...request.categoryPath,
    request.lastStatusCode?.toString(),
    isFromDocument(request) ? translate('문서 기반 요청') : translate('수동 요청'),
  )
}
