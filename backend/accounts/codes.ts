import { randomInt } from 'node:crypto'
import type { Id, Time } from '../../contract/api/common.ts'
import { type Change, changeData } from '../base/change.ts'
import type { Failure } from '../base/errors.ts'
import { hashToken } from '../base/secrets.ts'
import type { Services } from '../base/services.ts'
import { later, MINUTE_MS } from '../base/time.ts'
import type { Reader } from '../database/database.ts'
import { accountFailure } from './failures.ts'

type CodePurpose = 'SIGN_UP' | 'PASSWORD_RESET'

const LIFE_MS = 10 * MINUTE_MS
/** The form locks a verified code for good, so it has to outlive the choice of a password. */
const VERIFIED_LIFE_MS = 30 * MINUTE_MS
const MOST_WRONG_TRIES = 5

/** How many are sent. */
export const CODES = {
  byAccount: { name: 'codes by email', most: 5, seconds: 10 * 60 },
  byNetwork: { name: 'codes by address', most: 30, seconds: 60 * 60 },
}

/** Takes the place of an earlier code. */
export function createCode({ database, now }: Change, purpose: CodePurpose, email: string): string {
  const code = String(randomInt(1_000_000)).padStart(6, '0')
  database.run`DELETE FROM email_codes WHERE expires_at <= ${now}`
  database.run`
    INSERT OR REPLACE INTO email_codes (email, purpose, code_hash, expires_at)
    VALUES (${email}, ${purpose}, ${hashCode(email, code)}, ${later(now, LIFE_MS)})`
  return code
}

export async function mailCode(services: Services, email: string, code: string) {
  const { mailer, log } = services
  try {
    await mailer.send({
      to: email,
      subject: `Quorvane 인증 코드 ${code}`,
      text: `Quorvane 인증 코드는 ${code}입니다. 10분 안에 입력해 주세요.\n\nYour Quorvane verification code is ${code}. Enter it within 10 minutes.`,
    })
  } catch (error) {
    log(`Mail not sent: ${error}`)
    throw accountFailure('MAIL_NOT_SENT')
  }
  if (!mailer.delivers) log(`Verification code for ${email}: ${code}`)
}

/** Counts a wrong try at once, which spares the slow hashing of a password that can't be set. */
export async function requireCode(
  { services, database }: { readonly services: Services; readonly database: Reader },
  purpose: CodePurpose,
  email: string,
  code: string,
) {
  // Without a write, however often somebody goes on trying.
  const now = services.clock().toISOString()
  if (!findLiveCode(database, purpose, email, now)) throw accountFailure('EMAIL_CODE_EXPIRED')
  const refusal = await changeData(services, (change) => refuseCode(change, purpose, email, code))
  if (refusal) throw refusal
}

/** Answers what is wrong with the code; return it rather than throw, so that the try is counted. */
export function refuseCode(
  { database, now }: Change,
  purpose: CodePurpose,
  email: string,
  code: string,
): Failure | null {
  const live = findLiveCode(database, purpose, email, now)
  if (!live) return accountFailure('EMAIL_CODE_EXPIRED')
  if (live.hash === hashCode(email, code.trim())) return null
  database.run`UPDATE email_codes SET wrong_tries = wrong_tries + 1 WHERE id = ${live.id}`
  return accountFailure('EMAIL_CODE_INVALID')
}

export function prolongCode({ database, now }: Change, purpose: CodePurpose, email: string) {
  database.run`
    UPDATE email_codes SET expires_at = ${later(now, VERIFIED_LIFE_MS)}
    WHERE email = ${email} AND purpose = ${purpose}`
}

export function spendCode({ database }: Change, purpose: CodePurpose, email: string) {
  database.run`DELETE FROM email_codes WHERE email = ${email} AND purpose = ${purpose}`
}

function findLiveCode(database: Reader, purpose: CodePurpose, email: string, now: Time) {
  return database.one<{ id: Id; hash: string }>`
    SELECT id, code_hash AS hash FROM email_codes
    WHERE email = ${email} AND purpose = ${purpose} AND expires_at > ${now}
      AND wrong_tries < ${MOST_WRONG_TRIES}`
}

function hashCode(email: string, code: string): string {
  return hashToken(`${email} ${code}`)
}
