import { randomInt } from 'node:crypto'
import type { Change } from '../base/change.ts'
import { hashToken } from '../base/secrets.ts'
import type { Services } from '../base/services.ts'
import { DAY_MS, later, MINUTE_MS } from '../base/time.ts'
import { accountFailure } from './failures.ts'
import { countTry, type Trying } from './tries.ts'

type CodePurpose = 'SIGN_UP' | 'PASSWORD_RESET'

type Moment = Pick<Trying, 'database' | 'now'>

const LIFE_MS = 10 * MINUTE_MS
/** The form locks a verified code for good, so it has to outlive the choice of a password. */
const VERIFIED_LIFE_MS = 30 * MINUTE_MS

/** How many are sent. */
export const CODES = {
  byAccount: { name: 'codes by email', most: 5, seconds: 10 * 60 },
  byNetwork: { name: 'codes by address', most: 30, seconds: 60 * 60 },
}

/** They kill no code: whoever knows an address could kill its owner's. */
const WRONG_CODES = {
  byAccount: { name: 'wrong codes by email', most: 10, seconds: DAY_MS / 1000 },
  byNetwork: { name: 'wrong codes by address', most: 50, seconds: 60 * 60 },
}

/** Takes the place of an earlier code that the same network asked for. */
export function createCode(
  { database, now, request }: Change & Pick<Trying, 'request'>,
  purpose: CodePurpose,
  email: string,
): string {
  const code = String(randomInt(1_000_000)).padStart(6, '0')
  database.run`DELETE FROM email_codes WHERE expires_at <= ${now}`
  database.run`
    INSERT OR REPLACE INTO email_codes (email, purpose, network_hash, code_hash, expires_at)
    VALUES (${email}, ${purpose}, ${hashToken(`${email} ${request.network}`)},
      ${hashCode(email, code)}, ${later(now, LIFE_MS)})`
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

/** Counts the try unless the code is right, before the slow hashing of a password that could not be set. */
export async function tryCode(call: Trying, purpose: CodePurpose, email: string, code: string) {
  // Where there is none, nothing can be guessed.
  if (findLiveCodes(call, purpose, email).length === 0) throw accountFailure('EMAIL_CODE_EXPIRED')
  const takeBack = await countTry(call, email, WRONG_CODES)
  requireCode(call, purpose, email, code)
  await takeBack()
}

export function requireCode(at: Moment, purpose: CodePurpose, email: string, code: string) {
  const live = findLiveCodes(at, purpose, email)
  if (live.length === 0) throw accountFailure('EMAIL_CODE_EXPIRED')
  if (!live.includes(hashCode(email, code))) throw accountFailure('EMAIL_CODE_INVALID')
}

export function prolongCode(
  { database, now }: Change,
  purpose: CodePurpose,
  email: string,
  code: string,
) {
  database.run`
    UPDATE email_codes SET expires_at = ${later(now, VERIFIED_LIFE_MS)}
    WHERE email = ${email} AND purpose = ${purpose} AND code_hash = ${hashCode(email, code)}`
}

export function spendCode({ database }: Change, purpose: CodePurpose, email: string) {
  database.run`DELETE FROM email_codes WHERE email = ${email} AND purpose = ${purpose}`
}

/** One for each network that asked. */
function findLiveCodes(
  { database, now }: Moment,
  purpose: CodePurpose,
  email: string,
): readonly string[] {
  return database.all<{ hash: string }>`
    SELECT code_hash AS hash FROM email_codes
    WHERE email = ${email} AND purpose = ${purpose} AND expires_at > ${now}`.map(({ hash }) => hash)
}

function hashCode(email: string, code: string): string {
  return hashToken(`${email} ${code.trim()}`)
}
