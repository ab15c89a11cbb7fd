import type { Id, Time } from '../../contract/api/common.ts'
import type {
  InvitationLink,
  InvitationStatus,
  PendingInvitation,
  WorkspaceInvitation,
  WorkspaceRole,
} from '../../contract/api/workspaces.ts'
import type { Reader } from '../database/database.ts'

export interface StoredInvitation {
  readonly id: Id
  readonly workspaceId: Id
  readonly email: string
  readonly role: WorkspaceRole
  readonly status: InvitationStatus
  readonly expiresAt: Time
}

export function findInvitation(database: Reader, id: Id): StoredInvitation | undefined {
  return database.one<StoredInvitation>`
    SELECT id, workspace_id AS workspaceId, email, role, status, expires_at AS expiresAt
    FROM invitations WHERE id = ${id}`
}

export function findInvitationByToken(
  database: Reader,
  token: string,
): StoredInvitation | undefined {
  return database.one<StoredInvitation>`
    SELECT id, workspace_id AS workspaceId, email, role, status, expires_at AS expiresAt
    FROM invitations WHERE token = ${token}`
}

interface InvitationRow extends Omit<WorkspaceInvitation, 'mailSent' | 'inviteUrl'> {
  readonly mailSent: number
  readonly token: string
}

/** Newest first, whatever became of them. */
export function listInvitations(
  database: Reader,
  workspaceId: Id,
  url: string,
): WorkspaceInvitation[] {
  return database.all<InvitationRow>`
    SELECT invitations.id, status, role, invited.id AS invitedUserId,
      invited.username AS invitedUsername, email AS invitedEmail,
      coalesce(invited.display_name, email) AS invitedDisplayName,
      coalesce(inviting.display_name, '') AS invitedByName,
      mail_sent AS mailSent, mail_status AS mailStatusMessage, token,
      invitations.created_at AS createdAt, expires_at AS expiresAt
    FROM invitations
      LEFT JOIN accounts AS invited ON invited.username = email
      LEFT JOIN accounts AS inviting ON inviting.id = invited_by
    WHERE workspace_id = ${workspaceId} ORDER BY invitations.id DESC`.map(
    ({ token, mailSent, ...row }) => ({
      ...row,
      mailSent: mailSent === 1,
      inviteUrl: `${url}/invite/${token}`,
    }),
  )
}

/** Newest first; expired ones are shown greyed. */
export function listPendingInvitations(database: Reader, username: string): PendingInvitation[] {
  return database.all<PendingInvitation>`
    SELECT invitations.id, workspace_id AS workspaceId, workspaces.name AS workspaceName,
      scope AS workspaceScope, coalesce(display_name, '') AS invitedByName, role,
      expires_at AS expiresAt
    FROM invitations JOIN workspaces ON workspaces.id = workspace_id
      LEFT JOIN accounts ON accounts.id = invited_by
    WHERE email = ${username} AND status = 'PENDING' ORDER BY invitations.id DESC`
}

export function readInvitationLink(database: Reader, id: Id): InvitationLink {
  return database.only<InvitationLink>`
    SELECT workspace_id AS workspaceId, workspaces.name AS workspaceName, scope AS workspaceScope,
      coalesce(display_name, '') AS invitedByName, email AS invitedEmail, expires_at AS expiresAt
    FROM invitations JOIN workspaces ON workspaces.id = workspace_id
      LEFT JOIN accounts ON accounts.id = invited_by
    WHERE invitations.id = ${id}`
}
