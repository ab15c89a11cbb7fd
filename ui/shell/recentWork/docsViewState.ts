import type { WorkspaceResourcesDeleted } from '../../core/events/workspaceEvents.ts'
import type { DocsSidebarMode } from '../../core/screens/recentWork.ts'
import { readStoredJson, writeStoredJson, writeStoredText } from '../../core/storage.ts'
import type { RecentWorkItem } from './items.ts'

/** Leaves the selection where the documents page looks for it when it starts. */
export function writeDocsViewStateForRecentWork(workspaceId: number, item: RecentWorkItem): void {
  const restore = item.restore ?? {}
  writeStoredJson(storageKey(workspaceId, sidebarModeOf(item)), {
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
  })
}

export function clearDocsViewStateForDeletedResources(deletion: WorkspaceResourcesDeleted): void {
  for (const mode of ['documents', 'drafts'] as const) {
    const key = storageKey(deletion.workspaceId, mode)
    const stored = readStoredJson(key) as
      | { selectedCategoryId?: number; selectedDocumentId?: number }
      | null
      | undefined
    const isGone =
      deletion.deletedCategoryIds.includes(stored?.selectedCategoryId ?? 0) ||
      deletion.deletedDocumentIds.includes(stored?.selectedDocumentId ?? 0)
    if (isGone) writeStoredText(key, null)
  }
}

export function sidebarModeOf(item: Pick<RecentWorkItem, 'menu' | 'restore'>): DocsSidebarMode {
  return item.restore?.sidebarMode ?? (item.menu === 'drafts' ? 'drafts' : 'documents')
}

function storageKey(workspaceId: number, mode: DocsSidebarMode): string {
  return `lumidrift-docs-view-state:${workspaceId}:${mode}`
}
