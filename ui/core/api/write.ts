import type { ApiCall } from '../http/apiCall.ts'
import { request } from '../http/request.ts'
import type { RequestMeta } from '../http/requestActivity.ts'

type WriteMethod = 'POST' | 'PUT' | 'PATCH' | 'DELETE'

const WORKING: RequestMeta = { detail: '요청한 작업을 처리하고 있습니다.' }

/** Sends a change, with the record as JSON when there is one. */
export function write<Answer = void>(
  method: WriteMethod,
  path: string,
  record?: object,
  extra: Pick<ApiCall, 'headers' | 'signal' | 'progress'> = {},
): Promise<Answer> {
  const body = record && JSON.stringify(record)
  return request<Answer>(path, { progress: WORKING, ...extra, method, body })
}
