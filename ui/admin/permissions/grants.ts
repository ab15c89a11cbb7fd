import type { Id } from '../../../contract/api/common.ts'
import type {
  ResourcePermissionGrant,
  ResourcePermissionSet,
} from '../../../contract/api/permissions.ts'
import {
  getWorkspaceResourcePermissions,
  updateWorkspaceResourcePermissions,
} from '../../core/api/permissions.ts'
import type { Ticks } from './changes.ts'
import type { PermissionTargetRow } from './targetTree.ts'
import type { GrantSource } from './useGrants.ts'

export type ResourcePermission = 'canEdit' | 'canReview' | 'canPublish'

export type DirectGrant = Readonly<Record<ResourcePermission, boolean>>

export const RESOURCE_PERMISSIONS: readonly ResourcePermission[] = [
  'canEdit',
  'canReview',
  'canPublish',
]

export const NO_GRANT: DirectGrant = { canEdit: false, canReview: false, canPublish: false }

const BY_ROLE = {
  canEdit: 'baseCanEdit',
  canReview: 'baseCanReview',
  canPublish: 'baseCanPublish',
} as const

/** The grants on one category or document. */
export function targetGrantSource(
  workspaceId: Id,
  { key, targetType, targetId }: PermissionTargetRow,
): GrantSource<ResourcePermissionSet, Id, ResourcePermission> {
  return {
    key,
    read: () => getWorkspaceResourcePermissions(workspaceId, targetType, targetId),
    write: (stored, changes) =>
      updateWorkspaceResourcePermissions(workspaceId, targetType, targetId, {
        members: stored.members.map((grant) => ({
          memberId: grant.memberId,
          ...draftOf(grant, changes.get(grant.memberId)),
        })),
      }),
    texts: {
      saved: '권한을 저장했습니다.',
      notSaved: '권한을 저장하지 못했습니다.',
      notRead: '권한 정보를 불러오지 못했습니다.',
    },
  }
}

export function directGrantOf(grant: ResourcePermissionGrant): DirectGrant {
  return {
    canEdit: grant.directCanEdit,
    canReview: grant.directCanReview,
    canPublish: grant.directCanPublish,
  }
}

export function draftOf(
  grant: ResourcePermissionGrant,
  ticks: Ticks<ResourcePermission> | undefined,
): DirectGrant {
  return { ...directGrantOf(grant), ...ticks }
}

/** A right that comes from the role or from a category above cannot be changed on this target. */
export function isPermissionLocked(
  grant: ResourcePermissionGrant,
  right: ResourcePermission,
): boolean {
  return (
    grant.adminLocked || grant[BY_ROLE[right]] || (grant[right] && !directGrantOf(grant)[right])
  )
}

export function permissionCheckboxValue(
  grant: ResourcePermissionGrant,
  draft: DirectGrant,
  right: ResourcePermission,
): boolean {
  return isPermissionLocked(grant, right) ? grant[right] : draft[right]
}
