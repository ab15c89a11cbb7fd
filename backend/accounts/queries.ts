import type { CurrentUser } from '../../contract/api/account.ts'
import type { Id } from '../../contract/api/common.ts'
import type { Account } from '../base/sessions.ts'
import type { Reader } from '../database/database.ts'

interface StoredAccount extends Account {
  readonly passwordHash: string | null
}

export function findAccount(database: Reader, username: string): StoredAccount | undefined {
  return database.one<StoredAccount>`
    SELECT id, username, display_name AS displayName, password_hash AS passwordHash
    FROM accounts WHERE username = ${username}`
}

export function readCurrentUser(database: Reader, id: Id): CurrentUser {
  return toCurrentUser(database.only<Account>`
    SELECT id, username, display_name AS displayName FROM accounts WHERE id = ${id}`)
}

/** Exactly these fields: the client compares them at every focus and reloads when one differs. */
export function toCurrentUser({ id, username, displayName }: Account): CurrentUser {
  return { id, username, displayName, demoMode: false }
}
