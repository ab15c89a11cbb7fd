/*
 * Keeps a counter per target; `refresh` adds one through an updater, so two calls before a render
 * take it from 0 to 2.
 */
import { useCallback, useState } from 'react'

const NOT_YET = { review: 0, workflow: 0, received: 0, shares: 0, published: 0 }

/** The screens that reload when their key grows. */
export type RefreshTarget = keyof typeof NOT_YET

export function useRefreshKeys() {
  const [keys, setKeys] = useState<Readonly<Record<RefreshTarget, number>>>(NOT_YET)
  const refresh = useCallback(
    (target: RefreshTarget) =>
      setKeys((current) => ({ ...current, [target]: current[target] + 1 })),
    [],
  )
  return { keys, refresh }
}
