import type { Id } from '../../contract/api/common.ts'
import { findAccount } from '../accounts/queries.ts'
import type { Reader } from '../database/database.ts'
import type { Membership } from '../http/access.ts'
import { shareFailure } from './failures.ts'

export type Target =
  | { readonly targetType: 'USER'; readonly targetEmail: string }
  | { readonly targetType: 'WORKSPACE'; readonly targetWorkspaceId: Id }

export interface Recipient {
  readonly label: string
  readonly email: string | null
  readonly workspaceId: Id | null
  /** Those who may answer: their accounts and their addresses. */
  readonly userIds: readonly Id[]
  readonly mailTo: readonly string[]
}

type Sender = { readonly database: Reader } & Pick<Membership, 'workspace' | 'user'>

/** An address needs no account yet: the offer waits for whoever signs up with it. */
export function requireRecipient(sender: Sender, target: Target): Recipient {
  const { database, workspace } = sender
  if (target.targetType === 'USER') {
    const email = target.targetEmail
    const account = findAccount(database, email)
    const userIds = account ? [account.id] : []
    return { label: email, email, workspaceId: null, userIds, mailTo: [email] }
  }
  const workspaceId = target.targetWorkspaceId
  if (workspaceId === workspace.id) throw shareFailure('OWN_WORKSPACE')
  const found = database.one<{ name: string }>`
    SELECT name FROM workspaces WHERE id = ${workspaceId} AND NOT sample`
  if (!found) throw shareFailure('TARGET_NOT_FOUND')
  const admins = database.all<{ id: Id; username: string }>`
    SELECT accounts.id, username FROM members JOIN accounts ON accounts.id = user_id
    WHERE workspace_id = ${workspaceId} AND role = 'ADMIN' ORDER BY members.id`
  return {
    label: knowsName(sender, workspaceId) ? found.name : `#${workspaceId}`,
    email: null,
    workspaceId,
    userIds: admins.map(({ id }) => id),
    mailTo: admins.map(({ username }) => username),
  }
}

/** A number may have been guessed: only an acceptance shows that the two know each other. */
function knowsName({ database, workspace, user }: Sender, workspaceId: Id): boolean {
  const memberships = database.count`
    SELECT count(*) FROM members WHERE workspace_id = ${workspaceId} AND user_id = ${user.id}`
  return memberships > 0 || hasAccepted(database, workspaceId, workspace.id)
}

/** Whether the workspace has accepted anything from the other one. */
export function hasAccepted(database: Reader, workspaceId: Id, from: Id): boolean {
  const accepted = database.one`
    SELECT 1 FROM direct_shares JOIN published_documents AS published
      ON published.id = published_document_id
    WHERE target_workspace_id = ${workspaceId} AND status = 'ACCEPTED' AND workspace_id = ${from}
    LIMIT 1`
  return accepted !== undefined
}
