import type { Id } from '../../../contract/api/common.ts'
import type {
  WorkspaceInvitation,
  WorkspaceMember,
  WorkspaceUsage,
} from '../../../contract/api/workspaces.ts'
import type { Team } from '../../core/screens/administration.ts'

/** From the usage figures, else from the lists; null while neither is known. */
export function countSeats(usage: WorkspaceUsage | undefined, team: Team) {
  if (usage) return { members: usage.memberCount, invited: usage.pendingInvitationCount }
  if (!team.isLoaded) return null
  return { members: team.members.length, invited: countPending(team.invitations) }
}

export function countPending(invitations: readonly WorkspaceInvitation[]): number {
  return invitations.filter(({ status }) => status === 'PENDING').length
}

export function isLastAdministrator(members: readonly WorkspaceMember[], userId: Id): boolean {
  const administrators = members.filter(({ role }) => role === 'ADMIN')
  return administrators.length === 1 && administrators[0]?.userId === userId
}
