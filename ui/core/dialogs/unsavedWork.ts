import { createContext, use, useLayoutEffect, useSyncExternalStore } from 'react'
import { translate } from '../language/translate.ts'
import { confirmAction } from './decisionQueue.ts'

/** Asks before a step that would drop unsaved changes; true when there are none. */
export async function mayLeaveUnsavedWork(
  hasUnsavedWork: boolean,
  confirm: (message: string) => Promise<boolean> = confirmAction,
): Promise<boolean> {
  return (
    !hasUnsavedWork ||
    (await confirm(translate('저장하지 않은 변경사항이 있습니다.\n저장하지 않고 이동할까요?')))
  )
}

/** True in a screen that the user has left, though it stays in sight until the next one is complete. */
export const LeftScreenContext = createContext(false)

const listeners = new Set<() => void>()
let unsavedOnScreen = 0

/** For changes that go with their screen: the frame asks before it shows another, the window before it closes. */
export function useUnsavedOnScreen(isUnsaved: boolean): void {
  const isAtStake = !use(LeftScreenContext) && isUnsaved
  useHeldWindow(isAtStake)
  useLayoutEffect(() => {
    if (!isAtStake) return
    count(1)
    return () => count(-1)
  }, [isAtStake])
}

/** For what goes only with the window, such as the text of a dialog: it asks before it closes. */
export function useHeldWindow(isHeld: boolean): void {
  useLayoutEffect(() => {
    if (!isHeld) return
    const hold = (event: BeforeUnloadEvent) => event.preventDefault()
    window.addEventListener('beforeunload', hold)
    return () => window.removeEventListener('beforeunload', hold)
  }, [isHeld])
}

/** Whether another menu would drop something. */
export function hasUnsavedOnScreen(): boolean {
  return unsavedOnScreen > 0
}

export function useHasUnsavedOnScreen(): boolean {
  return useSyncExternalStore(subscribe, hasUnsavedOnScreen)
}

function subscribe(listener: () => void): () => void {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

function count(change: 1 | -1): void {
  unsavedOnScreen += change
  for (const listener of [...listeners]) listener()
}
