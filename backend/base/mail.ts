import { mkdir, rename, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { createTransport } from 'nodemailer'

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

export function createSmtpMailer(url: string, from: string): Mailer {
  const transport = createTransport(url)
  return {
    delivers: true,
    send: async (mail) => {
      await transport.sendMail({ from, ...mail })
    },
  }
}

/** Without a mail server each mail becomes a JSON file, whose names sort by time. */
export function createOutbox(folder: string, clock: () => Date): Mailer {
  let last = 0
  return {
    delivers: false,
    send: async (mail) => {
      const now = clock()
      last = Math.max(last + 1, now.getTime() * 1000)
      await mkdir(folder, { recursive: true, mode: 0o700 })
      const path = join(folder, `${last}.json`)
      const content = JSON.stringify({ ...mail, createdAt: now.toISOString() }, null, 2)
      // Renamed when complete, so that nobody reads half a mail.
      await writeFile(`${path}.part`, content, { mode: 0o600 })
      await rename(`${path}.part`, path)
    },
  }
}
