import type { IncomingMessage, ServerResponse } from 'node:http'
import type { Socket } from 'node:net'
import { getConnInfo } from '@hono/node-server/conninfo'
import { type Context, Hono } from 'hono'
import type { Departure } from '../base/departures.ts'
import { failure } from '../base/errors.ts'
import type { MainServices } from '../base/services.ts'
import { answerCall, refuse } from './answer.ts'
import { CallBody } from './body.ts'
import { type CallerAddress, networkOf } from './callerAddress.ts'
import { corsHeaders, PREFLIGHT_HEADERS } from './origins.ts'
import type { Incoming, Route } from './route.ts'

/** Node.js looks this often whether some of the answer was taken since it looked last. */
const LONGEST_STANDSTILL_MS = 60_000

const REFUSED_ORIGINS_TOLD = 10

/** Everything below `/api/`: the routes with what holds for all of them. */
export function createApi(
  services: MainServices,
  routes: readonly Route[],
  origins: ReadonlySet<string>,
  callerAddress: CallerAddress,
): Hono {
  const api = new Hono()
  const tellOfRefused = tellOnce((origin) =>
    services.log(`Refused a call from a page at ${origin}: QUORVANE_URL is ${services.url}`),
  )
  api.use('/api/*', async (context, next) => {
    const origin = context.req.header('origin')
    const allowed = origin !== undefined && origins.has(origin)
    const { method } = context.req
    if (method === 'OPTIONS' && allowed) {
      context.res = new Response(null, { status: 204, headers: PREFLIGHT_HEADERS })
    } else if (origin && !allowed && method !== 'GET' && method !== 'HEAD') {
      tellOfRefused(origin)
      context.res = refuse(failure('FORBIDDEN'))
    } else await next()
    for (const [name, value] of Object.entries(allowed ? corsHeaders(origin) : {})) {
      context.res.headers.set(name, value)
    }
    context.res.headers.append('Vary', 'Origin')
    if (!context.res.headers.has('Cache-Control')) {
      context.res.headers.set('Cache-Control', 'no-store')
    }
  })
  for (const route of routes) {
    api.on(route.method, withDigits(route.path), (context) => {
      const address = callerAddress(otherEndOf(context), context.req.header('x-forwarded-for'))
      return answer(route, services, context, { address, network: networkOf(address) })
    })
  }
  api.all('/api/*', () => refuse(failure('NOT_FOUND')))
  return api
}

/** Of the first few only: anybody can name any origin. */
function tellOnce(tell: (origin: string) => void): (origin: string) => void {
  const told = new Set<string>()
  return (origin) => {
    if (told.has(origin) || told.size === REFUSED_ORIGINS_TOLD) return
    told.add(origin)
    tell(origin)
  }
}

async function answer(
  route: Route,
  services: MainServices,
  context: Context,
  caller: Pick<Incoming, 'address' | 'network'>,
): Promise<Response> {
  await whenItsTurn(context)
  const begin = performance.now()
  const usage = { queries: 0, milliseconds: 0 }
  const response = await answerCall(route, {
    services,
    main: services,
    usage,
    headers: context.req.raw.headers,
    url: new URL(context.req.url),
    parameters: context.req.param(),
    ...caller,
    body: bodyOf(context),
    gone: () => signalWhenGone(context),
    answered: () => departureOf(context),
  })
  // Hangs up on whoever has taken nothing of it for so long, however slowly others read.
  outgoingOf(context)?.setTimeout(LONGEST_STANDSTILL_MS)
  const app = (performance.now() - begin).toFixed(1)
  const sql = usage.milliseconds.toFixed(1)
  response.headers.set(
    'Server-Timing',
    `app;dur=${app}, sql;dur=${sql};desc="queries=${usage.queries}"`,
  )
  return response
}

/** Ids are digits, so that `/workspaces/usage-summary` is never read as one. */
function withDigits(path: string): string {
  return path.replace(/:\w+Id\b/g, '$&{[0-9]+}')
}

function otherEndOf(context: Context): string {
  // Calls made without a connection, as tests do, have none.
  return (context.env?.incoming && getConnInfo(context).remote.address) ?? ''
}

function bodyOf({ req, env }: Context): CallBody {
  // As a web stream, every piece of a connection would be copied once more.
  const incoming: IncomingMessage | undefined = env?.incoming
  return new CallBody(
    incoming?.iterator({ destroyOnReturn: false }) ?? req.raw.body ?? [],
    req.header('transfer-encoding') ? null : Number(req.header('content-length') ?? 0),
  )
}

/** Answers leave a connection one after the other, and to make them all at once would only fill the memory. */
function whenItsTurn(context: Context): Promise<void> {
  return new Promise((resolve) => {
    const outgoing = outgoingOf(context)
    // Node.js gives it to an answer when the one before has left.
    if (!outgoing || outgoing.socket) return resolve()
    outgoing.once('socket', () => resolve())
    onceClosed(context, resolve)
  })
}

function departureOf(context: Context): Departure {
  const socket = socketOf(context)
  return {
    over: new Promise((resolve) => onceClosed(context, resolve)),
    taken: () => (socket ? socket.bytesWritten - socket.writableLength : 0),
    hangUp: () => socket?.destroy(),
  }
}

function signalWhenGone(context: Context): AbortSignal {
  const gone = new AbortController()
  // Calls made without a connection, as tests do, are always waited for.
  if (outgoingOf(context)) onceClosed(context, () => gone.abort())
  return gone.signal
}

/** An answer that still waits behind another one of its connection is never closed itself when that ends. */
function onceClosed(context: Context, tell: () => void) {
  const outgoing = outgoingOf(context)
  const socket = socketOf(context)
  if (!outgoing || outgoing.closed || socket?.destroyed) return tell()
  const close = () => {
    outgoing.off('close', close)
    socket?.off('close', close)
    tell()
  }
  outgoing.once('close', close)
  // Node.js would warn of each connection on which many calls wait.
  socket?.setMaxListeners(0).once('close', close)
}

function outgoingOf({ env }: Context): ServerResponse | undefined {
  return env?.outgoing
}

function socketOf({ env }: Context): Socket | undefined {
  return env?.incoming?.socket
}
