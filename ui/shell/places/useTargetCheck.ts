import { useEffect, useEffectEvent, useRef } from 'react'
import type { Id } from '../../../contract/api/common.ts'
import { getCategoryImpactSummary } from '../../core/api/categories.ts'
import { getCategoryDraft, listCategoryDrafts } from '../../core/api/categoryDrafts.ts'
import { getDocumentDraft, listDocumentDrafts } from '../../core/api/documentDrafts.ts'
import { getDocumentImpactSummary } from '../../core/api/documents.ts'
import { dispatchWorkspaceResourcesDeleted } from '../../core/events/workspaceEvents.ts'
import { listenToWorkspaceNews } from '../../core/events/workspaceNews.ts'
import type { ApiRequestOptions } from '../../core/http/apiCall.ts'
import { ApiError } from '../../core/http/apiError.ts'
import type { RecentWorkItem } from '../recentWork/items.ts'
import { isDocsMenu } from './places.ts'

/** What a tab of a draft needs to find out whether the draft is still there. */
const DRAFTS = {
  'document-draft': {
    idOf: ({ restore }: RecentWorkItem) => restore?.documentDraftId,
    list: listDocumentDrafts,
    read: getDocumentDraft,
  },
  'category-draft': {
    idOf: ({ restore }: RecentWorkItem) => restore?.categoryDraftId,
    list: listCategoryDrafts,
    read: getCategoryDraft,
  },
} as const

/**
 * Finds out which targets of tabs were deleted while nobody told this window. Every save of a
 * colleague asks for it, so it reads what is small, and is refused like the text itself.
 */
export function useTargetCheck(
  workspaceId: number | null,
  items: readonly RecentWorkItem[],
  /** `wasAway`: they were deleted while the user didn't have the workspace open. */
  onDraftsGone: (itemIds: readonly string[], wasAway: boolean) => void,
): void {
  const docsItems = items.filter(({ menu }) => isDocsMenu(menu))
  const restores = docsItems.map(({ restore }) => restore)
  const categoryIds = distinct(restores.map((restore) => restore?.categoryId))
  const documentIds = distinct(
    docsItems.map(({ restore, sourceDocumentId }) => restore?.documentId ?? sourceDocumentId),
  )
  const drafts = docsItems.filter(({ kind }) => kind in DRAFTS)

  const isTelling = useRef(false)
  const checkedId = useRef<Id | null>(null)
  const check = useEffectEvent(async (signal: AbortSignal) => {
    if (workspaceId === null || document.visibilityState === 'hidden') return
    const options = { fresh: true, signal }
    const [deletedCategoryIds, deletedDocumentIds, ...deletedDrafts] = await Promise.all([
      findDeleted(categoryIds, (id) => getCategoryImpactSummary(workspaceId, id, options)),
      findDeleted(documentIds, (id) => getDocumentImpactSummary(id, options)),
      findDeletedDrafts('document-draft', workspaceId, drafts, options),
      findDeletedDrafts('category-draft', workspaceId, drafts, options),
    ])
    if (signal.aborted) return
    const wasAway = checkedId.current !== workspaceId
    checkedId.current = workspaceId
    // Before their documents, which would take the tabs without a word.
    const goneItemIds = deletedDrafts.flat().map(({ id }) => id)
    if (goneItemIds.length > 0) onDraftsGone(goneItemIds, wasAway)
    if (deletedCategoryIds.length + deletedDocumentIds.length > 0) {
      isTelling.current = true
      dispatchWorkspaceResourcesDeleted({ workspaceId, deletedCategoryIds, deletedDocumentIds })
      isTelling.current = false
    }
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

/** The tabs of drafts that nobody can delete any more. The list holds only the newest of a document. */
const approved = new Set<RecentWorkItem['id']>()

/** Only what the list of drafts lacks is asked for by itself: a hidden draft is still there. */
async function findDeletedDrafts(
  kind: keyof typeof DRAFTS,
  workspaceId: Id,
  items: readonly RecentWorkItem[],
  options: ApiRequestOptions,
): Promise<readonly RecentWorkItem[]> {
  const { idOf, list, read } = DRAFTS[kind]
  const drafts = items.filter((item) => item.kind === kind)
  if (drafts.length === 0) return []
  const listed = await list(workspaceId, options).catch(() => null)
  if (!listed) return []
  const unlisted = drafts.filter(
    (item) => !approved.has(item.id) && !listed.some(({ id }) => id === idOf(item)),
  )
  return findDeleted(unlisted, async (item) => {
    const id = idOf(item)
    if (id && (await read(id, options)).status === 'MERGED') approved.add(item.id)
  })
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
