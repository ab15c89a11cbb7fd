import { parse, serialize } from 'hono/utils/cookie'
import type { Id, Time } from '../../contract/api/common.ts'
import type { Database, Reader, Writer } from '../database/database.ts'
import { rememberNetwork } from './knownNetworks.ts'
import { hashToken, newToken } from './secrets.ts'
import type { Log } from './services.ts'
import { DAY_MS, later } from './time.ts'

const COOKIE = 'quorvane_session'
const LIFE_MS = 30 * DAY_MS

export interface Account {
  readonly id: Id
  readonly username: string
  readonly displayName: string
}

export interface Session {
  /** The hash of the token, which only the browser knows. */
  readonly id: string
  readonly user: Account
  readonly renewedAt: Time
}

interface SessionRow {
  id: string
  renewed_at: Time
  user_id: Id
  username: string
  display_name: string
}

export function findSession(
  database: Reader,
  cookies: string | null,
  now: Time,
): Session | undefined {
  const token = readToken(cookies)
  if (!token) return undefined
  const row = database.one<SessionRow>`
    SELECT token_hash AS id, renewed_at, user_id, username, display_name
    FROM sessions JOIN accounts ON accounts.id = user_id
    WHERE token_hash = ${hashToken(token)} AND expires_at > ${now}`
  return (
    row && {
      id: row.id,
      renewedAt: row.renewed_at,
      user: { id: row.user_id, username: row.username, displayName: row.display_name },
    }
  )
}

/** Answers the cookie that carries the new session. */
export function createSession(database: Writer, userId: Id, now: Time, secure: boolean): string {
  const token = newToken(32)
  database.run`DELETE FROM sessions WHERE expires_at <= ${now}`
  database.run`
    INSERT INTO sessions (token_hash, user_id, renewed_at, expires_at)
    VALUES (${hashToken(token)}, ${userId}, ${now}, ${later(now, LIFE_MS)})`
  return sessionCookie(token, secure)
}

/** The desktop application rewrites its encrypted store with each new cookie: once a day is enough. */
export class Renewals {
  readonly #database: Database
  readonly #secure: boolean
  readonly #log: Log
  /** When each of those began that are not stored yet. */
  readonly #begun = new Map<string, Time>()

  constructor(database: Database, secure: boolean, log: Log) {
    this.#database = database
    this.#secure = secure
    this.#log = log
  }

  /** Answers the new cookie to the first of a window's calls. Nobody waits until it is stored. */
  renewWhenDue(
    { id, user, renewedAt }: Session,
    { headers, network }: { readonly headers: Headers; readonly network: string },
    now: Time,
  ): string | null {
    if (Date.parse(now) - Date.parse(this.#begun.get(id) ?? renewedAt) <= DAY_MS) return null
    this.#begun.set(id, now)
    this.#database
      .write((database) => {
        const renewed = database.run`
          UPDATE sessions SET renewed_at = ${now}, expires_at = ${later(now, LIFE_MS)}
          WHERE token_hash = ${id}`
        if (renewed) rememberNetwork(database, user.id, network, now)
      })
      .then(
        () => this.#begun.delete(id),
        // With a full disk people can still read.
        (error) => this.#log('Session not renewed', error),
      )
    return sessionCookie(readToken(headers.get('cookie')) ?? '', this.#secure)
  }
}

export function expiredSessionCookie(secure: boolean): string {
  return serialize(COOKIE, '', { ...cookieScope(secure), maxAge: 0 })
}

function sessionCookie(token: string, secure: boolean): string {
  return serialize(COOKIE, token, { ...cookieScope(secure), maxAge: LIFE_MS / 1000 })
}

/** No domain: the desktop application saves and restores only cookies of exactly this host. */
function cookieScope(secure: boolean) {
  return { path: '/', httpOnly: true, sameSite: 'Lax', secure } as const
}

function readToken(cookies: string | null): string | undefined {
  return cookies ? parse(cookies, COOKIE)[COOKIE] : undefined
}
