import { useEffect, useEffectEvent, useRef } from 'react'
import { getCategory } from '../../core/api/categories.ts'
import { getCategoryDraft } from '../../core/api/categoryDrafts.ts'
import { getDocumentDraft } from '../../core/api/documentDrafts.ts'
import { getDocument } from '../../core/api/documents.ts'
import { dispatchWorkspaceResourcesDeleted } from '../../core/events/workspaceEvents.ts'
import { listenToWorkspaceNews } from '../../core/events/workspaceNews.ts'
import type { ApiRequestOptions } from '../../core/http/apiCall.ts'
import { ApiError } from '../../core/http/apiError.ts'
import type { RecentWorkItem } from '../recentWork/items.ts'
import { isDocsMenu } from './places.ts'

/** Finds out which targets of tabs were deleted while nobody told this window. */
export function useTargetCheck(
  workspaceId: number | null,
  items: readonly RecentWorkItem[],
  onDraftsGone: (itemIds: readonly string[]) => void,
): void {
  const docsItems = items.filter(({ menu }) => isDocsMenu(menu))
  const restores = docsItems.map(({ restore }) => restore)
  const categoryIds = distinct(restores.map((restore) => restore?.categoryId))
  const documentIds = distinct(
    docsItems.map(({ restore, sourceDocumentId }) => restore?.documentId ?? sourceDocumentId),
  )
  const drafts = docsItems.filter(
    ({ kind }) => kind === 'document-draft' || kind === 'category-draft',
  )

  const isTelling = useRef(false)
  const check = useEffectEvent(async (signal: AbortSignal) => {
    if (workspaceId === null || document.visibilityState === 'hidden') return
    const options = { fresh: true, signal }
    const [deletedCategoryIds, deletedDocumentIds, deletedDrafts] = await Promise.all([
      findDeleted(categoryIds, (id) => getCategory(workspaceId, id, options)),
      findDeleted(documentIds, (id) => getDocument(id, options)),
      findDeleted(drafts, (item) => readDraft(item, options)),
    ])
    if (signal.aborted) return
    if (deletedCategoryIds.length + deletedDocumentIds.length > 0) {
      isTelling.current = true
      dispatchWorkspaceResourcesDeleted({ workspaceId, deletedCategoryIds, deletedDocumentIds })
      isTelling.current = false
    }
    if (deletedDrafts.length > 0) onDraftsGone(deletedDrafts.map(({ id }) => id))
  })

  const targets = `${categoryIds}:${documentIds}:${drafts.map(({ id }) => id).sort()}`
  const hasTargets = categoryIds.length + documentIds.length + drafts.length > 0
  // biome-ignore lint/correctness/useExhaustiveDependencies: other targets ask for a check
  useEffect(() => {
    if (workspaceId === null || !hasTargets) return
    let running: AbortController | null = null
    const restart = () => {
      running?.abort()
      const run = new AbortController()
      running = run
      void check(run.signal).finally(() => {
        if (running === run) running = null
      })
    }
    const onFocus = () => {
      if (!running) restart()
    }
    restart()
    window.addEventListener('focus', onFocus)
    const stopListening = listenToWorkspaceNews(workspaceId, 'workflow', () => {
      // Its own finding is news, too: checking the same targets again would find and tell it for ever.
      if (!isTelling.current) restart()
    })
    return () => {
      running?.abort()
      window.removeEventListener('focus', onFocus)
      stopListening()
    }
  }, [workspaceId, hasTargets, targets])
}

async function readDraft({ restore }: RecentWorkItem, options: ApiRequestOptions): Promise<void> {
  if (restore?.documentDraftId) await getDocumentDraft(restore.documentDraftId, options)
  else if (restore?.categoryDraftId) await getCategoryDraft(restore.categoryDraftId, options)
}

/** Only a plain "not found" counts: any other failure says nothing about the target. */
async function findDeleted<Target>(
  targets: readonly Target[],
  read: (target: Target) => Promise<unknown>,
): Promise<readonly Target[]> {
  const results = await Promise.allSettled(targets.map(read))
  return targets.filter((_, index) => {
    const result = results[index]
    return (
      result?.status === 'rejected' &&
      result.reason instanceof ApiError &&
      result.reason.status === 404
    )
  })
}

function distinct(ids: readonly (number | null | undefined)[]): readonly number[] {
  return [...new Set(ids.filter((id) => id != null))].sort((a, b) => a - b)
}
