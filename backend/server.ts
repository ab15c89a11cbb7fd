import { Hono } from 'hono'
import { createApi } from './base/api.ts'
import { Database } from './base/database.ts'
import { EventHub } from './base/events.ts'
import { Limits } from './base/limits.ts'
import type { Mailer } from './base/mail.ts'
import { allowedOrigins } from './base/origins.ts'
import type { Route } from './base/route.ts'
import type { OutsideServices, Services } from './base/services.ts'
import { createSite } from './base/site.ts'
import { readFeed } from './notifications/queries.ts'
import { migrate } from './schema/migrate.ts'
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
  readonly outside: OutsideServices
  readonly log: (line: string) => void
}

export interface Server {
  readonly fetch: Hono['fetch']
  /** Answers without a port, for tests. */
  readonly request: Hono['request']
  readonly services: Services
  readonly close: () => Promise<void>
}

export const routes: readonly Route[] = [...workspaceRoutes]

export function createServer(options: ServerOptions): Server {
  const database = new Database(options.database)
  migrate(database)
  const services: Services = {
    ...options,
    database,
    hub: new EventHub((userId) => readFeed(database.reader, userId)),
    limits: new Limits(options.limits, options.clock),
    secure: options.url.startsWith('https:'),
  }
  const app = new Hono()
  app.route('/', createApi(services, routes, allowedOrigins(options.url, options.listening)))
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
