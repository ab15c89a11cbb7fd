import { Hono } from 'hono'
import { createFakeGoogle, identifyFake } from './accounts/fakeGoogle.ts'
import { identifyAt } from './accounts/google.ts'
import { googleRoutes } from './accounts/googleRoutes.ts'
import { accountRoutes } from './accounts/routes.ts'
import { activityRoutes } from './activities/routes.ts'
import { createApi } from './base/api.ts'
import { Database } from './base/database.ts'
import { EventHub } from './base/events.ts'
import { Limits } from './base/limits.ts'
import type { Mailer } from './base/mail.ts'
import { allowedOrigins } from './base/origins.ts'
import type { Route } from './base/route.ts'
import type { Identify, OutsideServices, Services } from './base/services.ts'
import { createSite } from './base/site.ts'
import { categoryRoutes } from './categories/routes.ts'
import { contactRoutes } from './contact/routes.ts'
import { documentRoutes } from './documents/routes.ts'
import { draftRoutes } from './drafts/routes.ts'
import { endpointTestRoutes } from './endpointTests/routes.ts'
import { gitRoutes } from './git/routes.ts'
import { importRoutes } from './imports/routes.ts'
import { invitationRoutes } from './invitations/routes.ts'
import { linkRoutes } from './links/routes.ts'
import { readFeed } from './notifications/queries.ts'
import { notificationRoutes } from './notifications/routes.ts'
import { permissionRoutes } from './permissions/routes.ts'
import { publishedRoutes } from './published/routes.ts'
import { receivedRoutes } from './received/routes.ts'
import { migrate } from './schema/migrate.ts'
import type { GoogleSignIn } from './settings.ts'
import { shareRoutes } from './shares/routes.ts'
import { workspaceRoutes } from './workspaces/routes.ts'

export interface ServerOptions {
  /** A file, or ":memory:". */
  readonly database: string
  /** The folders of the built interface and of what `/downloads/` offers; null for the REST interface alone. */
  readonly site: { readonly bundle: string; readonly downloads: string } | null
  readonly listening: { readonly host: string; readonly port: number }
  /** Where people reach this server, without a trailing slash. */
  readonly url: string
  readonly mailer: Mailer
  readonly clock: () => Date
  readonly limits: boolean
  readonly googleSignIn: GoogleSignIn | null
  readonly outside: Omit<OutsideServices, 'identify'>
  readonly prepareImport: Services['prepareImport']
  readonly log: (line: string) => void
}

export interface Server {
  readonly fetch: Hono['fetch']
  /** Answers without a port, for tests. */
  readonly request: Hono['request']
  readonly services: Services
  readonly close: () => Promise<void>
}

export const routes: readonly Route[] = [
  ...accountRoutes,
  ...googleRoutes,
  ...workspaceRoutes,
  ...invitationRoutes,
  ...permissionRoutes,
  ...notificationRoutes,
  ...activityRoutes,
  ...contactRoutes,
  ...categoryRoutes,
  ...documentRoutes,
  ...draftRoutes,
  ...importRoutes,
  ...publishedRoutes,
  ...shareRoutes,
  ...receivedRoutes,
  ...linkRoutes,
  ...endpointTestRoutes,
  ...gitRoutes,
]

export function createServer(options: ServerOptions): Server {
  const database = new Database(options.database)
  migrate(database)
  const services: Services = {
    ...options,
    database,
    outside: { ...options.outside, identify: identifierOf(options.googleSignIn) },
    hub: new EventHub((userId) => readFeed(database.reader, userId)),
    limits: new Limits(options.limits, options.clock),
    secure: options.url.startsWith('https:'),
  }
  const origins = allowedOrigins(options.url, options.listening)
  const app = new Hono()
  app.route('/', createApi(services, routes, origins))
  if (options.googleSignIn === 'IMITATED') app.route('/', createFakeGoogle(origins))
  if (options.site) app.route('/', createSite(options.site.bundle, options.site.downloads))
  return {
    fetch: app.fetch,
    request: app.request,
    services,
    close: () => {
      services.hub.close()
      return database.close()
    },
  }
}

function identifierOf(signIn: GoogleSignIn | null): Identify | null {
  if (signIn === null) return null
  return signIn === 'IMITATED' ? identifyFake : identifyAt(signIn.url, signIn.key)
}
