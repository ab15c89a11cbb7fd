import type { ApiRequestOptions } from '../core/http/apiCall.ts'
import { useCachedRead } from '../core/state/useCachedRead.ts'
import type { Loaded } from '../core/state/useLoaded.ts'

const NOTHING: readonly never[] = []

export function useCachedList<Item>(
  key: string,
  read: (options: ApiRequestOptions<readonly Item[]>) => Promise<readonly Item[]>,
): Loaded<readonly Item[]> {
  return useCachedRead<readonly Item[]>(key, read, NOTHING)
}
