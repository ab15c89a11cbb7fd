import { use, useEffect, useEffectEvent, useState } from 'react'
import { lossOf } from '../../core/screens/lossOf.ts'
import { PlaceContext } from '../../core/screens/place.tsx'
import { useLoaded } from '../../core/state/useLoaded.ts'
import { entryKey, type ReviewName, type ReviewQueueEntry } from '../entries.ts'
import { failureOf } from '../failureOf.ts'
import { REVIEW_KINDS, targetKeyOf } from '../kinds.ts'
import { readRequest } from '../readRequest.ts'

export interface UnlistedReview {
  readonly entry: ReviewQueueEntry | null
  readonly isLoading: boolean
  readonly isLost: boolean
  readonly failure: string
  readonly reload: () => void
}

/** Reads a request that no list holds. The frame hears when it is gone. */
export function useUnlistedReview(name: ReviewName | null): UnlistedReview {
  const [wait, setWait] = useState({ name, number: 0 })
  if (wait.name !== name) setWait({ name, number: wait.number + 1 })
  const loaded = useLoaded(
    // It may have been lost before, and asked for again.
    name && `${wait.number}:${entryKey(name.kind, name.id)}`,
    async (signal) => (name ? await readRequest(name, signal) : null),
    null,
  )
  const isReturned = loaded.isLoaded && loaded.value === null
  const loss = isReturned ? 'deleted' : lossOf(loaded.failure)

  const { onLost } = use(PlaceContext)
  const tellLoss = useEffectEvent(() => {
    if (name && loss) onLost(targetKeyOf(name), loss)
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: told once for each answer
  useEffect(() => tellLoss(), [loss, name])

  return {
    entry: loaded.value,
    isLoading: loaded.isLoading,
    isLost: loss !== null,
    failure: name && !loss ? failureOf(loaded, REVIEW_KINDS[name.kind].detailFailure) : '',
    reload: loaded.reload,
  }
}
