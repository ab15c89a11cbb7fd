import type { Id } from '../../../contract/api/common.ts'
import type { DocsSidebarMode } from './recentWork.ts'

/** The last selection of a documents page, as it is kept in the browser's storage. */
export interface DocsViewState {
  readonly selectedCategoryId: Id | null
  readonly selectedDocumentId: Id | null
  readonly selectedDraftId: Id | null
  readonly selectedCategoryDraftId: Id | null
  readonly selectedDraftKind: 'document' | 'category' | null
  readonly documentMode: 'view' | 'edit'
}

const DOCS_VIEW_STATE_KEY = 'lumidrift-docs-view-state'

export function docsViewStateKey(workspaceId: Id, mode: DocsSidebarMode): string {
  return `${DOCS_VIEW_STATE_KEY}:${workspaceId}:${mode}`
}
