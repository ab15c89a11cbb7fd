/*
 * Spreads the shell's workspace, usage and membership state over the flat props of the settings
 * page. It keeps no state of its own: running actions and messages are read from the channels at
 * each render, and the callbacks are the shell's functions, passed on as they are.
 */
import type { CurrentUser } from '../../../contract/api/account.ts'
import { WorkspaceSettingsPage } from '../../admin/WorkspaceSettingsPage.tsx'
import type { Shell } from '../useShell.ts'

/** Hands the settings what the frame knows of the workspace and its people. */
export function SettingsScreen({
  shell,
  user,
}: {
  readonly shell: Shell
  /**
   * Passed beside the shell because shell.user may be empty, while user.id is read here without a
   * check.
   */
  readonly user: CurrentUser
}) {
  const { workspaces, usage, membership } = shell
  // The workspace may be null; the role is then null, and the usage is looked up under id 0,
  // giving null if nothing is found.
  const { activeWorkspace: workspace, settings } = workspaces
  const { invitationChannel, memberChannel, managementChannel } = membership
  // An 'invite' sets only isInviting. Any other kind hands over its id and kind: with id 4,
  // updatingInvitationId is 4 and isInviting is false.
  const invitationAction = invitationChannel.running
  // Only the prop of the matching kind gets the id: 'remove' with id 5 gives removingMemberId 5
  // and leaves updatingMemberRoleId null.
  const memberAction = memberChannel.running
  return (
    <WorkspaceSettingsPage
      workspace={workspace}
      currentUser={user}
      currentUserId={user.id}
      currentUserRole={workspace?.currentUserRole ?? null}
      workspaceUsage={usage.byId.get(workspace?.id ?? 0) ?? null}
      isLoadingUsage={usage.isLoading}
      workspaceUsageMessage={usage.message}
      isSaving={settings.channel.running === 'save'}
      isResendingDomainRequest={settings.channel.running === 'resend'}
      message={settings.channel.message.text}
      messageTone={settings.channel.message.tone}
      members={membership.members}
      invitations={membership.invitations}
      isLoadingCollaboration={membership.isLoading}
      isInviting={invitationAction?.kind === 'invite'}
      invitationMessage={invitationChannel.message.text}
      invitationMessageTone={invitationChannel.message.tone}
      memberMessage={memberChannel.message.text}
      memberMessageTone={memberChannel.message.tone}
      managementMessage={managementChannel.message.text}
      managementMessageTone={managementChannel.message.tone}
      isLeavingWorkspace={managementChannel.running === 'leave'}
      isDeletingWorkspace={managementChannel.running === 'delete'}
      removingMemberId={memberAction?.kind === 'remove' ? memberAction.id : null}
      updatingMemberRoleId={memberAction?.kind === 'change-role' ? memberAction.id : null}
      updatingInvitationId={
        invitationAction && invitationAction.kind !== 'invite' ? invitationAction.id : null
      }
      updatingInvitationAction={
        invitationAction && invitationAction.kind !== 'invite' ? invitationAction.kind : null
      }
      onSave={settings.save}
      onResendDomainRequest={settings.resendDomainRequest}
      onInvite={membership.invite}
      onResendInvitation={membership.resendInvitation}
      onCancelInvitation={membership.cancelInvitation}
      onLeave={membership.leave}
      onRemoveMember={membership.removeMember}
      onUpdateMemberRole={membership.updateMemberRole}
      onUpdateProfile={membership.updateProfile}
      onDeleteWorkspace={membership.deleteWorkspace}
    />
  )
}
