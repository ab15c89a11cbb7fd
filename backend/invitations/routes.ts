/*
 * Maps the HTTP calls about workspace invitations to the rules that change them and the queries
 * that read them. Administrators work on the invitations of one workspace; a signed-in user
 * answers those sent to their own address, by id or by the token of a link, which can be read
 * without signing in. Creating and resending take two steps: run changes the invitation and
 * returns its id, then mailInvitation uses that id to send the mail and store how it went.
 */
import { z } from 'zod'
import type { Id } from '../../contract/api/common.ts'
import type { WorkspaceInvitation } from '../../contract/api/workspaces.ts'
import type { Change } from '../base/change.ts'
import { sendWithStatus } from '../base/mail.ts'
import type { Services } from '../base/services.ts'
import type { Reader } from '../database/database.ts'
import {
  accessTo,
  admin,
  anyone,
  isSmall,
  type Membership,
  type SignedIn,
  user,
} from '../http/access.ts'
import { email, role } from '../http/input.ts'
import { route } from '../http/route.ts'
import { workspaceFailure } from '../workspaces/failures.ts'
import { isSameMailbox } from './addresses.ts'
import {
  findInvitation,
  findInvitationByToken,
  listInvitations,
  listPendingInvitations,
  readInvitationLink,
} from './queries.ts'
import {
  acceptInvitation,
  cancelInvitation,
  declineInvitation,
  invite,
  renewInvitation,
  requirePending,
} from './rules.ts'

/**
 * The first argument is the name under which the handlers below find the invitation on their call.
 */
const administerInvitation = accessTo('invitation', findInvitation, isSmall, () =>
  workspaceFailure('INVITATION_NOT_FOUND'),
)('ADMIN')

export const invitationRoutes = [
  route('GET /api/workspaces/:workspaceId/invitations', admin, (call) =>
    listInvitations(call.database, call.workspace.id, call.services.url),
  ),

  route(
    'POST /api/workspaces/:workspaceId/invitations',
    admin,
    {
      body: z.object({ email, role }),
      run: (call) => invite(call, call.body),
    },
    mailInvitation,
  ),

  route(
    'POST /api/workspaces/:workspaceId/invitations/:invitationId/resend',
    administerInvitation,
    {
      run: (call) => {
        // Has to come first, since renewInvitation sets a new expiry whatever the status: a
        // canceled invitation would get seven more days.
        requirePending(call.invitation)
        renewInvitation(call, call.invitation)
        return call.invitation.id
      },
    },
    mailInvitation,
  ),

  route(
    'DELETE /api/workspaces/:workspaceId/invitations/:invitationId',
    administerInvitation,
    (call) => cancelInvitation(call, call.invitation),
  ),

  route('GET /api/workspaces/invitations', user, (call) =>
    listPendingInvitations(call.database, call.user.username),
  ),

  route('POST /api/workspaces/invitations/:invitationId/accept', user, (call) =>
    acceptInvitation(call, requireOwn(call, call.parameters.invitationId)),
  ),

  route('POST /api/workspaces/invitations/:invitationId/decline', user, (call) =>
    declineInvitation(call, requireOwn(call, call.parameters.invitationId)),
  ),

  route('GET /api/workspaces/invitations/by-token/:token', anyone, (call) =>
    readInvitationLink(call.database, requireByToken(call.database, call.parameters.token).id),
  ),

  route('POST /api/workspaces/invitations/by-token/:token/accept', user, (call) => {
    const invitation = requireByToken(call.database, call.parameters.token)
    if (!isSameMailbox(invitation.email, call.user.username)) {
      throw workspaceFailure('INVITATION_EMAIL_MISMATCH')
    }
    // requireByToken looks at the status alone, so a pending invitation past its expiry gets this
    // far and is refused here with INVITATION_EXPIRED.
    return acceptInvitation(call, invitation)
  }),
]

/** Somebody else's invitation does not exist for the caller. */
function requireOwn({ database, user }: { database: Reader } & SignedIn, id: Id) {
  const invitation = findInvitation(database, id)
  // Without an invitation the left side is undefined, which equals no username, so an unknown id
  // and somebody else's get the same answer.
  if (invitation?.email !== user.username) throw workspaceFailure('INVITATION_NOT_FOUND')
  return invitation
}

function requireByToken(database: Reader, token: string) {
  const invitation = findInvitationByToken(database, token)
  if (!invitation) throw workspaceFailure('INVITATION_NOT_FOUND')
  if (invitation.status !== 'PENDING') throw workspaceFailure('INVITATION_LINK_CLOSED')
  return invitation
}

async function mailInvitation(
  id: Id,
  call: Membership & {
    services: Services
    change: <Value>(work: (change: Change) => Value) => Promise<Value>
  },
): Promise<WorkspaceInvitation> {
  const { services, workspace, user, change } = call
  const read = (database: Reader) => {
    // Goes through the list of the workspace, so the answer has the shape of an entry of the GET
    // route.
    const found = listInvitations(database, workspace.id, services.url).find((one) => one.id === id)
    if (!found) throw workspaceFailure('INVITATION_NOT_FOUND')
    return found
  }
  const { invitedEmail, inviteUrl } = read(services.database.reader)
  const status = await sendWithStatus(
    call,
    {
      to: invitedEmail ?? '',
      subject: `Quorvane: ${workspace.name}`,
      paragraphs: [
        `${user.displayName}님이 "${workspace.name}" 워크스페이스에 초대했습니다.`,
        `${user.displayName} invited you to the workspace "${workspace.name}".`,
        inviteUrl ?? '',
      ],
    },
    '초대 메일을 보냈습니다.',
  )
  // The mail is sent before this change begins, so waiting for it holds no change open. Reading on
  // the database of the change returns the mail status just set, and throws if the invitation has
  // left the list meanwhile.
  return change(({ database }) => {
    database.run`
      UPDATE invitations SET mail_sent = ${status.mailSent}, mail_status = ${status.mailStatusMessage}
      WHERE id = ${id}`
    return read(database)
  })
}
