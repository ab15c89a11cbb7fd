/*
 * Loads the members of one workspace, and for administrators its invitations, and offers the
 * actions on them. Most actions run through a channel tied to the workspace id, which yields a
 * boolean and keeps a message for the screen. On success they patch the loaded lists in place
 * instead of reading them again. Leaving and deleting share one path that asks about unsaved work,
 * sends the request and then reports that the workspace is gone. The functions at the end word the
 * questions and the message for an invitation whose mail failed.
 */
import type { CurrentUser, ProfileBody } from '../../../contract/api/account.ts'
import type { Id } from '../../../contract/api/common.ts'
import type {
  InvitationCreateBody,
  Workspace,
  WorkspaceInvitation,
  WorkspaceMember,
  WorkspaceRole,
} from '../../../contract/api/workspaces.ts'
import { updateCurrentUserProfile } from '../../core/api/account.ts'
import {
  cancelWorkspaceInvitation,
  inviteWorkspaceMember,
  listWorkspaceInvitations,
  listWorkspaceMembers,
  removeWorkspaceMember,
  resendWorkspaceInvitation,
  updateWorkspaceMemberRole,
} from '../../core/api/members.ts'
import { deleteWorkspace, getWorkspaceImpact, leaveWorkspace } from '../../core/api/workspaces.ts'
import {
  asChanged,
  type DeletionQuestion,
  isOtherDeletion,
} from '../../core/dialogs/deletionQuestion.ts'
import { useQuestion } from '../../core/dialogs/useQuestion.ts'
import { errorText } from '../../core/errorText.ts'
import { deleteOwn } from '../../core/events/ownDeletions.ts'
import { translate } from '../../core/language/translate.ts'
import { failed, type Message, muted, NO_MESSAGE } from '../../core/message.ts'
import type { InvitationAction, MemberAction } from '../../core/screens/administration.ts'
import { useActionChannel } from '../../core/state/useActionChannel.ts'
import { useLoaded } from '../../core/state/useLoaded.ts'
import { getRoleLabel, isAdminRole } from '../../core/workspaces/roles.ts'

interface People {
  readonly members: readonly WorkspaceMember[]
  readonly invitations: readonly WorkspaceInvitation[]
}

/**
 * One constant object, so the fallback handed to useLoaded is the same on every render.
 */
const NOBODY: People = { members: [], invitations: [] }

interface MembershipOptions {
  readonly workspace: Workspace | null
  /** Members and invitations are read only while the settings show them. */
  readonly isShown: boolean
  /**
   * Called after an invitation, a cancellation, a removal, a leave and a deletion, but not after a
   * resend or a change of role or profile.
   */
  readonly onUsageChanged: () => void
  /** Asks about unsaved work in the workspace before it is given up. */
  readonly mayLeave: () => Promise<boolean>
  /** The user is no longer in the workspace, or it is no longer there. */
  readonly onWorkspaceLeft: (workspaceId: number) => void
}

export type Membership = ReturnType<typeof useMembership>

