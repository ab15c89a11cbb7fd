import { getConnInfo } from '@hono/node-server/conninfo'
import { type Context, Hono } from 'hono'
import type { ErrorBody } from '../../contract/api/common.ts'
import { Failure, failure } from './errors.ts'
import { TooManyRequests } from './limits.ts'
import { corsHeaders, PREFLIGHT_HEADERS } from './origins.ts'
import type { Incoming, Route } from './route.ts'
import type { Services } from './services.ts'

const LARGEST_BODY = 20 * 1024 * 1024

/** Everything below `/api/`: the routes with what holds for all of them. */
export function createApi(
  services: Services,
  routes: readonly Route[],
  origins: ReadonlySet<string>,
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
    api.on(route.method, withDigits(route.path), (context) => answer(route, services, context))
  }
  api.all('/api/*', () => refuse(failure('NOT_FOUND')))
  return api
}

async function answer(route: Route, services: Services, context: Context): Promise<Response> {
  const begin = performance.now()
  const usage = { queries: 0, milliseconds: 0 }
  const incoming: Incoming = {
    services,
    usage,
    headers: context.req.raw.headers,
    url: new URL(context.req.url),
    parameters: context.req.param(),
    address: addressOf(context),
    readBytes: () => readBytes(context.req.raw),
  }
  const response = await route.answer(incoming).catch((error) => {
    if (error instanceof Failure) return refuse(error)
    services.log(`${route.method} ${route.path}: ${error instanceof Error ? error.stack : error}`)
    return refuse(failure('SERVER_ERROR'))
  })
  const app = (performance.now() - begin).toFixed(1)
  const sql = usage.milliseconds.toFixed(1)
  response.headers.set(
    'Server-Timing',
    `app;dur=${app}, sql;dur=${sql};desc="queries=${usage.queries}"`,
  )
  return response
}

function refuse(error: Failure): Response {
  const headers: Record<string, string> =
    error instanceof TooManyRequests ? { 'Retry-After': String(error.retryAfterSeconds) } : {}
  const body: ErrorBody = { message: error.message, code: error.code }
  return Response.json(body, { status: error.status, headers })
}

/** Ids are digits, so that `/workspaces/usage-summary` is never read as one. */
function withDigits(path: string): string {
  return path.replace(/:\w+Id\b/g, '$&{[0-9]+}')
}

function addressOf(context: Context): string {
  // Calls made without a connection, as tests do, have no address.
  return context.env?.incoming ? (getConnInfo(context).remote.address ?? '') : ''
}

async function readBytes(request: Request): Promise<readonly Uint8Array[]> {
  if (Number(request.headers.get('content-length') ?? 0) > LARGEST_BODY) throw failure('TOO_LARGE')
  const pieces: Uint8Array[] = []
  let size = 0
  for await (const piece of request.body ?? []) {
    size += piece.byteLength
    if (size > LARGEST_BODY) throw failure('TOO_LARGE')
    pieces.push(piece)
  }
  return pieces
}
