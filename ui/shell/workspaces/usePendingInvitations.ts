/*
 * Reads the invitations waiting for one user and sends the user's answer to them. Accepting and
 * declining share one path that marks the row as busy, sends the request, takes the row out of the
 * list and then tells the caller. A failure is thrown on to whoever called.
 */
import { useState } from 'react'
import type { PendingInvitation } from '../../../contract/api/workspaces.ts'
import {
  acceptWorkspaceInvitation,
  declineWorkspaceInvitation,
  listPendingWorkspaceInvitations,
} from '../../core/api/members.ts'
import { isPassingFailure } from '../../core/http/apiError.ts'
import { useLoaded } from '../../core/state/useLoaded.ts'

const NONE: readonly PendingInvitation[] = []

interface PendingInvitationsOptions {
  readonly userId: number | null
  /** Asks about unsaved work before the workspace changes. */
  readonly mayLeave: () => Promise<boolean>
  readonly onAccepted: (workspaceId: number) => Promise<unknown>
  readonly onAnswered: () => void
}

/** The invitations that wait for the signed-in user. */
export function usePendingInvitations({
  userId,
  mayLeave,
  onAccepted,
  onAnswered,
}: PendingInvitationsOptions) {
  const [updatingId, setUpdatingId] = useState<number | null>(null)
  const invitations = useLoaded(
    userId === null ? null : String(userId),
    listPendingWorkspaceInvitations,
    NONE,
    { isEmptiedByAnyFailure: true },
  )

  // The row goes only after the whole call has finished, which for an acceptance includes
  // onAccepted. If that step fails, onAnswered is not called.
  const answer = async (id: number, call: () => Promise<unknown>) => {
    setUpdatingId(id)
    try {
      await call()
      invitations.change((list) => list.filter((invitation) => invitation.id !== id))
      onAnswered()
    } catch (failure) {
      // It may have been withdrawn, or answered elsewhere.
      if (!isPassingFailure(failure)) invitations.reload()
      throw failure
    } finally {
      setUpdatingId(null)
    }
  }

  return {
    list: invitations.value,
    isLoading: invitations.isLoading,
    updatingId,
    reload: invitations.reload,
    accept: async (id: number) => {
      // A refusal resolves without a value, just like success, and sends nothing. Declining skips
      // this question because the open workspace stays the same.
      if (!(await mayLeave())) return
      await answer(id, async () => {
        const { workspaceId } = await acceptWorkspaceInvitation(id)
        await onAccepted(workspaceId)
      })
    },
    decline: (id: number) => answer(id, () => declineWorkspaceInvitation(id)),
  }
}
