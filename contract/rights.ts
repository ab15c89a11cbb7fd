import type { PermissionTargetType, ResourcePermissionGrant } from './api/permissions.ts'
import { ROLE_ORDER_ASCENDING, type WorkspaceMember, type WorkspaceRole } from './api/workspaces.ts'

export type Right = 'edit' | 'review' | 'publish'

/** The least role that has a right without any grant. */
export const BASE_ROLES = {
  DOCUMENT: { edit: 'WORKER', review: 'EDITOR', publish: 'ADMIN' },
  CATEGORY: { edit: 'EDITOR', review: 'EDITOR', publish: 'ADMIN' },
} as const satisfies Record<PermissionTargetType, Record<Right, WorkspaceRole>>

export function isAtLeast(role: WorkspaceRole, least: WorkspaceRole): boolean {
  return ROLE_ORDER_ASCENDING.indexOf(role) >= ROLE_ORDER_ASCENDING.indexOf(least)
}

type Granted = Pick<ResourcePermissionGrant, 'canEdit' | 'canReview' | 'canPublish'>

/** What a member may do with a document or category, and why: `direct` is granted on it, `granted` there or above. */
export function describeGrant(
  { id, userId, username, displayName, role }: WorkspaceMember,
  targetType: PermissionTargetType,
  granted: Granted,
  direct: Granted | undefined,
): ResourcePermissionGrant {
  const least = BASE_ROLES[targetType]
  const baseCanEdit = isAtLeast(role, least.edit)
  const baseCanReview = isAtLeast(role, least.review)
  const baseCanPublish = isAtLeast(role, least.publish)
  const isInherited =
    (granted.canEdit && !baseCanEdit) ||
    (granted.canReview && !baseCanReview) ||
    (granted.canPublish && !baseCanPublish)
  return {
    memberId: id,
    userId,
    username,
    displayName,
    workspaceRole: role,
    adminLocked: role === 'ADMIN',
    sourceLabel: sourceLabel(role, direct !== undefined, isInherited),
    canRead: true,
    canEdit: baseCanEdit || granted.canEdit,
    canReview: baseCanReview || granted.canReview,
    canPublish: baseCanPublish || granted.canPublish,
    baseCanEdit,
    baseCanReview,
    baseCanPublish,
    directCanEdit: direct?.canEdit === true,
    directCanReview: direct?.canReview === true,
    directCanPublish: direct?.canPublish === true,
  }
}

function sourceLabel(role: WorkspaceRole, isDirect: boolean, isInherited: boolean): string {
  if (role === 'ADMIN') return '관리자 전체 권한'
  if (isDirect) return '직접 지정'
  return isInherited ? '상위 카테고리 권한' : '워크스페이스 역할'
}