/** The people of the active workspace and what its administrators do with them. */
export function useMembership({
  workspace,
  isShown,
  onUsageChanged,
  mayLeave,
  onWorkspaceLeft,
}: MembershipOptions) {
  const workspaceId = workspace?.id ?? null
  const isAdmin = isAdminRole(workspace?.currentUserRole)
  // The key carries the role as well as the id: an administrator of workspace 1 has "1:true".
  // Losing that role makes it "1:false", so the lists are read again under the new rights.
  const team = useLoaded<People>(
    workspaceId !== null && isShown ? `${workspaceId}:${isAdmin}` : null,
    async () => {
      if (workspaceId === null) return NOBODY
      // Both requests run side by side and the load fails if either does. Others than
      // administrators get an empty list without a request.
      const [members, invitations] = await Promise.all([
        listWorkspaceMembers(workspaceId),
        isAdmin ? listWorkspaceInvitations(workspaceId) : [],
      ])
      return { members, invitations }
    },
    NOBODY,
  )
  // Tied to the workspace whose settings are on show; hiding them turns the key to null.
  const confirm = useQuestion(isShown ? workspaceId : null)
  // Three channels, so a message about an invitation does not replace one about a member or about
  // the workspace itself.
  const invitationChannel = useActionChannel<InvitationAction>(workspaceId)
  const memberChannel = useActionChannel<MemberAction>(workspaceId)
  const managementChannel = useActionChannel<'leave' | 'delete'>(workspaceId)

  // A change that returns null removes the member, because flatMap spreads the empty array into
  // nothing. With members 4 and 5, a null for 5 leaves just 4; a returned member takes the old
  // one's place.
  const changeMember = (id: number, change: (member: WorkspaceMember) => WorkspaceMember | null) =>
    team.change((current) => ({
      ...current,
      members: current.members.flatMap((member) =>
        member.id === id ? (change(member) ?? []) : member,
      ),
    }))
  // Keeps the position in the list; an id that is not listed changes nothing.
  const replaceInvitation = (invitation: WorkspaceInvitation) =>
    team.change((current) => ({
      ...current,
      invitations: current.invitations.map((other) =>
        other.id === invitation.id ? invitation : other,
      ),
    }))

  // Returns true once the workspace is left or deleted. A refusal by mayLeave returns false with
  // no message, while a failed request returns false and leaves its text in the management
  // channel.
  const leaveWith = async (
    action: 'leave' | 'delete',
    call: (workspaceId: Id) => Promise<void>,
    failedText: string,
  ) => {
    if (workspaceId === null || !(await mayLeave())) return false
    // The request and onWorkspaceLeft both run inside deleteOwn, under the key of this workspace.
    // The list of workspaces then takes the loss as the user's own doing and does not announce it.
    const isDone = await deleteOwn(`workspace:${workspaceId}`, async () => {
      const isGone = await managementChannel.run(
        action,
        async () => {
          await call(workspaceId)
          return NO_MESSAGE
        },
        failedText,
      )
      if (isGone) onWorkspaceLeft(workspaceId)
      return isGone
    })
    if (isDone) onUsageChanged()
    return isDone
  }

  return {
    members: team.value.members,
    invitations: team.value.invitations,
    isLoaded: team.isLoaded,
    message: team.failure ? errorText(team.failure, '멤버 목록을 불러오지 못했습니다.') : '',
    reload: team.reload,
    invitationChannel,
    memberChannel,
    managementChannel,

    invite: async (record: InvitationCreateBody): Promise<boolean> => {
      if (workspaceId === null) return false
      return invitationChannel.run(
        { kind: 'invite' },
        async () => {
          const invitation = await inviteWorkspaceMember(workspaceId, record)
          // An invitation that comes back under a known id moves to the front instead of being
          // listed twice.
          team.change((current) => ({
            ...current,
            invitations: [
              invitation,
              ...current.invitations.filter(({ id }) => id !== invitation.id),
            ],
          }))
          onUsageChanged()
          // An unsent mail does not undo the invitation: the action still counts as done and
          // invite returns true, but the message asks the user to hand over the link.
          return invitation.mailSent ? NO_MESSAGE : askToPassOn(invitation)
        },
        translate('멤버를 초대하지 못했습니다.'),
      )
    },

    /** Tells whether the mail went out. */
    resendInvitation: async (id: number): Promise<boolean> => {
      if (workspaceId === null) return false
      // The channel's boolean tells whether the request worked, not whether the mail left. This
      // flag holds the second answer and stays false when the request fails.
      let isMailSent = false
      await invitationChannel.run(
        { kind: 'resend', id },
        async () => {
          const invitation = await resendWorkspaceInvitation(workspaceId, id)
          replaceInvitation(invitation)
          isMailSent = invitation.mailSent
          return {
            text: invitation.mailStatusMessage || translate('초대를 다시 보냈습니다.'),
            tone: isMailSent ? 'muted' : 'error',
          }
        },
        translate('초대를 다시 보내지 못했습니다.'),
      )
      return isMailSent
    },

    cancelInvitation: async (id: number): Promise<boolean> => {
      // Undefined when the id is not in the loaded list. The question then names nobody, and after
      // the request no row is replaced.
      const invitation = team.value.invitations.find((one) => one.id === id)
      if (workspaceId === null || !(await confirm(cancelQuestion(invitation)))) return false
      return invitationChannel.run(
        { kind: 'cancel', id },
        async () => {
          await cancelWorkspaceInvitation(workspaceId, id)
          // The row stays in the list, marked as canceled.
          if (invitation) replaceInvitation({ ...invitation, status: 'CANCELED' })
          onUsageChanged()
          return muted(translate('초대를 취소했습니다. 기존 링크는 더 이상 사용할 수 없습니다.'))
        },
        translate('초대를 취소하지 못했습니다.'),
      )
    },

    removeMember: async (id: number): Promise<boolean> => {
      if (workspaceId === null) return false
      // Sends the removal without asking; a caller that wants a confirmation has to get it first.
      return memberChannel.run(
        { kind: 'remove', id },
        async () => {
          await removeWorkspaceMember(workspaceId, id)
          changeMember(id, () => null)
          onUsageChanged()
          return muted(translate('멤버를 워크스페이스에서 내보냈습니다.'))
        },
        translate('멤버를 내보내지 못했습니다.'),
      )
    },

    updateMemberRole: async (id: number, role: WorkspaceRole): Promise<boolean> => {
      if (workspaceId === null) return false
      return memberChannel.run(
        { kind: 'change-role', id },
        async () => {
          const member = await updateWorkspaceMemberRole(workspaceId, id, { role })
          changeMember(id, () => member)
          // The message names the role in the backend's answer, not the requested one.
          return muted(
            translate('"{0}" 권한을 {1}로 변경했습니다.', {
              0: member.displayName,
              1: getRoleLabel(member.role),
            }),
          )
        },
        translate('멤버 권한을 변경하지 못했습니다.'),
      )
    },

    // Uses no channel, so a failure reaches the caller as a rejection. It works without a
    // workspace too.
    updateProfile: async (profile: ProfileBody): Promise<CurrentUser> => {
      const user = await updateCurrentUserProfile(profile)
      // Matched by userId, since the id of a member is not the id of the user.
      team.change((current) => ({
        ...current,
        members: current.members.map((member) =>
          member.userId === user.id ? { ...member, displayName: user.displayName } : member,
        ),
      }))
      return user
    },

    leave: () => leaveWith('leave', leaveWorkspace, translate('워크스페이스를 나가지 못했습니다.')),

    /** Asks first, and anew when the workspace holds other things by then. */
    deleteWorkspace: async (): Promise<boolean> => {
      if (!workspace) return false
      // Kept as a promise because two places need it: the dialog takes the text from it and the
      // request takes the state. What is sent thus belongs to what the user agreed to.
      let question = deletionQuestion(workspace)
      // Each round asks, then deletes with the state of that question. If the user agrees to
      // "state 1" and the backend reports a change, a new question is built with, say, "state 2"
      // and asked again. Declining ends the loop with false.
      while (await confirm(question.then(({ text }) => text))) {
        let hasChanged = false
        const { expectedState } = await question
        // Notes the kind of failure and throws it on, so that the channel still treats the
        // deletion as failed.
        const remove = (id: Id) =>
          deleteWorkspace(id, { expectedState }).catch((failure: unknown) => {
            hasChanged = isOtherDeletion(failure)
            throw failure
          })
        const failedText = translate('워크스페이스를 삭제하지 못했습니다.')
        const isDone = await leaveWith('delete', remove, failedText)
        // Success, a refusal over unsaved work and any other failure end here. Only a reported
        // change leads to another round, in which mayLeave is asked again as well.
        if (!hasChanged) return isDone
        question = deletionQuestion(workspace).then(asChanged)
      }
      return false
    },
  }
}

