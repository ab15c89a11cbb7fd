import {
  createContext,
  use,
  useCallback,
  useEffect,
  useLayoutEffect,
  useReducer,
  useRef,
  useState,
} from 'react'

/** After that, what was opened shows how far it is. */
const LONGEST_WAIT_MS = 1000

/** Keeps what was open before in sight, until the function that it gives is called. */
export type Hold = () => () => void

/** Null in layers that are in sight already, and in hidden ones. */
export const ArrivalContext = createContext<Hold | null>(null)

/**
 * Of layers that replace each other: the one to show. That is the former, if it is still there, until the
 * open one is complete.
 */
export function useArrival<Key>(
  open: Key,
  isThere: (former: Key) => boolean,
): { inSight: Key; hold: Hold | null } {
  const outerHold = use(ArrivalContext)
  const [inSight, setInSight] = useState(open)
  const isArriving = inSight !== open
  const holdCount = useRef(0)
  const [, lookAgain] = useReducer((count: number) => count + 1, 0)

  const hold = useCallback(() => {
    holdCount.current += 1
    const releaseOuter = outerHold?.()
    return () => {
      holdCount.current -= 1
      releaseOuter?.()
      lookAgain()
    }
  }, [outerHold])

  // Always, and so after all that the layers have just begun or ended to wait for.
  useLayoutEffect(() => {
    if (isArriving && holdCount.current === 0) setInSight(open)
  })
  useEffect(() => {
    if (!isArriving) return
    const timer = setTimeout(() => setInSight(open), LONGEST_WAIT_MS)
    return () => clearTimeout(timer)
  }, [isArriving, open])

  return { inSight: isThere(inSight) ? inSight : open, hold: isArriving ? hold : outerHold }
}

/** For what would show little more than an empty page until its content is there. */
export function useHoldArrival(isIncomplete: boolean): void {
  const hold = use(ArrivalContext)
  useLayoutEffect(() => (isIncomplete ? hold?.() : undefined), [isIncomplete, hold])
}
