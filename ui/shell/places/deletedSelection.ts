import type { WorkspaceResourcesDeleted } from '../../core/events/workspaceEvents.ts'
import { type DocsViewState, docsViewStateKey } from '../../core/screens/docsViewState.ts'
import { readStoredJson, writeStoredText } from '../../core/storage.ts'

/** The documents pages store what was selected last; a deleted selection is not kept. */
export function forgetDeletedSelection(deletion: WorkspaceResourcesDeleted): void {
  for (const mode of ['documents', 'drafts'] as const) {
    const key = docsViewStateKey(deletion.workspaceId, mode)
    const stored = readStoredJson(key) as Partial<DocsViewState> | null | undefined
    const isGone =
      deletion.deletedCategoryIds.includes(stored?.selectedCategoryId ?? 0) ||
      deletion.deletedDocumentIds.includes(stored?.selectedDocumentId ?? 0)
    if (isGone) writeStoredText(key, null)
  }
}