/** Without an answer of the backend it says only what goes for the team. */
async function deletionQuestion({ id, name }: Workspace): Promise<DeletionQuestion> {
  // A failed reading becomes null: both counts fall back to 0, the state stays undefined and the
  // question can still be asked.
  const impact = await getWorkspaceImpact(id).catch(() => null)
  const { recipientCount = 0, receivedDocumentCount = 0, state } = impact ?? {}
  // With no received documents the third entry is false and is filtered out below, leaving two
  // lines. With 1 document and 3 recipients the sentence appears with both numbers.
  const lines = [
    translate('"{0}" 워크스페이스를 삭제할까요?', { 0: name }),
    translate('문서, 공유 링크, 초대가 함께 삭제되며 되돌릴 수 없습니다.'),
    receivedDocumentCount > 0 &&
      translate('공유받은 {0}곳에서 문서 {1}건을 더 이상 볼 수 없습니다.', {
        0: recipientCount,
        1: receivedDocumentCount,
      }),
  ]
  return { text: lines.filter(Boolean).join('\n'), expectedState: state }
}

function askToPassOn({ mailStatusMessage, inviteUrl }: WorkspaceInvitation): Message {
  // Passed as a function, not as finished text, so that the inner sentence follows when the
  // message is translated again after a change of language.
  const status = () => translate(mailStatusMessage || '메일을 보내지 못했습니다.')
  const text = translate('{0} 초대 링크 복사로 직접 전달해 주세요.', { 0: status })
  return { ...failed(text), link: inviteUrl }
}

function cancelQuestion(invitation: WorkspaceInvitation | undefined): string {
  // The address comes before the username; an empty string counts as missing, just like null.
  const invited = invitation?.invitedEmail || invitation?.invitedUsername
  return invited
    ? translate('"{0}" 초대를 취소할까요?\n기존 링크는 더 이상 사용할 수 없습니다.', { 0: invited })
    : translate('이 초대를 취소할까요?\n기존 링크는 더 이상 사용할 수 없습니다.')
}
