import { ROLE_ORDER_ASCENDING, type WorkspaceRole } from '../../../contract/api/workspaces.ts'
import { BASE_ROLES, isAtLeast } from '../../../contract/rights.ts'
import { translate } from '../language/translate.ts'
import { translatedTexts } from '../language/translatedTexts.ts'

/** A role as it arrives; whoever has none of the four may nothing. */
type RoleValue = WorkspaceRole | null | undefined

/** From most to least. */
export const ROLE_ORDER: readonly WorkspaceRole[] = ROLE_ORDER_ASCENDING.toReversed()

const ROLE_LABELS = translatedTexts<WorkspaceRole>({
  VIEWER: '뷰어',
  WORKER: '작업자',
  EDITOR: '편집자',
  ADMIN: '관리자',
})

export function getRoleLabel(role: RoleValue): string {
  return isKnownRole(role) ? ROLE_LABELS[role] : translate('권한 없음')
}

/** What a list to choose a role from offers. */
export function roleOptions() {
  return ROLE_ORDER_ASCENDING.map((value) => ({ value, label: getRoleLabel(value) }))
}

export const roleAtLeastWorker = atLeast('WORKER')
export const roleAtLeastEditor = atLeast('EDITOR')
export const isAdminRole = atLeast('ADMIN')

export const roleCanReviewDocumentDrafts = atLeast(BASE_ROLES.DOCUMENT.review)
export const roleCanReviewCategoryDrafts = atLeast(BASE_ROLES.CATEGORY.review)
export const roleCanEditCategories = atLeast(BASE_ROLES.CATEGORY.edit)
export const roleCanRestoreVersions = isAdminRole
export const roleCanPublishDocuments = atLeast(BASE_ROLES.DOCUMENT.publish)

function atLeast(least: WorkspaceRole): (role: RoleValue) => boolean {
  return (role) => isKnownRole(role) && isAtLeast(role, least)
}

function isKnownRole(role: RoleValue): role is WorkspaceRole {
  return ROLE_ORDER_ASCENDING.some((known) => known === role)
}
