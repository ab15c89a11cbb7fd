import { existsSync, statSync } from 'node:fs'
import { isIP } from 'node:net'
import { homedir } from 'node:os'
import { join, resolve } from 'node:path'
import { isLoopback } from './http/origins.ts'

export interface Settings {
  readonly host: string
  /** 0 takes any free one. */
  readonly port: number
  readonly dataFolder: string
  /** Null: the address that the server listens on. */
  readonly url: string | null
  readonly trustedProxy: string | null
  readonly smtp: { readonly url: string; readonly from: string } | null
  readonly googleSignIn: GoogleSignIn | null
  readonly contactAddress: string | null
  readonly privateAddresses: boolean
  readonly gitRepositories: string | null
}

/** The hosted service, or one of our own that lets anybody in under any address, for tests and development. */
export type GoogleSignIn = 'IMITATED' | { readonly url: string; readonly key: string }

/** A setting that ends the start; its message is one sentence for whoever started it. */
export class WrongSetting extends Error {}

type Environment = Readonly<Record<string, string | undefined>>

export function readSettings(environment: Environment): Settings {
  const text = (name: string) => environment[name]?.trim() || null
  const host = text('QUORVANE_HOST') ?? '127.0.0.1'
  const url = readAddress('QUORVANE_URL', text('QUORVANE_URL'))
  const fakeGoogle = text('QUORVANE_FAKE_GOOGLE') === '1'
  if (fakeGoogle && !(isLoopback(host) && (url === null || isLoopback(new URL(url).hostname)))) {
    throw new WrongSetting(
      'QUORVANE_FAKE_GOOGLE lets anybody sign in as anyone, so it works only on a loopback address.',
    )
  }
  if (url === null && !isLoopback(host)) {
    throw new WrongSetting(
      `QUORVANE_URL must say under which address others reach this server, since it listens on ${host}.`,
    )
  }
  const trustedProxy = text('QUORVANE_TRUSTED_PROXY')
  if (trustedProxy !== null && !isIP(trustedProxy)) {
    throw new WrongSetting(`QUORVANE_TRUSTED_PROXY must be an IP address, not "${trustedProxy}".`)
  }
  const smtpUrl = text('QUORVANE_SMTP_URL')
  if (smtpUrl !== null && !isMailServer(smtpUrl)) {
    throw new WrongSetting(
      'QUORVANE_SMTP_URL must look like smtp://user:password@host:587, with %2F for "/", %3F for "?" and %23 for "#" in the password.',
    )
  }
  const googleUrl = readAddress('QUORVANE_SIGN_IN_URL', text('QUORVANE_SIGN_IN_URL'))
  const googleKey = text('QUORVANE_SIGN_IN_KEY')
  if ((googleUrl === null) !== (googleKey === null)) {
    throw new WrongSetting('QUORVANE_SIGN_IN_URL and QUORVANE_SIGN_IN_KEY belong together.')
  }
  const hosted = googleUrl && googleKey ? { url: googleUrl, key: googleKey } : null
  return {
    host,
    port: readPort(text('QUORVANE_PORT') ?? '8080'),
    dataFolder: resolve(text('QUORVANE_DATA') ?? join(homedir(), '.quorvane')),
    url,
    trustedProxy,
    smtp:
      smtpUrl === null
        ? null
        : {
            url: smtpUrl,
            from: text('QUORVANE_MAIL_FROM') ?? 'Quorvane <noreply@quorvane.example>',
          },
    googleSignIn: fakeGoogle ? 'IMITATED' : hosted,
    contactAddress: text('QUORVANE_CONTACT_EMAIL'),
    privateAddresses: text('QUORVANE_PRIVATE_ADDRESSES') === '1',
    gitRepositories: readFolder('QUORVANE_GIT_REPOSITORIES', text('QUORVANE_GIT_REPOSITORIES')),
  }
}

/** A "/" in the password would end the host's name, and mails would go to a server that is called like the user. */
function isMailServer(text: string): boolean {
  return /^smtps?:\/\/[^/?#]+([/?#][^@]*)?$/.test(text) && URL.canParse(text)
}

function readFolder(name: string, text: string | null): string | null {
  if (text === null) return null
  if (!existsSync(text) || !statSync(text).isDirectory()) {
    throw new WrongSetting(`${name} must be a folder, not "${text}".`)
  }
  return resolve(text)
}

function readPort(text: string): number {
  const port = Number(text)
  if (!/^\d+$/.test(text) || port > 65_535) {
    throw new WrongSetting(`QUORVANE_PORT must be a number from 0 to 65535, not "${text}".`)
  }
  return port
}

function readAddress(name: string, text: string | null): string | null {
  if (text === null) return null
  if (!URL.canParse(text) || !/^https?:\/\//.test(text)) {
    throw new WrongSetting(`${name} must be an http or https address, not "${text}".`)
  }
  return text.replace(/\/+$/, '')
}
