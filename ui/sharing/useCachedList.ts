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
      if (list.isLoaded) return read({ signal, fresh: true })
      return read({ signal, onRevalidated: list.replace, onRevalidationError: list.reload })
    },
    NOTHING,
  )
  return list
}
