import { Hono } from 'hono'
import { createFakeGoogle, identifyFake } from './accounts/fakeGoogle.ts'
import { identifyAt } from './accounts/google.ts'
import { EventHub } from './base/events.ts'
import { CountsInMemory } from './base/limits.ts'
import type { KeepMail, Mailer } from './base/mail.ts'
import { sendAll } from './base/sendings.ts'
import type { Identify, Log, MainServices, OutsideServices } from './base/services.ts'
import { Renewals } from './base/sessions.ts'
import { Turns } from './base/turns.ts'
import { Database } from './database/database.ts'
import { GitAutomation } from './git/automation.ts'
import { runJob } from './git/jobs.ts'
import { createApi } from './http/api.ts'
import { callerAddressBehind } from './http/callerAddress.ts'
import { allowedOrigins } from './http/origins.ts'
import { withPageRules } from './http/pageRules.ts'
import { createSite, type SiteFolders } from './http/site.ts'
import { createLinkPages } from './links/page.ts'
import { readFeed } from './notifications/queries.ts'
import { Processes } from './processes/processes.ts'
import { routes } from './routes.ts'
import { migrate } from './schema/migrate.ts'
import type { GoogleSignIn } from './settings.ts'

export interface ServerOptions {
  /** A file, or ":memory:". */
  readonly database: string
  /** The folders of the built interface and of what `/downloads/` offers; null for the REST interface alone. */
  readonly site: SiteFolders | null
  readonly listening: { readonly host: string; readonly port: number }
  /** Where people reach this server, without a trailing slash. */
  readonly url: string
  /** The address of the proxy that tells who is calling. */
  readonly trustedProxy: string | null
  readonly mailer: Mailer
  readonly keepMail: KeepMail
  readonly clock: () => Date
  /** Milliseconds that only go forward, whatever `clock` is set to. */
  readonly steadyClock: () => number
  readonly limits: boolean
  readonly googleSignIn: GoogleSignIn | null
  readonly outside: Omit<OutsideServices, 'identify'>
  /** The built `longCalls.ts`; null to answer long calls here, as a database in memory needs it. */
  readonly longCalls: URL | null
  readonly log: Log
}

export interface Server {
  readonly fetch: Hono['fetch']
  /** Answers without a port, for tests. */
  readonly request: Hono['request']
  readonly services: MainServices
  readonly git: GitAutomation
  readonly close: () => Promise<void>
}

export function createServer(options: ServerOptions): Server {
  const database = new Database(options.database)
  migrate(database)
  const secure = options.url.startsWith('https:')
  const services: MainServices = {
    ...options,
    database,
    outside: { ...options.outside, identify: identifierOf(options.googleSignIn) },
    hub: new EventHub((userId) => readFeed(database.reader, userId), options.log),
    limits: new CountsInMemory(options.limits, options.steadyClock),
    renewals: new Renewals(database, secure, options.log),
    turns: new Turns(),
    send: (sendings) => sendAll(services, sendings),
    jobs: { wake: () => void git.work() },
    secure,
  }
  const processes =
    options.longCalls && new Processes(options.longCalls, options.database, services)
  const git = new GitAutomation(services, (jobId) =>
    processes ? processes.runJob(jobId) : runJob(services, jobId),
  )
  const answering = processes ? routes.map((route) => processes.take(route)) : routes
  const origins = allowedOrigins(options.url, options.listening)
  const app = new Hono()
  app.use(withPageRules)
  app.route('/', createApi(services, answering, origins, callerAddressBehind(options.trustedProxy)))
  if (options.googleSignIn === 'IMITATED') app.route('/', createFakeGoogle(origins))
  if (options.site) {
    app.route('/', createLinkPages(services, options.site.pages))
    app.route('/', createSite(options.site))
  }
  return {
    fetch: app.fetch,
    request: app.request,
    services,
    git,
    close: async () => {
      services.hub.close()
      await Promise.all([git.end(), processes?.close()])
      await database.writeLogBack()
      await database.close()
    },
  }
}

function identifierOf(signIn: GoogleSignIn | null): Identify | null {
  if (signIn === null) return null
  return signIn === 'IMITATED' ? identifyFake : identifyAt(signIn.url, signIn.key)
}
