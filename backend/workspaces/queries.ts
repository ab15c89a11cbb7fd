import type { Id, Time } from '../../contract/api/common.ts'
import type { IntegrationAccess } from '../../contract/api/permissions.ts'
import type {
  Workspace,
  WorkspaceMember,
  WorkspaceRole,
  WorkspaceScope,
  WorkspaceUsage,
} from '../../contract/api/workspaces.ts'
import { Rights } from '../base/rights.ts'
import type { Reader } from '../database/database.ts'

interface WorkspaceRow {
  id: Id
  name: string
  scope: WorkspaceScope
  sample: number
  owner_user_id: Id | null
  xml_enabled: number
  branding_name: string | null
  branding_logo: string | null
  hide_branding: number
  share_domain: string | null
  share_domain_active: number
  share_domain_requested_at: Time | null
  share_domain_activated_at: Time | null
  member_id: Id
  role: WorkspaceRole
}

/** The first one is opened when nothing is remembered, so the samples come last. */
export function listWorkspaces(database: Reader, userId: Id): Workspace[] {
  return database.all<WorkspaceRow>`
    SELECT workspaces.*, members.id AS member_id, role
    FROM members JOIN workspaces ON workspaces.id = workspace_id
    WHERE user_id = ${userId} ORDER BY sample, members.id`.map((row) => toWorkspace(database, row))
}

export function readWorkspace(database: Reader, id: Id, userId: Id): Workspace {
  const row = database.only<WorkspaceRow>`
    SELECT workspaces.*, members.id AS member_id, role
    FROM members JOIN workspaces ON workspaces.id = workspace_id
    WHERE user_id = ${userId} AND workspace_id = ${id}`
  return toWorkspace(database, row)
}

function toWorkspace(database: Reader, row: WorkspaceRow): Workspace {
  const rights = new Rights(database, row.member_id, row.role)
  const isTeam = row.scope === 'TEAM'
  return {
    id: row.id,
    name: row.name,
    scope: row.scope,
    currentUserRole: row.role,
    ownerUserId: row.owner_user_id,
    sampleWorkspace: row.sample === 1,
    xmlEnabled: row.xml_enabled === 1,
    canAccessDrafts: isTeam && rights.anywhere('edit'),
    canAccessReviewCenter: isTeam && rights.anywhere('review'),
    canPublishDocuments: rights.anywhere('publish'),
    ...readIntegrationAccess(database, row.member_id),
    brandingName: row.branding_name,
    brandingLogoDataUrl: row.branding_logo,
    hideQuorvaneBranding: row.hide_branding === 1,
    publicShareDomain: row.share_domain,
    publicShareDomainActive: row.share_domain_active === 1,
    publicShareDomainRequestedAt: row.share_domain_requested_at,
    publicShareDomainActivatedAt: row.share_domain_activated_at,
  }
}

/** A role that was never set may use AI, but not Git. */
export function readIntegrationAccess(database: Reader, memberId: Id): IntegrationAccess {
  const row = database.only<{ ai: number; git: number }>`
    SELECT members.role = 'ADMIN' OR members.ai OR coalesce(integration_roles.ai, 1) AS ai,
      members.role = 'ADMIN' OR members.git OR coalesce(integration_roles.git, 0) AS git
    FROM members LEFT JOIN integration_roles
      ON integration_roles.workspace_id = members.workspace_id
        AND integration_roles.role = members.role
    WHERE members.id = ${memberId}`
  return { canUseAiIntegration: row.ai === 1, canUseGitIntegration: row.git === 1 }
}

/** In order of joining. */
export function listMembers(database: Reader, workspaceId: Id): WorkspaceMember[] {
  return database.all<WorkspaceMember>`
    SELECT members.id, user_id AS userId, username, display_name AS displayName, role
    FROM members JOIN accounts ON accounts.id = user_id
    WHERE workspace_id = ${workspaceId} ORDER BY members.id`
}

export function readMember(database: Reader, memberId: Id): WorkspaceMember {
  return database.only<WorkspaceMember>`
    SELECT members.id, user_id AS userId, username, display_name AS displayName, role
    FROM members JOIN accounts ON accounts.id = user_id WHERE members.id = ${memberId}`
}

export function listUsage(database: Reader, userId: Id): WorkspaceUsage[] {
  return database.all<WorkspaceUsage & { memberUserIds: string }>`
    SELECT workspace_id AS workspaceId,
      (SELECT count(*) FROM documents WHERE workspace_id = mine.workspace_id) AS documentCount,
      (SELECT count(*) FROM members WHERE workspace_id = mine.workspace_id) AS memberCount,
      (SELECT count(*) FROM invitations
        WHERE workspace_id = mine.workspace_id AND status = 'PENDING') AS pendingInvitationCount,
      (SELECT count(*) FROM public_links
        WHERE workspace_id = mine.workspace_id AND revoked_at IS NULL) AS publicLinkCount,
      (SELECT json_group_array(user_id) FROM members
        WHERE workspace_id = mine.workspace_id) AS memberUserIds
    FROM members AS mine WHERE user_id = ${userId} ORDER BY id`.map((row) => ({
    ...row,
    memberUserIds: JSON.parse(row.memberUserIds),
  }))
}
