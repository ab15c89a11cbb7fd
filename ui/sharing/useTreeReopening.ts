import { use, useEffect, useEffectEvent, useRef } from 'react'
import { PlaceContext } from '../core/screens/place.tsx'
import type { RecentWorkReport, RecentWorkRestore } from '../core/screens/recentWork.ts'
import { useReopening } from '../core/screens/useReopening.ts'
import type { Loaded } from '../core/state/useLoaded.ts'
import type { Branch } from '../editors/published/branches.ts'
import { findChoice, type TreeChoice } from '../editors/published/useTreeReading.ts'

interface TreeToReopen {
  readonly shown: RecentWorkReport | null
  /** Of all that is listed, whatever a search or filter leaves of it. */
  readonly tree: readonly Branch[]
  readonly list: Pick<Loaded<unknown>, 'isLoaded' | 'failure'>
  readonly goTo: (target: TreeChoice) => void
  /** Opens what stands beside the tree, as soon as it can. */
  readonly reopenOther?: (restore: RecentWorkRestore) => boolean
}

/** Has the frame reopen documents and categories of a tree, and tells it when the open one is lost. */
export function useTreeReopening({
  shown,
  tree,
  list: { isLoaded, failure },
  goTo,
  reopenOther = () => false,
}: TreeToReopen): void {
  const isListed = (target: TreeChoice | null) => {
    const { document, category } = findChoice(tree, target)
    return Boolean(document ?? category)
  }

  const { request, onLost } = use(PlaceContext)
  const last = useRef<RecentWorkReport | null>(null)
  const noticeLoss = useEffectEvent(() => {
    const former = last.current
    last.current = shown
    const isLost = former && !shown && isLoaded && !isListed(choiceOf(former.restore))
    if (isLost) onLost(former.targetKey, 'deleted')
  })
  // Before the frame hears that nothing is shown, and has forgotten what it was.
  // biome-ignore lint/correctness/useExhaustiveDependencies: what was shown may be gone
  useEffect(() => noticeLoss(), [shown?.targetKey])

  useReopening(isLoaded || failure !== null ? shown : undefined, (restore) => {
    const target = choiceOf(restore)
    if (!target) return reopenOther(restore)
    if (isListed(target)) goTo(target)
    else if (isLoaded && request?.targetKey) onLost(request.targetKey, 'deleted')
    else return false
    return true
  })
}

function choiceOf(restore: RecentWorkRestore | undefined): TreeChoice | null {
  const { publishedDocumentId: id, categoryKey: key } = restore ?? {}
  if (typeof id === 'number') return { kind: 'document', id }
  return key ? { kind: 'category', key } : null
}
