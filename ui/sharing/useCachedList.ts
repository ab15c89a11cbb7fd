import type { ApiRequestOptions } from '../core/http/apiCall.ts'
import { type Loaded, useLoaded } from '../core/state/useLoaded.ts'

const NOTHING: readonly never[] = []

/** A list that is there at once from the read cache, and read anew when that answer is in doubt. */
export function useCachedList<Item>(
  key: string,
  read: (options: ApiRequestOptions<readonly Item[]>) => Promise<readonly Item[]>,
): Loaded<readonly Item[]> {
  const list: Loaded<readonly Item[]> = useLoaded(
    key,
    (signal) => {
      const { isLoaded, reload } = list
      return read(
        isLoaded ? { signal } : { signal, onRevalidated: reload, onRevalidationError: reload },
      )
    },
    NOTHING,
  )
  return list
}
