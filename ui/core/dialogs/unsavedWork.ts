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

/** To another menu, to another workspace, out of the account. Each takes what the ones before it take, too. */
const STEPS = ['screen', 'workspace', 'session'] as const

type Step = (typeof STEPS)[number]

const atStake: Record<Step, number> = { screen: 0, workspace: 0, session: 0 }
const listeners = new Set<() => void>()

/**
 * For what is stored nowhere. `goesWith` names the first step that would end it: the frame asks before that, and the
 * window before it closes. When the session ends by itself, it waits under the sign-in page.
 */
export function useUnsaved(isUnsaved: boolean, goesWith: Step): void {
  const isLeft = use(LeftScreenContext) && goesWith === 'screen'
  useHeldWindow(isUnsaved && !isLeft)
  useAskedFirst(isUnsaved && !isLeft, goesWith)
}

/** The same for work that may end with the window. */
export function useAskedFirst(isAtStake: boolean, goesWith: Step): void {
  useLayoutEffect(() => {
    if (!isAtStake) return
    count(goesWith, 1)
    return () => count(goesWith, -1)
  }, [isAtStake, goesWith])
}

function useHeldWindow(isHeld: boolean): void {
  useLayoutEffect(() => {
    if (!isHeld) return
    const hold = (event: BeforeUnloadEvent) => event.preventDefault()
    window.addEventListener('beforeunload', hold)
    return () => window.removeEventListener('beforeunload', hold)
  }, [isHeld])
}

/** Whether the step would end something. */
export function wouldDrop(step: Step): boolean {
  return STEPS.slice(0, STEPS.indexOf(step) + 1).some((one) => atStake[one] > 0)
}

export function useWouldDrop(step: Step): boolean {
  return useSyncExternalStore(subscribe, () => wouldDrop(step))
}

function subscribe(listener: () => void): () => void {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

function count(step: Step, change: 1 | -1): void {
  atStake[step] += change
  for (const listener of [...listeners]) listener()
}
