import type { Id } from '../../../contract/api/common.ts'
import type { IntegrationPermissionGrant } from '../../../contract/api/permissions.ts'
import type { WorkspaceRole } from '../../../contract/api/workspaces.ts'
import {
  getWorkspaceIntegrationPermissions,
  updateWorkspaceIntegrationPermissions,
} from '../../core/api/permissions.ts'
import type { Changes } from './changes.ts'
import type { GrantSource } from './useGrants.ts'

export type IntegrationFeature = 'ai' | 'git'

/** A role, or the id of a member. */
export type Grantee = WorkspaceRole | Id

/** Who may use the AI and the Git integration. */
export function integrationGrantSource(
  workspaceId: Id,
): GrantSource<IntegrationPermissionGrant, Grantee, IntegrationFeature> {
  return {
    key: String(workspaceId),
    read: () => getWorkspaceIntegrationPermissions(workspaceId),
    write: (stored, changes) => {
      const { roles, members } = draftOf(stored, changes)
      return updateWorkspaceIntegrationPermissions(workspaceId, {
        roles,
        members: members
          .filter(({ memberId }) => changes.has(memberId))
          .map(({ memberId, ai, git }) => ({ memberId, ai, git })),
      })
    },
    texts: {
      saved: '연동 권한을 저장했습니다.',
      notSaved: '연동 권한을 저장하지 못했습니다.',
      notRead: '연동 권한을 불러오지 못했습니다.',
    },
  }
}

export function draftOf(
  { roles, members }: IntegrationPermissionGrant,
  changes: Changes<Grantee, IntegrationFeature>,
): IntegrationPermissionGrant {
  return {
    roles: roles.map((row) => ({ ...row, ...changes.get(row.role) })),
    members: members.map((row) => ({ ...row, ...changes.get(row.memberId) })),
  }
}

/** The caption is a Korean source text. */
export function memberCell(role: WorkspaceRole, isByRole: boolean, isByAccount: boolean) {
  const isTicked = isByRole || isByAccount
  if (role === 'ADMIN') return { isTicked, isLocked: true, caption: '항상 허용' }
  if (isByAccount) return { isTicked, isLocked: false, caption: '계정 추가 허용' }
  return { isTicked, isLocked: isByRole, caption: isByRole ? '직책에서 허용' : '허용 안 함' }
}
