import type { ApiRequestOptions } from '../http/apiCall.ts'
import { type Loaded, useLoaded } from './useLoaded.ts'

/** An answer that is there at once from the read cache, and read anew when it is in doubt. */
export function useCachedRead<Value>(
  key: string | null,
  read: (options: ApiRequestOptions<Value>) => Promise<Value>,
  empty: Value,
): Loaded<Value> {
  const loaded: Loaded<Value> = useLoaded(
    key,
    (signal) => {
      if (loaded.isLoaded) return read({ signal, fresh: true })
      return read({ signal, onRevalidated: loaded.replace, onRevalidationError: loaded.reload })
    },
    empty,
  )
  return loaded
}
