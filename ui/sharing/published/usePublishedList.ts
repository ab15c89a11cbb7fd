/*
 * Loads a workspace's published documents, reloads them on news, and reports the listed ids as
 * seen. Because reporting and listing would cost the user the unseen marks, it returns its own
 * copy of the list, in which marks are carried over from one answer to the next.
 */
import { useEffect, useEffectEvent, useState } from 'react'
import type { Id } from '../../../contract/api/common.ts'
import type { PublishedDocument } from '../../../contract/api/published.ts'
import { listSharedDocuments } from '../../core/api/publishedDocuments.ts'
import { useWorkspaceNews } from '../../core/events/useWorkspaceNews.ts'
import type { Loaded } from '../../core/state/useLoaded.ts'
import { useCachedList } from '../useCachedList.ts'

type Documents = readonly PublishedDocument[]

export interface PublishedList extends Pick<Loaded<Documents>, 'isLoaded' | 'failure' | 'reload'> {
  readonly documents: Documents
  /** Grows with every answer. */
  readonly revision: number
}

/** The published documents of the workspace. Whatever is listed counts as seen. */
export function usePublishedList(
  workspaceId: Id,
  onSeen: (ids: readonly Id[]) => void,
): PublishedList {
  const { value, isLoaded, failure, reload } = useCachedList<PublishedDocument>(
    `${workspaceId}`,
    (options) => listSharedDocuments(workspaceId, options),
  )
  useWorkspaceNews('published', reload)

  // An effect event, so a new callback from the parent does not report the same list again.
  const reportSeen = useEffectEvent(onSeen)
  useEffect(() => {
    if (isLoaded) reportSeen(value.map(({ id }) => id))
  }, [isLoaded, value])

  const [shown, setShown] = useState({ answer: value, documents: value, revision: 0 })
  // Set during render: React renders again at once, and the identity check then ends the loop.
  if (shown.answer !== value) {
    const documents = withMarksOf(shown.documents, value)
    setShown({ answer: value, documents, revision: shown.revision + 1 })
  }
  return { documents: shown.documents, revision: shown.revision, isLoaded, failure, reload }
}

/** The backend forgets a mark once it was listed; the user may not have read the document yet. */
function withMarksOf(before: Documents, now: Documents): Documents {
  // If document 4 was marked and now arrives unmarked, it stays marked. Once it is absent from an
  // answer, its old mark is lost.
  const marked = new Set(before.filter((one) => one.hasUnseenUpdate).map(({ id }) => id))
  return now.map((one) => (marked.has(one.id) ? { ...one, hasUnseenUpdate: true } : one))
}
