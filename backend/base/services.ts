import type { Database } from './database.ts'
import type { EventHub } from './events.ts'
import type { Limits } from './limits.ts'
import type { KeepMail, Mailer } from './mail.ts'
import type { Renewals } from './sessions.ts'
import type { Turns } from './turns.ts'

/** What others see of a class, so that something else can stand in for it. */
type Public<Class> = Pick<Class, keyof Class>

/** What one running backend consists of; handlers reach it as `call.services`. */
export interface Services {
  readonly database: Database
  readonly clock: () => Date
  readonly hub: Public<EventHub>
  readonly limits: Public<Limits>
  readonly mailer: Mailer
  readonly keepMail: KeepMail
  readonly renewals: Public<Renewals>
  readonly turns: Turns
  /** Runs what was stored to be done after its call. */
  readonly jobs: { readonly wake: () => void }
  /** Where people reach this server, without a trailing slash. */
  readonly url: string
  /** Whether that is HTTPS, so that cookies travel nowhere else. */
  readonly secure: boolean
  readonly outside: OutsideServices
  readonly log: Log
}

/** A line for whoever runs the server. An error that comes along is a fault of the backend's own. */
export type Log = (line: string, error?: unknown) => void

export interface OutsideServices {
  /** The hosted sign-in that vouches for Google accounts. */
  readonly identify: Identify | null
  /** Who reads inquiries and requests for share domains. */
  readonly contactAddress: string | null
  /** Whether imports and API tests may reach addresses of the own network. */
  readonly privateAddresses: boolean
  /** The folder of the bare repositories that everybody may connect. */
  readonly gitRepositories: string | null
}

/** Who a token belongs to; null for one that is not vouched for. */
export type Identify = (token: string) => Promise<Identity | null>

/** An address that its owner has proved to the hosted sign-in. */
export interface Identity {
  readonly email: string
  readonly name: string
}
