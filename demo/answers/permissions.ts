import type {
  ResourcePermissionGrant,
  ResourcePermissionQuery,
  ResourcePermissionSet,
} from '../../contract/api/permissions.ts'
import type { WorkspaceMember } from '../../contract/api/workspaces.ts'
import type { StoredGrant } from '../records.ts'
import { demoCategoryChain, findDemoCategory, findDemoDocument, store } from '../store.ts'
import { MEMBERS } from '../story/people.ts'

export function demoResourcePermissions(target: ResourcePermissionQuery): ResourcePermissionSet {
  const document = target.targetType === 'DOCUMENT' ? findDemoDocument(target.targetId) : null
  const categories = demoCategoryChain(document ? document.categoryId : target.targetId)
  const above = categories.map(({ id }) => ({ targetType: 'CATEGORY', targetId: id }) as const)
  return {
    ...target,
    targetLabel: document?.body.title ?? findDemoCategory(target.targetId).name,
    members: MEMBERS.map((member) => {
      const grants = store.resourceGrants.filter(({ memberId }) => memberId === member.id)
      const direct = grants.find((grant) => isOn(grant, target))
      const inForce = grants.filter((grant) => [target, ...above].some((at) => isOn(grant, at)))
      return rightsOf(member, direct, inForce)
    }),
  }
}

export function isOn(
  grant: StoredGrant,
  { targetType, targetId }: ResourcePermissionQuery,
): boolean {
  return grant.targetType === targetType && grant.targetId === targetId
}

function rightsOf(
  { id, role, ...person }: WorkspaceMember,
  direct: StoredGrant | undefined,
  inForce: readonly StoredGrant[],
): ResourcePermissionGrant {
  const isAdmin = role === 'ADMIN'
  const baseCanEdit = role !== 'VIEWER'
  const baseCanReview = isAdmin || role === 'EDITOR'
  const grant = {
    canEdit: baseCanEdit || inForce.some(({ canEdit }) => canEdit),
    canReview: baseCanReview || inForce.some(({ canReview }) => canReview),
    canPublish: isAdmin || inForce.some(({ canPublish }) => canPublish),
    baseCanEdit,
    baseCanReview,
    baseCanPublish: isAdmin,
    directCanEdit: direct?.canEdit === true,
    directCanReview: direct?.canReview === true,
    directCanPublish: direct?.canPublish === true,
  }
  const hasMoreThanRole =
    grant.canEdit !== baseCanEdit ||
    grant.canReview !== baseCanReview ||
    grant.canPublish !== isAdmin
  return {
    memberId: id,
    ...person,
    workspaceRole: role,
    adminLocked: isAdmin,
    sourceLabel: sourceLabel(isAdmin, direct !== undefined, hasMoreThanRole),
    canRead: true,
    ...grant,
  }
}

function sourceLabel(isAdmin: boolean, isDirect: boolean, hasMoreThanRole: boolean): string {
  if (isAdmin) return '관리자 전체 권한'
  if (isDirect) return '직접 지정'
  return hasMoreThanRole ? '상위 카테고리 권한' : '워크스페이스 역할'
}
