import type { Database } from '../database/database.ts'
import type { EventHub } from './events.ts'
import type { Limits } from './limits.ts'
import type { KeepMail, Mailer } from './mail.ts'
import type { Sending } from './sendings.ts'
import type { Renewals } from './sessions.ts'
import type { Turns } from './turns.ts'

/** What others see of a class, so that something else can stand in for it. */
type Public<Class> = Pick<Class, keyof Class>

/** What a step may ask that can't wait for anything. */
export interface Surroundings {
  /** Where people reach this server, without a trailing slash. */
  readonly url: string
  /** Whether that is HTTPS, so that cookies travel nowhere else. */
  readonly secure: boolean
  readonly outside: OutsideServices
}

/** What every process of a running backend has; handlers reach it as `call.services`. */
export interface Services extends Surroundings {
  readonly database: Database
  readonly clock: () => Date
  readonly limits: Limits
  readonly mailer: Mailer
  readonly turns: Turns
  /** Lets leave what a stored transaction wants to send. */
  readonly send: (sendings: readonly Sending[]) => void
  /**
   * In a process that may end at any moment: the main one gets what is to leave, and the caller's answer, before
   * that is stored.
   */
  readonly beforeStored?: (sendings: readonly Sending[], answer?: Response) => Promise<void>
  readonly log: Log
}

/** The main process alone holds the connections and what is kept in memory. */
export interface MainServices extends Services {
  readonly hub: Public<EventHub>
  readonly keepMail: KeepMail
  readonly renewals: Public<Renewals>
  /** Runs what was stored to be done after its call. */
  readonly jobs: { readonly wake: () => void }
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
