import type { WorkspaceResourcesDeleted } from '../../core/events/workspaceEvents.ts'
import { type DocsViewState, docsViewStateKey } from '../../core/screens/docsViewState.ts'
import type { DocsSidebarMode } from '../../core/screens/recentWork.ts'
import { readStoredJson, writeStoredJson, writeStoredText } from '../../core/storage.ts'
import type { RecentWorkItem } from './items.ts'

/** Leaves the selection where the documents page looks for it when it starts. */
export function writeDocsViewStateForRecentWork(workspaceId: number, item: RecentWorkItem): void {
  const restore = item.restore ?? {}
  writeStoredJson(docsViewStateKey(workspaceId, sidebarModeOf(item)), {
    selectedCategoryId: restore.categoryId ?? null,
    selectedDocumentId: restore.documentId ?? null,
    selectedDraftId: restore.documentDraftId ?? null,
    selectedCategoryDraftId: restore.categoryDraftId ?? null,
    selectedDraftKind: restore.categoryDraftId
      ? 'category'
      : restore.documentDraftId
        ? 'document'
        : null,
    documentMode: 'view',
  } satisfies DocsViewState)
}

export function clearDocsViewStateForDeletedResources(deletion: WorkspaceResourcesDeleted): void {
  for (const mode of ['documents', 'drafts'] as const) {
    const key = docsViewStateKey(deletion.workspaceId, mode)
    const stored = readStoredJson(key) as Partial<DocsViewState> | null | undefined
    const isGone =
      deletion.deletedCategoryIds.includes(stored?.selectedCategoryId ?? 0) ||
      deletion.deletedDocumentIds.includes(stored?.selectedDocumentId ?? 0)
    if (isGone) writeStoredText(key, null)
  }
}

export function sidebarModeOf(item: Pick<RecentWorkItem, 'menu' | 'restore'>): DocsSidebarMode {
  return item.restore?.sidebarMode ?? (item.menu === 'drafts' ? 'drafts' : 'documents')
}
