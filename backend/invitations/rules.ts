import type { Id } from '../../contract/api/common.ts'
import type { InvitationCreateBody } from '../../contract/api/workspaces.ts'
import { findAccount } from '../accounts/queries.ts'
import type { Change } from '../base/change.ts'
import { failure } from '../base/errors.ts'
import { newToken } from '../base/secrets.ts'
import { DAY_MS, later } from '../base/time.ts'
import type { Membership, SignedIn } from '../http/access.ts'
import { tellTeam, tellUsers } from '../workspaces/events.ts'
import { workspaceFailure } from '../workspaces/failures.ts'
import { addMember } from '../workspaces/rules.ts'
import type { StoredInvitation } from './queries.ts'

const LIFE_MS = 7 * DAY_MS

/** An address that is invited already keeps its invitation, with the new role and a new expiry. */
export function invite(call: Change & Membership, { email, role }: InvitationCreateBody): Id {
  const { database, now, workspace, user } = call
  if (workspace.sample) throw failure('SAMPLE_WORKSPACE')
  if (workspace.scope === 'PERSONAL') throw workspaceFailure('PERSONAL_WORKSPACE')
  const account = findAccount(database, email)
  if (account && isMember(call, workspace.id, account.id)) throw workspaceFailure('ALREADY_MEMBER')
  const pending = database.one<{ id: Id }>`
    SELECT id FROM invitations
    WHERE workspace_id = ${workspace.id} AND email = ${email} AND status = 'PENDING'`
  const id =
    pending?.id ??
    database.insert`
      INSERT INTO invitations (workspace_id, email, role, token, invited_by, created_at, expires_at)
      VALUES (${workspace.id}, ${email}, ${role}, ${newToken()}, ${user.id}, ${now}, ${now})`
  database.run`UPDATE invitations SET role = ${role} WHERE id = ${id}`
  renewInvitation(call, { id, workspaceId: workspace.id, email })
  return id
}

/** The token stays, so that a link that was handed over stays good. */
export function renewInvitation(
  change: Change,
  invitation: Pick<StoredInvitation, 'id' | 'workspaceId' | 'email'>,
) {
  change.database.run`
    UPDATE invitations SET expires_at = ${later(change.now, LIFE_MS)} WHERE id = ${invitation.id}`
  tellBothSides(change, invitation)
}

export function cancelInvitation(change: Change, invitation: StoredInvitation) {
  close(change, invitation, 'CANCELED')
}

export function declineInvitation(change: Change, invitation: StoredInvitation) {
  close(change, invitation, 'DECLINED')
}

/** Whoever is a member already keeps their role. */
export function acceptInvitation(
  call: Change & SignedIn,
  invitation: StoredInvitation,
): { workspaceId: Id } {
  const { workspaceId } = invitation
  if (invitation.status === 'PENDING' && invitation.expiresAt <= call.now) {
    throw workspaceFailure('INVITATION_EXPIRED')
  }
  close(call, invitation, 'ACCEPTED')
  if (!isMember(call, workspaceId, call.user.id)) {
    addMember(call, workspaceId, call.user.id, invitation.role)
  }
  tellUsers(call, [call.user.id], workspaceId, 'workspaces', 'invitations')
  return { workspaceId }
}

export function requirePending(invitation: StoredInvitation) {
  if (invitation.status !== 'PENDING') throw workspaceFailure('INVITATION_CLOSED')
}

function close(
  change: Change,
  invitation: StoredInvitation,
  status: 'ACCEPTED' | 'DECLINED' | 'CANCELED',
) {
  requirePending(invitation)
  change.database.run`UPDATE invitations SET status = ${status} WHERE id = ${invitation.id}`
  tellBothSides(change, invitation)
}

function tellBothSides(
  change: Change,
  { workspaceId, email }: Pick<StoredInvitation, 'workspaceId' | 'email'>,
) {
  const invited = findAccount(change.database, email)
  if (invited) tellUsers(change, [invited.id], workspaceId, 'invitations')
  tellTeam(change, workspaceId, 'collaboration')
}

function isMember({ database }: Change, workspaceId: Id, userId: Id): boolean {
  return (
    database.count`
      SELECT count(*) FROM members
      WHERE workspace_id = ${workspaceId} AND user_id = ${userId}` > 0
  )
}
