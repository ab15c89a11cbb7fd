import type { Id } from '../../../contract/api/common.ts'

/** Documents changed behind the open screens' back. */
export const WORKSPACE_DOCUMENTS_UPDATED_EVENT = 'quorvane:workspace-documents-updated'
/** Categories or documents are gone; nothing may go on showing them. */
export const WORKSPACE_RESOURCES_DELETED_EVENT = 'quorvane:workspace-resources-deleted'

export interface WorkspaceDocumentsUpdated {
  readonly workspaceId: Id
}

export interface WorkspaceResourcesDeleted {
  readonly workspaceId: Id
  readonly deletedCategoryIds: readonly Id[]
  readonly deletedDocumentIds: readonly Id[]
}

declare global {
  interface WindowEventMap {
    [WORKSPACE_DOCUMENTS_UPDATED_EVENT]: CustomEvent<WorkspaceDocumentsUpdated>
    [WORKSPACE_RESOURCES_DELETED_EVENT]: CustomEvent<WorkspaceResourcesDeleted>
  }
}

export function dispatchWorkspaceDocumentsUpdated(workspaceId: Id): void {
  const detail: WorkspaceDocumentsUpdated = { workspaceId }
  window.dispatchEvent(new CustomEvent(WORKSPACE_DOCUMENTS_UPDATED_EVENT, { detail }))
}

/** Also says that the workspace's documents were updated. */
export function dispatchWorkspaceResourcesDeleted(detail: WorkspaceResourcesDeleted): void {
  window.dispatchEvent(new CustomEvent(WORKSPACE_RESOURCES_DELETED_EVENT, { detail }))
  dispatchWorkspaceDocumentsUpdated(detail.workspaceId)
}
