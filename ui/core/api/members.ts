import type { Id } from '../../../contract/api/common.ts'
import type {
  InvitationAccepted,
  InvitationCreateBody,
  InvitationLink,
  MemberRoleBody,
  PendingInvitation,
  WorkspaceInvitation,
  WorkspaceMember,
} from '../../../contract/api/workspaces.ts'
import { request } from '../http/request.ts'
import { write } from './write.ts'

export function listWorkspaceMembers(workspaceId: Id): Promise<readonly WorkspaceMember[]> {
  return request(`/api/workspaces/${workspaceId}/members`)
}

export function removeWorkspaceMember(workspaceId: Id, memberId: Id): Promise<void> {
  return write('DELETE', `/api/workspaces/${workspaceId}/members/${memberId}`)
}

export function updateWorkspaceMemberRole(
  workspaceId: Id,
  memberId: Id,
  record: MemberRoleBody,
): Promise<WorkspaceMember> {
  return write('PUT', `/api/workspaces/${workspaceId}/members/${memberId}/role`, record)
}

export function listWorkspaceInvitations(workspaceId: Id): Promise<readonly WorkspaceInvitation[]> {
  return request(`/api/workspaces/${workspaceId}/invitations`)
}

export function inviteWorkspaceMember(
  workspaceId: Id,
  record: InvitationCreateBody,
): Promise<WorkspaceInvitation> {
  return write('POST', `/api/workspaces/${workspaceId}/invitations`, record)
}

export function resendWorkspaceInvitation(
  workspaceId: Id,
  invitationId: Id,
): Promise<WorkspaceInvitation> {
  return write('POST', `/api/workspaces/${workspaceId}/invitations/${invitationId}/resend`)
}

export function cancelWorkspaceInvitation(workspaceId: Id, invitationId: Id): Promise<void> {
  return write('DELETE', `/api/workspaces/${workspaceId}/invitations/${invitationId}`)
}

/** The invitations that wait for an answer of the signed-in user. */
export function listPendingWorkspaceInvitations(): Promise<readonly PendingInvitation[]> {
  return request('/api/workspaces/invitations')
}

export function acceptWorkspaceInvitation(invitationId: Id): Promise<InvitationAccepted> {
  return write('POST', `/api/workspaces/invitations/${invitationId}/accept`)
}

export function declineWorkspaceInvitation(invitationId: Id): Promise<void> {
  return write('POST', `/api/workspaces/invitations/${invitationId}/decline`)
}

export function getWorkspaceInvitationByToken(token: string): Promise<InvitationLink> {
  return request(`/api/workspaces/invitations/by-token/${encodeURIComponent(token)}`)
}

export function acceptWorkspaceInvitationByToken(token: string): Promise<InvitationAccepted> {
  return write('POST', `/api/workspaces/invitations/by-token/${encodeURIComponent(token)}/accept`)
}
