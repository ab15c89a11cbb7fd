import { parse, serialize } from 'hono/utils/cookie'
import type { Change } from '../base/change.ts'
import { hashToken, newToken } from '../base/secrets.ts'
import type { Identity } from '../base/services.ts'
import { later, MINUTE_MS } from '../base/time.ts'

const COOKIE = 'quorvane_signup'
const LIFE_MS = 15 * MINUTE_MS

/** Remembers a proved address until its owner has agreed to the terms. Answers the cookie. */
export function keepPendingSignup(
  { database, now }: Change,
  { email, name }: Identity,
  secure: boolean,
): string {
  const token = newToken()
  database.run`DELETE FROM pending_signups WHERE expires_at <= ${now}`
  database.run`
    INSERT INTO pending_signups (token_hash, email, display_name, expires_at)
    VALUES (${hashToken(token)}, ${email}, ${name}, ${later(now, LIFE_MS)})`
  return signupCookie(token, LIFE_MS / 1000, secure)
}

export function takePendingSignup(
  { database, now }: Change,
  cookies: string | null,
): Identity | undefined {
  const token = cookies ? parse(cookies, COOKIE)[COOKIE] : undefined
  if (!token) return undefined
  return database.one<Identity>`
    DELETE FROM pending_signups WHERE token_hash = ${hashToken(token)} AND expires_at > ${now}
    RETURNING email, display_name AS name`
}

export function expiredSignupCookie(secure: boolean): string {
  return signupCookie('', 0, secure)
}

function signupCookie(token: string, maxAge: number, secure: boolean): string {
  return serialize(COOKIE, token, {
    path: '/api/auth',
    httpOnly: true,
    sameSite: 'Lax',
    secure,
    maxAge,
  })
}
