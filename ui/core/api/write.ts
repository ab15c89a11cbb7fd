import type { ApiCall } from '../http/apiCall.ts'
import { request } from '../http/request.ts'

type WriteMethod = 'POST' | 'PUT' | 'PATCH' | 'DELETE'

/** Sends a change, with the record as JSON when there is one. */
export function write<Answer = void>(
  method: WriteMethod,
  path: string,
  record?: object,
  extra: Pick<ApiCall, 'headers' | 'signal'> = {},
): Promise<Answer> {
  return request<Answer>(path, { ...extra, method, body: record && JSON.stringify(record) })
}
