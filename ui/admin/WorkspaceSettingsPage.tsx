import type { CurrentUser, ProfileBody } from '../../contract/api/account.ts'
import type {
  InvitationCreateBody,
  Workspace,
  WorkspaceInvitation,
  WorkspaceMember,
  WorkspaceRole,
  WorkspaceSettingsBody,
  WorkspaceUsage,
} from '../../contract/api/workspaces.ts'
import { PlaceholderScreen } from '../core/components/PlaceholderScreen.tsx'
import { translate } from '../core/language/translate.ts'
import { useAppLanguage } from '../core/language/useAppLanguage.ts'

type MessageTone = 'muted' | 'error'

export interface WorkspaceSettingsPageProps {
  readonly workspace: Workspace | null
  readonly currentUser: CurrentUser
  readonly currentUserId: number
  readonly currentUserRole: WorkspaceRole | null
  readonly workspaceUsage: WorkspaceUsage | null
  readonly isLoadingUsage: boolean
  readonly workspaceUsageMessage: string
  readonly isSaving: boolean
  readonly isResendingDomainRequest: boolean
  readonly message: string
  readonly messageTone: MessageTone
  readonly members: readonly WorkspaceMember[]
  readonly invitations: readonly WorkspaceInvitation[]
  readonly isLoadingCollaboration: boolean
  readonly isInviting: boolean
  readonly invitationMessage: string
  readonly invitationMessageTone: MessageTone
  readonly memberMessage: string
  readonly memberMessageTone: MessageTone
  readonly managementMessage: string
  readonly managementMessageTone: MessageTone
  readonly isLeavingWorkspace: boolean
  readonly isDeletingWorkspace: boolean
  readonly removingMemberId: number | null
  readonly updatingMemberRoleId: number | null
  readonly updatingInvitationId: number | null
  readonly updatingInvitationAction: 'resend' | 'cancel' | null
  readonly onSave: (settings: WorkspaceSettingsBody) => Promise<boolean>
  readonly onResendDomainRequest: () => Promise<boolean>
  readonly onInvite: (invitation: InvitationCreateBody) => Promise<boolean>
  readonly onResendInvitation: (invitationId: number) => Promise<boolean>
  readonly onCancelInvitation: (invitationId: number) => Promise<boolean>
  readonly onLeave: () => Promise<boolean>
  readonly onRemoveMember: (memberId: number) => Promise<boolean>
  readonly onUpdateMemberRole: (memberId: number, role: WorkspaceRole) => Promise<boolean>
  readonly onUpdateProfile: (profile: ProfileBody) => Promise<CurrentUser>
  readonly onDeleteWorkspace: () => Promise<boolean>
}

export function WorkspaceSettingsPage(_inputs: WorkspaceSettingsPageProps) {
  useAppLanguage()
  return <PlaceholderScreen name={translate('설정')} />
}
