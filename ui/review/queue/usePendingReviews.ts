import { useEffect } from 'react'
import type { Id } from '../../../contract/api/common.ts'
import { listWorkspaceCategoryReviewDrafts } from '../../core/api/categoryDrafts.ts'
import { listWorkspaceReviewDrafts } from '../../core/api/documentDrafts.ts'
import { useLoaded } from '../../core/state/useLoaded.ts'
import { countEntries, NO_ENTRIES, type ReviewQueueEntry, toEntries } from '../entries.ts'
import { failureOf } from '../failureOf.ts'
import type { ReviewList } from './reviewList.ts'

export interface PendingReviews extends ReviewList {
  readonly remove: (key: string) => void
}

/** The requests that wait for a decision. `onCount` hears their number after each load and removal. */
export function usePendingReviews(
  workspaceId: Id,
  onCount: (count: number) => void,
): PendingReviews {
  const loaded = useLoaded(
    String(workspaceId),
    (signal) => loadPendingReviewLists(workspaceId, signal),
    NO_ENTRIES,
  )
  const { value: entries, isLoaded, isLoading, reload } = loaded

  useEffect(() => {
    if (isLoaded) onCount(entries.length)
  }, [entries, isLoaded, onCount])

  return {
    entries,
    isLoaded,
    isLoading,
    reload,
    counts: countEntries(entries),
    failure: failureOf(loaded, '검토 대기 목록을 불러오지 못했습니다.'),
    remove: (key) => loaded.change((listed) => listed.filter((entry) => entry.key !== key)),
  }
}

export async function loadPendingReviewLists(
  workspaceId: Id,
  signal: AbortSignal,
): Promise<readonly ReviewQueueEntry[]> {
  const [documents, categories] = await Promise.all([
    listWorkspaceReviewDrafts(workspaceId, 'pending', { signal, fresh: true }),
    listWorkspaceCategoryReviewDrafts(workspaceId, 'pending', { signal, fresh: true }),
  ])
  return toEntries(documents, categories)
}
