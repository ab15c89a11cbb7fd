import type { DeletionState, ExpectedDeletion, Id, Time } from './common.ts'

export type WorkspaceScope = 'PERSONAL' | 'TEAM'

/** From least to most. */
export const ROLE_ORDER_ASCENDING = ['VIEWER', 'WORKER', 'EDITOR', 'ADMIN'] as const
export type WorkspaceRole = (typeof ROLE_ORDER_ASCENDING)[number]

/** A workspace as the asking user sees it. */
export interface Workspace {
  readonly id: Id
  readonly name: string
  readonly scope: WorkspaceScope
  readonly currentUserRole: WorkspaceRole
  readonly ownerUserId: Id | null
  /** Sharing, receiving and invitations are off. */
  readonly sampleWorkspace: boolean
  /** XML bodies are offered when writing; existing XML stays readable without it. */
  readonly xmlEnabled: boolean
  readonly canAccessDrafts: boolean
  readonly canAccessReviewCenter: boolean
  readonly canPublishDocuments: boolean
  /** When absent: everybody. */
  readonly canUseAiIntegration?: boolean
  /** When absent: whoever manages the settings. */
  readonly canUseGitIntegration?: boolean
  readonly brandingName: string | null
  readonly brandingLogoDataUrl: string | null
  readonly hideQuorvaneBranding: boolean
  readonly publicShareDomain: string | null
  readonly publicShareDomainActive: boolean
  readonly publicShareDomainRequestedAt: Time | null
  readonly publicShareDomainActivatedAt: Time | null
}

export interface WorkspaceCreateBody {
  readonly name: string
  readonly scope: WorkspaceScope
}

export interface WorkspaceSettingsBody {
  /** Only to rename it. */
  readonly name?: string | undefined
  readonly xmlEnabled: boolean
  readonly brandingName: string | null
  /** A `data:` picture; anything else counts as none. */
  readonly brandingLogoDataUrl: string | null
  readonly hideQuorvaneBranding: boolean
  /** Empty for none. */
  readonly publicShareDomain: string
}

export interface WorkspaceUsage {
  readonly workspaceId: Id
  readonly documentCount: number
  readonly memberCount: number
  readonly pendingInvitationCount: number
  readonly publicLinkCount: number
  readonly memberUserIds: readonly Id[]
}

/** What recipients lose with the workspace. */
export interface WorkspaceImpact extends DeletionState {
  readonly receivedDocumentCount: number
  readonly recipientCount: number
}

export interface WorkspaceMember {
  /** The membership, used in paths. */
  readonly id: Id
  readonly userId: Id
  readonly username: string
  readonly displayName: string
  readonly role: WorkspaceRole
}

export interface MemberRoleBody {
  readonly role: WorkspaceRole
}

export type InvitationStatus = 'PENDING' | 'ACCEPTED' | 'DECLINED' | 'CANCELED'

/** An invitation as the inviting workspace sees it. */
export interface WorkspaceInvitation {
  readonly id: Id
  readonly status: InvitationStatus
  readonly role: WorkspaceRole
  readonly invitedUserId: Id | null
  readonly invitedUsername: string | null
  readonly invitedEmail: string | null
  readonly invitedDisplayName: string
  readonly invitedByName: string
  readonly mailSent: boolean
  /** A whole sentence for the user. */
  readonly mailStatusMessage: string | null
  readonly inviteUrl: string | null
  readonly createdAt: Time
  readonly expiresAt: Time | null
}

export interface InvitationCreateBody {
  readonly email: string
  readonly role: WorkspaceRole
}

/** An invitation as the invited user sees it. */
export interface PendingInvitation {
  readonly id: Id
  readonly workspaceId: Id
  readonly workspaceName: string
  readonly workspaceScope: WorkspaceScope
  readonly invitedByName: string
  readonly role: WorkspaceRole
  readonly expiresAt: Time | null
}

/** What anybody who holds the invitation's address may read. */
export interface InvitationLink {
  readonly workspaceId: Id
  readonly workspaceName: string
  readonly workspaceScope: WorkspaceScope
  readonly invitedByName: string
  readonly invitedEmail: string | null
  readonly expiresAt: Time | null
}

export interface InvitationAccepted {
  readonly workspaceId: Id
}

export interface WorkspaceCalls {
  'GET /api/workspaces': {
    for: 'USER'
    answer: readonly Workspace[]
  }
  'POST /api/workspaces': {
    for: 'USER'
    body: WorkspaceCreateBody
    answer: Workspace
  }
  'GET /api/workspaces/usage-summary': {
    for: 'USER'
    answer: readonly WorkspaceUsage[]
  }
  'PUT /api/workspaces/:workspaceId/settings': {
    for: 'ADMIN'
    body: WorkspaceSettingsBody
    answer: Workspace
  }
  'POST /api/workspaces/:workspaceId/custom-domain-request/resend': {
    for: 'ADMIN'
    answer: Workspace
  }
  'POST /api/workspaces/:workspaceId/leave': {
    for: 'VIEWER'
  }
  'GET /api/workspaces/:workspaceId/impact': {
    for: 'ADMIN'
    answer: WorkspaceImpact
  }
  'DELETE /api/workspaces/:workspaceId': {
    for: 'ADMIN'
    query: ExpectedDeletion
    refusals: 'DELETION_CHANGED'
  }
  'GET /api/workspaces/:workspaceId/members': {
    for: 'VIEWER'
    answer: readonly WorkspaceMember[]
  }
  'PUT /api/workspaces/:workspaceId/members/:memberId/role': {
    for: 'ADMIN'
    body: MemberRoleBody
    answer: WorkspaceMember
  }
  'DELETE /api/workspaces/:workspaceId/members/:memberId': {
    for: 'ADMIN'
  }
}

export interface InvitationCalls {
  'GET /api/workspaces/:workspaceId/invitations': {
    for: 'ADMIN'
    answer: readonly WorkspaceInvitation[]
  }
  'POST /api/workspaces/:workspaceId/invitations': {
    for: 'ADMIN'
    body: InvitationCreateBody
    answer: WorkspaceInvitation
  }
  'POST /api/workspaces/:workspaceId/invitations/:invitationId/resend': {
    for: 'ADMIN'
    answer: WorkspaceInvitation
  }
  'DELETE /api/workspaces/:workspaceId/invitations/:invitationId': {
    for: 'ADMIN'
  }
  'GET /api/workspaces/invitations': {
    for: 'USER'
    answer: readonly PendingInvitation[]
  }
  'POST /api/workspaces/invitations/:invitationId/accept': {
    for: 'USER'
    answer: InvitationAccepted
  }
  'POST /api/workspaces/invitations/:invitationId/decline': {
    for: 'USER'
  }
  'GET /api/workspaces/invitations/by-token/:token': {
    for: 'ANYONE'
    answer: InvitationLink
  }
  'POST /api/workspaces/invitations/by-token/:token/accept': {
    for: 'USER'
    answer: InvitationAccepted
  }
}
