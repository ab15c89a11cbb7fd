import type { CurrentUser, ProfileBody } from '../../../contract/api/account.ts'
import type { Id } from '../../../contract/api/common.ts'
import type {
  InvitationCreateBody,
  WorkspaceInvitation,
  WorkspaceMember,
  WorkspaceRole,
  WorkspaceSettingsBody,
  WorkspaceUsage,
} from '../../../contract/api/workspaces.ts'
import type { ActionChannel } from '../state/useActionChannel.ts'

/** The people of the active workspace. An action is true when it succeeded, and tells its channel. */
export interface Team {
  readonly members: readonly WorkspaceMember[]
  readonly invitations: readonly WorkspaceInvitation[]
  /** Until then the empty lists say nothing. */
  readonly isLoaded: boolean
  /** Why the last read failed, or empty. Lists that were read before stay. */
  readonly message: string
  readonly reload: () => void

  readonly invitationChannel: ActionChannel<InvitationAction>
  readonly invite: (invitation: InvitationCreateBody) => Promise<boolean>
  /** Tells whether the mail went out. */
  readonly resendInvitation: (invitationId: Id) => Promise<boolean>
  readonly cancelInvitation: (invitationId: Id) => Promise<boolean>

  readonly memberChannel: ActionChannel<MemberAction>
  readonly removeMember: (memberId: Id) => Promise<boolean>
  readonly updateMemberRole: (memberId: Id, role: WorkspaceRole) => Promise<boolean>

  readonly managementChannel: ActionChannel<'leave' | 'delete'>
  readonly leave: () => Promise<boolean>
  /** Asks first. */
  readonly deleteWorkspace: () => Promise<boolean>

  /** A failure reaches the caller. */
  readonly updateProfile: (profile: ProfileBody) => Promise<CurrentUser>
}

export type InvitationAction =
  { readonly kind: 'invite' } | { readonly kind: 'resend' | 'cancel'; readonly id: Id }

export interface MemberAction {
  readonly kind: 'remove' | 'change-role'
  readonly id: Id
}

export interface WorkspaceSettings {
  readonly channel: ActionChannel<'save'>
  readonly save: (settings: WorkspaceSettingsBody) => Promise<boolean>
}

/** The figures of all the user's workspaces. */
export interface Usage {
  readonly byId: ReadonlyMap<Id, WorkspaceUsage>
  readonly isLoading: boolean
  /** Why they could not be read, or empty. */
  readonly message: string
  readonly reload: () => void
}
