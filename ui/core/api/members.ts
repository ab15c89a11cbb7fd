import type { Id } from '../../../contract/api/common.ts'
import type { InvitationCreateBody, MemberRoleBody } from '../../../contract/api/workspaces.ts'
import { call } from '../http/call.ts'

export function listWorkspaceMembers(workspaceId: Id) {
  return call('GET /api/workspaces/:workspaceId/members', { workspaceId })
}

export function removeWorkspaceMember(workspaceId: Id, memberId: Id) {
  return call('DELETE /api/workspaces/:workspaceId/members/:memberId', { workspaceId, memberId })
}

export function updateWorkspaceMemberRole(workspaceId: Id, memberId: Id, body: MemberRoleBody) {
  const sent = { workspaceId, memberId, body }
  return call('PUT /api/workspaces/:workspaceId/members/:memberId/role', sent)
}

export function listWorkspaceInvitations(workspaceId: Id) {
  return call('GET /api/workspaces/:workspaceId/invitations', { workspaceId })
}

export function inviteWorkspaceMember(workspaceId: Id, body: InvitationCreateBody) {
  return call('POST /api/workspaces/:workspaceId/invitations', { workspaceId, body })
}

export function resendWorkspaceInvitation(workspaceId: Id, invitationId: Id) {
  const sent = { workspaceId, invitationId }
  return call('POST /api/workspaces/:workspaceId/invitations/:invitationId/resend', sent)
}

export function cancelWorkspaceInvitation(workspaceId: Id, invitationId: Id) {
  const sent = { workspaceId, invitationId }
  return call('DELETE /api/workspaces/:workspaceId/invitations/:invitationId', sent)
}

/** The invitations that wait for an answer of the signed-in user. */
export function listPendingWorkspaceInvitations() {
  return call('GET /api/workspaces/invitations', {})
}

export function acceptWorkspaceInvitation(invitationId: Id) {
  return call('POST /api/workspaces/invitations/:invitationId/accept', { invitationId })
}

export function declineWorkspaceInvitation(invitationId: Id) {
  return call('POST /api/workspaces/invitations/:invitationId/decline', { invitationId })
}

export function getWorkspaceInvitationByToken(token: string) {
  return call('GET /api/workspaces/invitations/by-token/:token', { token })
}

export function acceptWorkspaceInvitationByToken(token: string) {
  return call('POST /api/workspaces/invitations/by-token/:token/accept', { token })
}
