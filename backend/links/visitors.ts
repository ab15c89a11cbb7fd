import type { Id, Time } from '../../contract/api/common.ts'
import { LINK_PASSWORD_HEADER } from '../../contract/constants.ts'
import type { Change } from '../base/change.ts'
import type { Session } from '../base/sessions.ts'
import { DAY_MS, later, MINUTE_MS } from '../base/time.ts'
import type { Access, Entry } from '../http/access.ts'
import { customerOf } from '../http/callerAddress.ts'
import type { FinishingCall } from '../http/route.ts'
import { linkFailure } from './failures.ts'
import { isLinkPassword, plainPassword } from './passwords.ts'
import { findLink, KEPT_VISITS, type OpenedLink } from './queries.ts'

/** Whoever holds the token. A session only names the visitor in the log. */
export interface Visitor {
  readonly link: OpenedLink
  readonly session: Session | undefined
}

export const byToken: Access<{ readonly token: string }, Visitor, 'ANYONE'> = {
  least: 'ANYONE',
  admit: ({ database, session }, { token }) => {
    const link = findLink(database, token)
    if (!link) throw linkFailure('LINK_NOT_FOUND')
    return { link, session }
  },
}

type Visit = Visitor & Entry

export function isUsable(link: OpenedLink, now: Time): boolean {
  return link.revokedAt === null && !isExpired(link, now)
}

/** For the first call, which tells a visitor whether there is a password to ask for. */
export function requireUsable({ link, now }: Pick<Visit, 'link' | 'now'>) {
  if (link.revokedAt !== null) throw linkFailure('DELETED')
  if (isExpired(link, now)) throw linkFailure('EXPIRED')
}

const WRONG_PASSWORDS = { name: 'link passwords', most: 10, seconds: 5 * 60 }
/** Whoever keeps to the other limit would know four digits within days. */
const WRONG_PASSWORDS_A_DAY = {
  name: 'link passwords a day',
  most: 100,
  seconds: DAY_MS / 1000,
}

/** For every later call, which brings the password along. */
export const byPassword: Access<{ readonly token: string }, Visitor, 'ANYONE'> = {
  ...byToken,
  prove: requireEntry,
}

async function requireEntry(visit: Visit) {
  const { link, now, request } = visit
  if (link.passwordHash === null) return requireUsable(visit)
  if (link.revokedAt !== null) throw linkFailure('DELETED_AT_PASSWORD')
  if (isExpired(link, now)) throw linkFailure('EXPIRED_AT_PASSWORD')

  const passwords = readPasswords(request.headers)
  const key = `${link.id} ${request.network} ${link.passwordHash} ${passwords[0]}`
  const check =
    runningChecks.get(key) ??
    tryPassword(visit, passwords, link.passwordHash).finally(() => runningChecks.delete(key))
  runningChecks.set(key, check)
  await check
}

/** An office opens a link at once: who brings the same password shares one check and one try. */
const runningChecks = new Map<string, Promise<void>>()

async function tryPassword(
  { services: { limits }, link, request: { network } }: Visit,
  passwords: readonly string[],
  hash: string,
) {
  const tries = `${link.id} ${network}`
  const counts = [
    [WRONG_PASSWORDS, tries],
    [WRONG_PASSWORDS_A_DAY, `${link.id} ${customerOf(network)}`],
  ] as const
  for (const [limit, subject] of counts) {
    if ((await limits.count(limit, subject)) !== null) throw linkFailure('TOO_MANY_TRIES')
  }
  const isEmpty = passwords[0] === ''
  if (!isEmpty && !(await isAnyPassword(network, passwords, hash))) {
    await limits.prolong(WRONG_PASSWORDS, tries)
    throw linkFailure('PASSWORD_WRONG')
  }
  for (const [limit, subject] of counts) await limits.giveBack(limit, subject)
  if (isEmpty) throw linkFailure('PASSWORD_REQUIRED')
}

async function isAnyPassword(network: string, passwords: readonly string[], hash: string) {
  for (const password of passwords) if (await isLinkPassword(network, password, hash)) return true
  return false
}

function isExpired({ expiresAt }: OpenedLink, now: Time): boolean {
  return expiresAt !== null && expiresAt <= now
}

/**
 * What the visitor may have typed. A header carries bytes, one a character; here they are the UTF-8 text of the
 * password, which browsers built on WebKit encode once more.
 */
function readPasswords(headers: Headers): readonly string[] {
  const text = fromHeaderText(headers.get(LINK_PASSWORD_HEADER) ?? '')
  const inner = fromHeaderText(text)
  const isEncodedTwice = inner !== text && toHeaderText(inner) === text
  return (isEncodedTwice ? [text, inner] : [text]).map(plainPassword)
}

function fromHeaderText(text: string): string {
  return Buffer.from(text, 'latin1').toString('utf8')
}

function toHeaderText(text: string): string {
  return Buffer.from(text, 'utf8').toString('latin1')
}

const REPEATED_VISIT_MS = 10 * MINUTE_MS

/** Remembers who looked at what, on its own time: a visitor neither waits for the log nor fails with it. */
export function recordVisit(
  { link, session, request, services, change }: Visit & Pick<FinishingCall, 'change'>,
  visited: { readonly publishedDocumentId: Id | null; readonly label: string },
) {
  const userId = session?.user.id ?? null
  const address = request.address || null
  const browser = request.headers.get('user-agent')?.slice(0, 500) ?? null
  const store = ({ database, now }: Change) => {
    const isRepeated = database.count`
      SELECT count(*) FROM public_link_visits
      WHERE link_id = ${link.id} AND published_document_id IS ${visited.publishedDocumentId}
        AND user_id IS ${userId}
        AND (user_id IS NOT NULL OR (client_ip IS ${address} AND user_agent IS ${browser}))
        AND visited_at > ${later(now, -REPEATED_VISIT_MS)} AND visited_at <= ${now}`
    if (isRepeated) return
    database.run`
      INSERT INTO public_link_visits (link_id, published_document_id, target_label, user_id,
        client_ip, user_agent, visited_at)
      VALUES (${link.id}, ${visited.publishedDocumentId}, ${visited.label}, ${userId}, ${address},
        ${browser}, ${now})`
    database.run`
      DELETE FROM public_link_visits WHERE id IN (
        SELECT id FROM public_link_visits WHERE link_id = ${link.id}
        ORDER BY id DESC LIMIT -1 OFFSET ${KEPT_VISITS})`
  }
  // A write holds this process until the disk has it.
  request
    .answered()
    .over.then(() => change(store))
    .catch((error) => services.log('Visit not recorded', error))
}
