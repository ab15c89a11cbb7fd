import type { Id } from './common.ts'
import type { WorkspaceRole } from './workspaces.ts'

export interface IntegrationRoleGrant {
  readonly role: WorkspaceRole
  readonly ai: boolean
  readonly git: boolean
}

/** What a member may use in addition to the role. */
export interface IntegrationMemberGrant {
  readonly memberId: Id
  readonly userId: Id
  readonly username: string
  readonly displayName: string
  readonly role: WorkspaceRole
  readonly ai: boolean
  readonly git: boolean
}

export interface IntegrationPermissionGrant {
  readonly roles: readonly IntegrationRoleGrant[]
  readonly members: readonly IntegrationMemberGrant[]
}

export interface IntegrationPermissionBody {
  readonly roles: readonly IntegrationRoleGrant[]
  /** Only the changed rows. */
  readonly members: readonly Pick<IntegrationMemberGrant, 'memberId' | 'ai' | 'git'>[]
}

export interface IntegrationAccess {
  readonly canUseAiIntegration: boolean
  readonly canUseGitIntegration: boolean
}

export type PermissionTargetType = 'CATEGORY' | 'DOCUMENT'

export interface ResourcePermissionQuery {
  readonly targetType: PermissionTargetType
  readonly targetId: Id
}

export interface ResourcePermissionSet {
  readonly targetType: PermissionTargetType
  readonly targetId: Id
  readonly targetLabel: string
  readonly members: readonly ResourcePermissionGrant[]
}

/** Effective rights, those that come from the role (`base…`) and those granted on the target itself (`direct…`). */
export interface ResourcePermissionGrant {
  readonly memberId: Id
  readonly userId: Id
  readonly username: string
  readonly displayName: string
  readonly workspaceRole: WorkspaceRole
  readonly adminLocked: boolean
  /** Korean, shown as it comes. */
  readonly sourceLabel: string
  readonly canRead: boolean
  readonly canEdit: boolean
  readonly canReview: boolean
  readonly canPublish: boolean
  readonly baseCanEdit: boolean
  readonly baseCanReview: boolean
  readonly baseCanPublish: boolean
  readonly directCanEdit: boolean
  readonly directCanReview: boolean
  readonly directCanPublish: boolean
}

export interface ResourcePermissionBody {
  readonly members: readonly Pick<
    ResourcePermissionGrant,
    'memberId' | 'canEdit' | 'canReview' | 'canPublish'
  >[]
}

export interface PermissionCalls {
  'GET /api/workspaces/:workspaceId/integration-permissions': {
    for: 'ADMIN'
    answer: IntegrationPermissionGrant
  }
  'PUT /api/workspaces/:workspaceId/integration-permissions': {
    for: 'ADMIN'
    body: IntegrationPermissionBody
    answer: IntegrationPermissionGrant
  }
  'GET /api/workspaces/:workspaceId/integration-permissions/access': {
    for: 'VIEWER'
    answer: IntegrationAccess
  }
  'GET /api/workspaces/:workspaceId/resource-permissions': {
    for: 'ADMIN'
    query: ResourcePermissionQuery
    answer: ResourcePermissionSet
  }
  'PUT /api/workspaces/:workspaceId/resource-permissions': {
    for: 'ADMIN'
    query: ResourcePermissionQuery
    body: ResourcePermissionBody
    answer: ResourcePermissionSet
  }
}
