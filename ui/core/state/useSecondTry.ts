import { useEffect, useEffectEvent } from 'react'
import { listenToBackendSigns } from '../events/backendSigns.ts'
import { useIsScreenShown } from '../screens/screenContext.ts'

/**
 * Repeats a read that has failed when its screen is shown again and, while it is, at signs of the
 * backend. More and more of them pass by, or all windows together would hold up one that is overloaded.
 */
export function useSecondTry(hasFailed: boolean, repeat: () => void): void {
  const isShown = useIsScreenShown()
  const tryAgain = useEffectEvent(() => {
    if (hasFailed) repeat()
  })
  useEffect(() => {
    if (isShown) tryAgain()
  }, [isShown])
  useEffect(() => {
    if (!isShown || !hasFailed) return
    let signs = 0
    return listenToBackendSigns(() => {
      signs += 1
      if (Number.isInteger(Math.log2(signs))) tryAgain()
    })
  }, [isShown, hasFailed])
}
