import type { Id } from '../../../../contract/api/common.ts'
import {
  type EndpointTestRequest,
  type EndpointTestResult,
  headerFault,
} from '../../../../contract/api/endpointTest.ts'
import { executeEndpointTest } from '../../../core/api/endpointTest.ts'
import { desktopBridge } from '../../../core/desktop.ts'
import { errorText } from '../../../core/errorText.ts'
import { trackRequest } from '../../../core/http/requestActivity.ts'
import { translate } from '../../../core/language/translate.ts'
import { publishEndpointTestContext } from '../../../core/screens/endpointTestContext.ts'
import { formBodyOf, writeForm } from '../../../model/request/formBody.ts'
import { buildEndpointRequestUrl } from '../address/address.ts'
import {
  type EndpointHeaderRow,
  type EndpointRequestRecord,
  headerOf,
  rowsInUse,
  sendsBody,
} from '../requests/records.ts'
import { executeEndpointTestInBrowser } from './browserRun.ts'
import { isPrivateNetworkUrl } from './privateNetwork.ts'

/** An answer of any status is a result. */
export type RunOutcome =
  | { readonly result: EndpointTestResult; readonly failure: null }
  | { readonly result: null; readonly failure: RunFailure }

export interface RunFailure {
  readonly text: string
  /** The row of a header that no request can have. */
  readonly headerId: string | null
}

/** Sends the request, and tells the assistant what came of it. */
export async function runEndpointTest(
  record: EndpointRequestRecord,
  workspaceId: Id,
): Promise<RunOutcome> {
  const request: EndpointTestRequest = {
    method: record.method,
    url: buildEndpointRequestUrl(record),
    ...headersAndBody(record),
  }
  const outcome: RunOutcome = await send(request, workspaceId).then(
    (result) => ({ result, failure: null }),
    (error: unknown) => ({
      result: null,
      failure: {
        text: errorText(error, translate('API 테스트를 실행하지 못했습니다.')),
        headerId: sentHeaderRows(record).find((row) => headerFault(headerOf(row)))?.id ?? null,
      },
    }),
  )
  const origin = { workspaceId, documentId: record.linkedDocumentId }
  publishEndpointTestContext(request, outcome.result, outcome.failure?.text ?? null, origin)
  return outcome
}

/** The host reaches everything. Without one, only the page itself reaches the user's own network. */
function send(request: EndpointTestRequest, workspaceId: Id): Promise<EndpointTestResult> {
  const host = desktopBridge()
  if (host) return trackRequest(() => host.executeEndpointTest(request))
  if (isPrivateNetworkUrl(request.url)) {
    return trackRequest(() => executeEndpointTestInBrowser(request))
  }
  return executeEndpointTest(workspaceId, request)
}

/** JSON fields go out as the form that the header names. */
function headersAndBody(
  record: EndpointRequestRecord,
): Pick<EndpointTestRequest, 'headers' | 'body'> {
  const headers = sentHeaderRows(record).map(headerOf)
  const body = sendsBody(record) ? record.body : ''
  const form = formBodyOf(headers, body)
  return form ? writeForm(form, headers) : { headers, body }
}

/** Of rows with the same name, the first gives the place and the last the value. */
function sentHeaderRows({ headers }: EndpointRequestRecord): EndpointHeaderRow[] {
  const rows = rowsInUse(headers).map((row) => [row.key.trim().toLowerCase(), row] as const)
  return [...new Map(rows).values()]
}
