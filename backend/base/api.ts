import type { IncomingMessage, ServerResponse } from 'node:http'
import type { Socket } from 'node:net'
import { getConnInfo } from '@hono/node-server/conninfo'
import { type Context, Hono } from 'hono'
import { answerCall, refuse } from './answer.ts'
import { CallBody } from './body.ts'
import { type CallerAddress, networkOf } from './callerAddress.ts'
import { failure } from './errors.ts'
import { corsHeaders, PREFLIGHT_HEADERS } from './origins.ts'
import type { Incoming, Route } from './route.ts'
import type { MainServices } from './services.ts'

/** Node.js looks this often whether some of the answer was taken since it looked last. */
const LONGEST_STANDSTILL_MS = 60_000
/** The same once somebody waits for it. */
const WAITED_FOR_MS = 3000

/** Everything below `/api/`: the routes with what holds for all of them. */
export function createApi(
  services: MainServices,
  routes: readonly Route[],
  origins: ReadonlySet<string>,
  callerAddress: CallerAddress,
): Hono {
  const api = new Hono()
  api.use('/api/*', async (context, next) => {
    const origin = context.req.header('origin')
    const allowed = origin !== undefined && origins.has(origin)
    const { method } = context.req
    if (method === 'OPTIONS' && allowed) {
      context.res = new Response(null, { status: 204, headers: PREFLIGHT_HEADERS })
    } else if (origin && !allowed && method !== 'GET' && method !== 'HEAD') {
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
      const { address: connected = '', port } = otherEndOf(context)
      const address = callerAddress(connected, context.req.header('x-forwarded-for'))
      const connection = `${connected} ${port}`
      return answer(route, services, context, { address, network: networkOf(address), connection })
    })
  }
  api.all('/api/*', () => refuse(failure('NOT_FOUND')))
  return api
}

async function answer(
  route: Route,
  services: MainServices,
  context: Context,
  caller: Pick<Incoming, 'address' | 'network' | 'connection'>,
): Promise<Response> {
  const begin = performance.now()
  const usage = { queries: 0, milliseconds: 0 }
  const outgoing: ServerResponse | undefined = context.env?.outgoing
  let standstill = LONGEST_STANDSTILL_MS
  const hurry = () => {
    // To set it anew would begin it anew.
    if (standstill === WAITED_FOR_MS) return
    standstill = WAITED_FOR_MS
    outgoing?.setTimeout(standstill)
    // Whatever the other end sends meanwhile would count as well.
    const socket: Socket | undefined = context.env?.incoming?.socket
    socket?.pause()
    onceClosed(context, () => socket?.resume())
  }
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
    answered: () => ({ over: whenAnswered(context), hurry }),
  })
  // Hangs up on whoever has taken nothing of it for so long, however slowly others read.
  outgoing?.setTimeout(standstill)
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

function otherEndOf(context: Context): { readonly address?: string; readonly port?: number } {
  // Calls made without a connection, as tests do, have none.
  return context.env?.incoming ? getConnInfo(context).remote : {}
}

function bodyOf({ req, env }: Context): CallBody {
  // As a web stream, every piece of a connection would be copied once more.
  const incoming: IncomingMessage | undefined = env?.incoming
  return new CallBody(
    incoming?.iterator({ destroyOnReturn: false }) ?? req.raw.body ?? [],
    req.header('transfer-encoding') ? null : Number(req.header('content-length') ?? 0),
  )
}

function whenAnswered(context: Context): Promise<void> {
  return new Promise((resolve) => onceClosed(context, resolve))
}

function signalWhenGone(context: Context): AbortSignal {
  const gone = new AbortController()
  // Calls made without a connection, as tests do, are always waited for.
  if (context.env?.outgoing) onceClosed(context, () => gone.abort())
  return gone.signal
}

/** An answer that still waits behind another one of its connection is never closed itself when that ends. */
function onceClosed({ env }: Context, tell: () => void) {
  const outgoing: ServerResponse | undefined = env?.outgoing
  const socket: Socket | undefined = env?.incoming?.socket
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
