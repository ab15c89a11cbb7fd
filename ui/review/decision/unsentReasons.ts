import { useEffect } from 'react'
import { useScreenContext } from '../../core/screens/screenContext.ts'
import { forgetUnsentTexts, useUnsentText } from '../../core/state/unsentTexts.ts'
import type { ReviewList } from '../queue/reviewList.ts'

/** The reason of a rejection that was not sent yet. */
export function useUnsentReason(entryKey: string) {
  return useUnsentText(useReasonPrefix() + entryKey)
}

/** Once a request no longer waits, no button leads to a reason that was begun for it. */
export function useForgottenReasons(
  { entries, isLoaded, isLoading, failure }: ReviewList,
  isWriting: boolean,
): void {
  const prefix = useReasonPrefix()
  const isKnown = isLoaded && !isLoading && !failure
  useEffect(() => {
    if (!isKnown || isWriting) return
    const waiting = new Set(entries.map(({ key }) => prefix + key))
    forgetUnsentTexts((about) => about.startsWith(prefix) && !waiting.has(about))
  }, [isKnown, isWriting, entries, prefix])
}

function useReasonPrefix(): string {
  return `review-reason:${useScreenContext().workspace.id}:`
}
