import type { ApiCall, ApiRequestOptions } from './apiCall.ts'
import { trackedApiRequest } from './apiClient.ts'
import { isDemo } from './demoLayer.ts'
import { apiReadCache } from './readCache.ts'
import { recordTimingSample } from './timingReport.ts'

/** Writes that change nothing that is kept. */
const WRITES_BESIDE_THE_CACHE =
  /^\/api\/(?:homepage-visits|notifications\/read(?:-all)?|workspaces\/\d+\/shared-documents\/seen)$/

/** The way of every call of the signed-in application: reads through the cache, writes around it. */
export function request<Answer>(
  path: string,
  options: ApiCall & ApiRequestOptions<Answer> = {},
): Promise<Answer> {
  const answer = (options.method ?? 'GET') === 'GET' ? read(path, options) : write(path, options)
  return answer as Promise<Answer>
}

function read<Answer>(
  path: string,
  options: ApiCall & ApiRequestOptions<Answer>,
): Promise<unknown> {
  return apiReadCache.read(
    path,
    (signal) => trackedApiRequest(path, { ...options, signal }) as Promise<Answer>,
    options,
    () => {
      if (!isDemo()) recordTimingSample(path, { source: 'cache', status: 200, totalMs: 0 })
    },
  )
}

async function write(path: string, call: ApiCall): Promise<unknown> {
  if (WRITES_BESIDE_THE_CACHE.test(path)) return trackedApiRequest(path, call)
  apiReadCache.beginMutation()
  try {
    return await trackedApiRequest(path, call)
  } finally {
    apiReadCache.endMutation()
  }
}
