import type { Id } from '../../contract/api/common.ts'
import type { WorkspaceCollaborationEvent } from '../../contract/api/notifications.ts'
import { type Change, teamOf } from '../base/change.ts'

/** What a window has to read anew: the user's workspaces, their invitations, or the members of one workspace. */
type Stale = 'workspaces' | 'invitations' | 'collaboration'

export function tellTeam(change: Change, workspaceId: Id, ...stale: readonly Stale[]) {
  tellUsers(change, teamOf(change.database, workspaceId), workspaceId, ...stale)
}

export function tellUsers(
  { send }: Change,
  userIds: readonly Id[],
  workspaceId: Id,
  ...stale: readonly Stale[]
) {
  const event: WorkspaceCollaborationEvent = {
    workspaceId,
    refreshPendingInvitations: stale.includes('invitations'),
    refreshWorkspaceCollaboration: stale.includes('collaboration'),
    refreshWorkspaces: stale.includes('workspaces'),
  }
  send.toUsers(userIds, 'workspace-collaboration-updated', event)
}
