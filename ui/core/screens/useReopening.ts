import { use, useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react'
import { PlaceContext } from './place.tsx'
import type { RecentWorkReport, RecentWorkRestore } from './recentWork.ts'
import { useIsScreenShown } from './screenContext.ts'

/**
 * All that a screen needs for its tabs among the recent work, and for whatever else leads to it.
 * `shown` is what the user sees: null is nothing, undefined not known yet. `reopen` opens what the
 * frame asks for. It answers false while the target is not listed, and is then called again until
 * the target is there or the user opens something else.
 */
export function useReopening(
  shown: RecentWorkReport | null | undefined,
  reopen: (restore: RecentWorkRestore) => boolean,
): void {
  const { request, onShown, onOpened } = use(PlaceContext)
  const isOnScreen = useIsScreenShown()
  const last = useRef({ key: 0, isOpened: true, shownBefore: shown, told: '' })

  const openRequested = useEffectEvent(() => {
    if (!request) return
    if (request.key !== last.current.key) {
      last.current = { key: request.key, isOpened: false, shownBefore: shown, told: '' }
    }
    if (last.current.isOpened) return
    const isUsersChoice = shown && shown.targetKey !== last.current.shownBefore?.targetKey
    if (!isUsersChoice && !reopen(request.restore)) return
    last.current.isOpened = true
    onOpened(request.key)
  })
  // Any drawing may have brought the list that it waits for.
  useLayoutEffect(() => openRequested())

  const text = shown === undefined ? '' : JSON.stringify(shown)
  const tell = useEffectEvent(() => {
    // What was drawn before the target was opened is no longer true.
    const isOutdated = request !== null && last.current.isOpened
    if (shown === undefined || isOutdated || last.current.told === text) return
    last.current.told = text
    onShown(shown)
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: each of them may be news to the frame
  useEffect(() => {
    if (isOnScreen) tell()
    else last.current.told = ''
  }, [isOnScreen, text, request])

  useEffect(
    () => () => {
      last.current.told = ''
      onShown(null)
    },
    [onShown],
  )
}
