import { use, useEffect, useEffectEvent, useRef } from 'react'
import type { DraftStatus } from '../../../contract/api/drafts.ts'
import { getCategoryDraft } from '../../core/api/categoryDrafts.ts'
import { getDocumentDraft } from '../../core/api/documentDrafts.ts'
import { lossOf } from '../../core/screens/lossOf.ts'
import { PlaceContext } from '../../core/screens/place.tsx'
import type { ReviewQueueEntry } from '../entries.ts'
import { targetKeyOf } from '../kinds.ts'

const RETURNED: ReadonlySet<DraftStatus> = new Set(['WORKING', 'REJECTED'])

/**
 * Takes the tabs of requests that no longer wait, whoever decided. Only an approved one keeps its own:
 * any other draft is its author's again, and the history shows a rejection under an id of its own.
 */
export function useReturnedRequests(waiting: readonly ReviewQueueEntry[]): void {
  const { onLost } = use(PlaceContext)
  const before = useRef(waiting)
  const follow = useEffectEvent(() => {
    const gone = before.current.filter(({ key }) => !waiting.some((entry) => entry.key === key))
    before.current = waiting
    for (const { kind, draft } of gone) {
      void isReturned({ kind, draft }).then((isLost) => {
        if (isLost) onLost(targetKeyOf({ kind, id: draft.id }), 'deleted')
      })
    }
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs when the list is another one
  useEffect(() => follow(), [waiting])
}

async function isReturned({
  kind,
  draft: { id },
}: Pick<ReviewQueueEntry, 'kind' | 'draft'>): Promise<boolean> {
  const read = kind === 'documents' ? getDocumentDraft : getCategoryDraft
  try {
    return RETURNED.has((await read(id, { fresh: true })).status)
  } catch (failure) {
    return lossOf(failure) === 'deleted'
  }
}
