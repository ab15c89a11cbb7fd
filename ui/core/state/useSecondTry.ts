import { useEffect, useEffectEvent } from 'react'
import { listenToBackendSigns } from '../events/backendSigns.ts'
import { useIsScreenShown } from '../screens/screenContext.ts'

/**
 * Calls `repeatFailed` whenever a read that has failed may do better: when its screen is shown again
 * and, while it is, at each sign of the backend. These are seconds apart, so nothing is asked in a loop.
 */
export function useSecondTry(repeatFailed: () => void): void {
  const isShown = useIsScreenShown()
  const repeat = useEffectEvent(repeatFailed)
  useEffect(() => {
    if (!isShown) return
    repeat()
    return listenToBackendSigns(() => repeat())
  }, [isShown])
}
