import type { Id } from '../../../contract/api/common.ts'
import type { EndpointTestRequest, EndpointTestResult } from '../../../contract/api/endpointTest.ts'
import { write } from './write.ts'

export function executeEndpointTest(
  workspaceId: Id,
  request: EndpointTestRequest,
): Promise<EndpointTestResult> {
  return write('POST', `/api/workspaces/${workspaceId}/endpoint-tests/execute`, request)
}
