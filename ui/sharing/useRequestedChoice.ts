import { useEffect, useEffectEvent, useRef } from 'react'
import type { RecentWorkRestore } from '../core/screens/recentWork.ts'
import type { Branch } from '../editors/published/branches.ts'
import { findChoice, type TreeChoice } from '../editors/published/useTreeReading.ts'

interface ChoiceRequest {
  /** Each is applied once; 0 asks for nothing. */
  readonly key: number
  readonly target: TreeChoice | null
}

/**
 * Applies what the recent work or a notification asks to open, as soon as the tree holds it.
 * A choice that is made in the meantime ends the waiting.
 */
export function useRequestedChoice(
  { key, target }: ChoiceRequest,
  tree: readonly Branch[],
  present: TreeChoice | null,
  apply: (target: TreeChoice) => void,
): void {
  const request = useRef({ key: 0, isWaiting: false, choiceThen: present })
  const look = useEffectEvent(() => {
    if (key !== request.current.key) {
      request.current = { key, isWaiting: key !== 0, choiceThen: present }
    }
    if (present && present !== request.current.choiceThen) request.current.isWaiting = false
    if (!request.current.isWaiting || !target) return
    const { document, category } = findChoice(tree, target)
    if (!document && !category) return
    request.current.isWaiting = false
    apply(target)
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: each of them may end the waiting
  useEffect(() => look(), [key, tree, present])
}

export function restoredChoice(restore: RecentWorkRestore | null): TreeChoice | null {
  const { publishedDocumentId: id, categoryKey: key } = restore ?? {}
  if (typeof id === 'number') return { kind: 'document', id }
  return key ? { kind: 'category', key } : null
}
