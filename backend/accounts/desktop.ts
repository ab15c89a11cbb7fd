import type { Id } from '../../contract/api/common.ts'
import type { Change } from '../base/change.ts'
import { hashToken, newToken } from '../base/secrets.ts'
import { later, MINUTE_MS } from '../base/time.ts'
import { accountFailure } from './failures.ts'

const LIFE_MS = 10 * MINUTE_MS

/** With this token the desktop application gets a session for a sign-in that ended in the browser. */
export function createDesktopToken({ database, now }: Change, userId: Id): string {
  const token = newToken()
  database.run`DELETE FROM desktop_tokens WHERE expires_at <= ${now}`
  database.run`
    INSERT INTO desktop_tokens (token_hash, user_id, expires_at)
    VALUES (${hashToken(token)}, ${userId}, ${later(now, LIFE_MS)})`
  return token
}

/** Keeps the sign-in ready for the window that asks with the request id. */
export function publishHandoff({ database, now }: Change, requestId: string, token: string) {
  const request = hashToken(requestId.toLowerCase())
  const taken = database.count`
    SELECT count(*) FROM desktop_tokens
    WHERE request_hash = ${request} AND token_hash <> ${hashToken(token)}`
  const published = database.run`
    UPDATE desktop_tokens SET request_hash = ${request}, expires_at = ${later(now, LIFE_MS)}
    WHERE token_hash = ${hashToken(token)} AND expires_at > ${now} AND ${taken} = 0`
  if (published === 0) throw accountFailure('DESKTOP_TOKEN_INVALID')
}

/**
 * Gives a token once. Tokens are stored only as hashes, so it is a second one for the same sign-in: the
 * published one may reach the application on another road at the same time, and whichever is used first counts.
 */
export function consumeHandoff({ database, now }: Change, requestId: string): string | null {
  const token = newToken()
  const given = database.run`
    UPDATE desktop_tokens SET request_hash = NULL, second_token_hash = ${hashToken(token)}
    WHERE request_hash = ${hashToken(requestId.toLowerCase())} AND expires_at > ${now}`
  return given > 0 ? token : null
}

export function redeemDesktopToken({ database, now }: Change, token: string): Id {
  const row = database.one<{ user_id: Id }>`
    DELETE FROM desktop_tokens
    WHERE (token_hash = ${hashToken(token)} OR second_token_hash = ${hashToken(token)})
      AND expires_at > ${now}
    RETURNING user_id`
  if (!row) throw accountFailure('DESKTOP_TOKEN_INVALID')
  return row.user_id
}
