import { useEffect, useEffectEvent, useRef } from 'react'
import type { RecentWorkRestore } from '../core/screens/recentWork.ts'
import type { Branch } from '../editors/published/branches.ts'
import { findChoice, type TreeChoice } from '../editors/published/useTreeReading.ts'

interface ChoiceRequest {
  /** Each is applied once; 0 asks for nothing. */
  readonly key: number
  readonly target: TreeChoice | null
}

/** Applies what the recent work or a notification asks to open, as soon as the tree holds it. */
export function useRequestedChoice(
  { key, target }: ChoiceRequest,
  tree: readonly Branch[],
  present: TreeChoice | null,
  apply: (target: TreeChoice) => void,
): void {
  const { document, category } = findChoice(tree, target)
  useRequestOnce(key, Boolean(document ?? category), present, () => target && apply(target))
}

/** Applies each key but 0 once, when it can. A choice made in the meantime ends the waiting. */
export function useRequestOnce(
  key: number,
  canApply: boolean,
  present: TreeChoice | null,
  apply: () => void,
): void {
  const request = useRef({ key: 0, isWaiting: false, choiceThen: present })
  const applyNow = useEffectEvent(apply)
  useEffect(() => {
    if (key !== request.current.key) {
      request.current = { key, isWaiting: key !== 0, choiceThen: present }
    }
    if (present && present !== request.current.choiceThen) request.current.isWaiting = false
    if (!request.current.isWaiting || !canApply) return
    request.current.isWaiting = false
    applyNow()
  }, [key, canApply, present])
}

export function restoredChoice(restore: RecentWorkRestore | null): TreeChoice | null {
  const { publishedDocumentId: id, categoryKey: key } = restore ?? {}
  if (typeof id === 'number') return { kind: 'document', id }
  return key ? { kind: 'category', key } : null
}
