import type { Id } from '../../../contract/api/common.ts'
import type { Workspace } from '../../../contract/api/workspaces.ts'
import {
  isAdminRole,
  roleAtLeastWorker,
  roleCanEditCategories,
  roleCanPublishDocuments,
  roleCanRestoreVersions,
} from '../../core/workspaces/roles.ts'
import { isDraft, type Open } from './pageState.ts'

/** What the user may do, by role and by the grants of the open record. */
export interface Rights {
  readonly canManageCategories: boolean
  readonly canInlineRenameCategories: boolean
  readonly canMoveItems: boolean
  readonly canBatchPublishLatest: boolean
  readonly canImportDocuments: boolean
  readonly canCreateDocument: boolean
  /** The open category, where a grant lets the user create documents in it. */
  readonly grantedCategoryId: Id | null
  readonly canEditDocument: boolean
  readonly canEditCategory: boolean
  readonly canPublishDocument: boolean
  readonly canRestoreVersions: boolean
  /** An official document or category. */
  readonly canDelete: boolean
}

export function rightsOf(workspace: Workspace, open: Open): Rights {
  const isPersonal = workspace.scope === 'PERSONAL'
  const role = isPersonal ? 'ADMIN' : workspace.currentUserRole
  const isAdmin = isAdminRole(role)
  const document = open.kind === 'document' ? open.record : null
  const category = open.kind === 'category' ? open.record : isDraft(open) ? open.category : null
  const grantedCategoryId = category?.canEdit ? category.id : null
  return {
    canManageCategories: isAdmin,
    canInlineRenameCategories: isPersonal,
    canMoveItems: isAdmin,
    canBatchPublishLatest: isAdmin,
    canImportDocuments: isAdmin,
    canCreateDocument: roleAtLeastWorker(role),
    grantedCategoryId: roleAtLeastWorker(role) ? null : grantedCategoryId,
    canEditDocument: roleAtLeastWorker(role) || document?.canEdit === true,
    canEditCategory: roleCanEditCategories(role) || grantedCategoryId !== null,
    canPublishDocument: roleCanPublishDocuments(role) || document?.canPublish === true,
    canRestoreVersions: roleCanRestoreVersions(role),
    canDelete: isAdmin,
  }
}

export function canCreateDocumentIn(rights: Rights, categoryId: Id | null): boolean {
  return (
    rights.canCreateDocument || (categoryId !== null && categoryId === rights.grantedCategoryId)
  )
}
