import type { Id } from '../../../contract/api/common.ts'
import type { EndpointTestRequest } from '../../../contract/api/endpointTest.ts'
import { call } from '../http/call.ts'

export function executeEndpointTest(workspaceId: Id, body: EndpointTestRequest) {
  return call('POST /api/workspaces/:workspaceId/endpoint-tests/execute', { workspaceId, body })
}
