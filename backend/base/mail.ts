import { mkdir, rename, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { domainToASCII } from 'node:url'
import { createTransport } from 'nodemailer'
import type { Services } from './services.ts'
import type { Account } from './sessions.ts'
import { DAY_MS } from './time.ts'

export interface Mail {
  readonly to: string
  readonly subject: string
  readonly text: string
}

export interface Mailer {
  /** Whether mails leave this computer. */
  readonly delivers: boolean
  /** Fails when the mail could not be handed over. */
  readonly send: (mail: Mail) => Promise<void>
}

/** Writes a mail into the outbox and names its file. */
export type KeepMail = (mail: Mail) => Promise<string>

export function createSmtpMailer(url: string, from: string): Mailer {
  const transport = createTransport({
    url,
    connectionTimeout: 10_000,
    greetingTimeout: 10_000,
    socketTimeout: 20_000,
  })
  return {
    delivers: true,
    send: async ({ to, ...mail }) => {
      // One mailbox must not have many spellings. A text would be taken apart, and even from an
      // object comments, brackets and quotes are dropped.
      if (/[()<>"\\]/.test(to)) throw new Error('The address is not a plain one.')
      await transport.sendMail({ from, to: { name: '', address: to }, ...mail })
    },
  }
}

/** Counted for each account and address that it writes to. */
export const MAILS = { name: 'mails', most: 20, seconds: 10 * 60 }
/** For each account, whoever it writes to: their subjects hold what it likes. */
const MAILS_A_DAY = { name: 'mails a day', most: 500, seconds: DAY_MS / 1000 }

/** Hands a user's mail over and says how that went, in a sentence for them. */
export async function sendWithStatus<Sentence extends string | null>(
  {
    services: { mailer, limits, log },
    user,
  }: { readonly services: Services; readonly user: Account },
  { paragraphs, ...mail }: Omit<Mail, 'text'> & { readonly paragraphs: readonly string[] },
  whenSent: Sentence,
) {
  if ((await limits.count(MAILS, `${user.id} ${mailboxOf(mail.to)}`)) !== null) {
    return {
      mailSent: false,
      mailStatusMessage: '같은 주소로 보낸 메일이 너무 많아 메일을 보내지 않았습니다.',
    }
  }
  if ((await limits.count(MAILS_A_DAY, String(user.id))) !== null) {
    return {
      mailSent: false,
      mailStatusMessage: '하루에 보낼 수 있는 메일 수를 넘어 메일을 보내지 않았습니다.',
    }
  }
  // With line breaks, a name could fill the first page.
  const text = paragraphs.map((one) => one.replace(/[\s\p{Cc}]+/gu, ' ')).join('\n\n')
  try {
    await mailer.send({ ...mail, text })
  } catch (error) {
    log(`Mail not sent: ${error}`)
    return { mailSent: false, mailStatusMessage: '메일을 보내지 못했습니다.' }
  }
  return mailer.delivers
    ? { mailSent: true, mailStatusMessage: whenSent }
    : { mailSent: false, mailStatusMessage: '메일 발송이 설정되지 않았습니다.' }
}

/** A domain can be written in many ways, with wide letters or invisible ones. */
function mailboxOf(address: string): string {
  const [name, domain = ''] = address.split('@')
  return `${name}@${domainToASCII(domain).replace(/\.$/, '')}`
}

/** Without a mail server each mail becomes a JSON file, whose names sort by time. */
export function createOutbox(folder: string, clock: () => Date): Mailer & { keep: KeepMail } {
  let last = 0
  const keep: KeepMail = async (mail) => {
    const now = clock()
    last = Math.max(last + 1, now.getTime() * 1000)
    // Before the first wait, in which another mail may take the next number.
    const path = join(folder, `${last}.json`)
    await mkdir(folder, { recursive: true, mode: 0o700 })
    const content = JSON.stringify({ ...mail, createdAt: now.toISOString() }, null, 2)
    // Renamed when complete, so that nobody reads half a mail.
    await writeFile(`${path}.part`, content, { mode: 0o600 })
    await rename(`${path}.part`, path)
    return path
  }
  return { delivers: false, keep, send: async (mail) => void (await keep(mail)) }
}
