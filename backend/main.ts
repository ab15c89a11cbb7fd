import { mkdirSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { serve } from '@hono/node-server'
import { createOutbox, createSmtpMailer } from './base/mail.ts'
import { MINUTE_MS } from './base/time.ts'
import { holdLock } from './database/database.ts'
import { createServer, type Server } from './server.ts'
import { readSettings, type Settings, WrongSetting } from './settings.ts'

const bundle = fileURLToPath(new URL('../desktop-web-dist/', import.meta.url))
const pages = fileURLToPath(new URL('../site/', import.meta.url))

/** A large body is read only when its turn has come, which may be after several imports. */
const serverOptions = { requestTimeout: 30 * MINUTE_MS }

function start(settings: Settings) {
  let server: Server
  const http = serve(
    {
      fetch: (...call) => server.fetch(...call),
      hostname: settings.host,
      port: settings.port,
      serverOptions,
    },
    ({ port }) => {
      const address = `http://${settings.host.includes(':') ? `[${settings.host}]` : settings.host}:${port}`
      try {
        server = openServer(settings, port, address)
      } catch (error) {
        return fail(`The data folder ${settings.dataFolder} can't be used: ${reason(error)}`)
      }
      // All that counts lies in the database, whose transactions are whole or undone: going on is safe.
      process.on('uncaughtException', (error) => log('Not caught', error))
      process.once('SIGTERM', stop)
      process.once('SIGINT', stop)
      void server.git.watch()
      if (settings.url && new URL(settings.url).pathname !== '/') {
        console.log('QUORVANE_URL has a path, but the pages work only at the top of a site.')
      }
      console.log(`Quorvane backend: ${address}`)
    },
  )
  http.on('error', (error: NodeJS.ErrnoException) =>
    fail(
      error.code === 'EADDRINUSE'
        ? `Port ${settings.port} is in use: end the other program or set QUORVANE_PORT.`
        : `The backend can't listen on ${settings.host}:${settings.port}: ${reason(error)}`,
    ),
  )
  const stop = () => {
    http.close()
    // Event streams would stay open for hours.
    if ('closeAllConnections' in http) http.closeAllConnections()
    server.close().then(() => process.exit(0), fail)
  }
}

function openServer(settings: Settings, port: number, address: string): Server {
  const clock = () => new Date()
  const downloads = join(settings.dataFolder, 'downloads')
  mkdirSync(downloads, { recursive: true, mode: 0o700 })
  // The windows on one backend would never hear of what is written through the other.
  if (!holdLock(join(settings.dataFolder, 'backend.lock'))) {
    throw new Error('Another backend is running on it.')
  }
  const outbox = createOutbox(join(settings.dataFolder, 'outbox'), clock)
  return createServer({
    database: join(settings.dataFolder, 'quorvane.db'),
    site: { pages, bundle, downloads },
    listening: { host: settings.host, port },
    url: settings.url ?? address,
    trustedProxy: settings.trustedProxy,
    mailer: settings.smtp ? createSmtpMailer(settings.smtp.url, settings.smtp.from) : outbox,
    keepMail: outbox.keep,
    clock,
    steadyClock: () => performance.now(),
    limits: true,
    googleSignIn: settings.googleSignIn,
    outside: settings,
    longCalls: new URL('./longCalls.js', import.meta.url),
    log,
  })
}

/** Strangers write some of it, and a terminal obeys control characters. */
function log(line: string, error?: unknown) {
  const trace = error instanceof Error ? error.stack : error
  const text = error === undefined ? line : `${line}: ${trace}`
  console.log(text.replace(/[^\P{Cc}\t\n]/gu, ''))
}

function reason(error: unknown): string {
  return error instanceof Error ? error.message : String(error)
}

function fail(sentence: string): never {
  console.error(sentence)
  process.exit(1)
}

try {
  start(readSettings(process.env))
} catch (error) {
  if (!(error instanceof WrongSetting)) throw error
  fail(error.message)
}
