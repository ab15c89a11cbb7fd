import type { Id, Time } from '../../contract/api/common.ts'
import type { Change } from '../base/change.ts'
import { rememberNetwork } from '../base/knownNetworks.ts'
import type { Surroundings } from '../base/services.ts'
import { createSession, expiredSessionCookie, type Session } from '../base/sessions.ts'
import { LONGEST_NAME } from '../http/input.ts'
import type { Incoming } from '../http/route.ts'
import { tellTeam } from '../workspaces/events.ts'
import { createWorkspace } from '../workspaces/rules.ts'
import { createSampleWorkspace } from '../workspaces/sample.ts'
import { accountFailure } from './failures.ts'
import { findAccount } from './queries.ts'

interface NewAccount {
  readonly username: string
  readonly displayName: string
  readonly passwordHash: string | null
  /** False while they are still to be asked for. */
  readonly consentsGiven: boolean
  readonly workspaceName: string
}

/** An account with the two workspaces that everybody begins with. */
export function createAccount(change: Change, account: NewAccount): Id {
  const { database, now } = change
  const { username, passwordHash } = account
  if (findAccount(database, username)) throw accountFailure('EMAIL_TAKEN')
  const name = account.displayName.trim() || username.replace(/@.*/, '')
  // Google accounts may have names of any length.
  const displayName = name.slice(0, LONGEST_NAME)
  const agreedAt: Time | null = account.consentsGiven ? now : null
  const id = database.insert`
    INSERT INTO accounts (username, display_name, password_hash, terms_agreed_at, privacy_agreed_at,
      created_at)
    VALUES (${username}, ${displayName}, ${passwordHash}, ${agreedAt}, ${agreedAt}, ${now})`
  createWorkspace(change, id, { name: account.workspaceName, scope: 'PERSONAL' })
  createSampleWorkspace(change, { id, username, displayName })
  return id
}

/** What a call offers to change its caller's session. */
interface SessionCall extends Change {
  readonly session: Session | undefined
  readonly services: Surroundings
  readonly request: Incoming
  readonly reply: Headers
}

/** Every sign-in has a session of its own; the one the browser had before ends. */
export function signIn(call: SessionCall, userId: Id) {
  endSession(call)
  const { database, now, services, request, reply } = call
  rememberNetwork(database, userId, request.network, now)
  reply.append('Set-Cookie', createSession(database, userId, now, services.secure))
}

export function signOut(call: SessionCall) {
  endSession(call)
  call.reply.append('Set-Cookie', expiredSessionCookie(call.services.secure))
}

function endSession({ database, session, send }: SessionCall) {
  if (!session) return
  database.run`DELETE FROM sessions WHERE token_hash = ${session.id}`
  send.sessionEnded(session.id)
}

/** A new password ends every session: whoever knew the old one is out. */
export function setPassword({ database, send }: Change, userId: Id, passwordHash: string) {
  database.run`UPDATE accounts SET password_hash = ${passwordHash} WHERE id = ${userId}`
  database.run`DELETE FROM sessions WHERE user_id = ${userId}`
  send.userSignedOut(userId)
}

export function renameAccount(change: Change, userId: Id, displayName: string) {
  const { database } = change
  database.run`UPDATE accounts SET display_name = ${displayName} WHERE id = ${userId}`
  const teams = database.all<{ id: Id }>`
    SELECT workspaces.id FROM workspaces JOIN members ON workspace_id = workspaces.id
    WHERE user_id = ${userId} AND scope = 'TEAM'`
  for (const team of teams) tellTeam(change, team.id, 'collaboration')
}

export function recordConsents({ database, now }: Change, userId: Id) {
  database.run`
    UPDATE accounts SET terms_agreed_at = coalesce(terms_agreed_at, ${now}),
      privacy_agreed_at = coalesce(privacy_agreed_at, ${now})
    WHERE id = ${userId}`
}
