import { promisify } from 'node:util'
import { constants, gzip } from 'node:zlib'
import type { MiddlewareHandler } from 'hono'
import { accepts } from 'hono/accepts'

/** Below this, packing takes longer than sending. */
const FEWEST_BYTES = 4096

const pack = promisify(gzip)

/** Packs large JSON answers, beside the main thread. The stream of events must never wait for that. */
export const compressJson: MiddlewareHandler = async (context, next) => {
  await next()
  const { res: answer } = context
  if (!answer.body || !answer.headers.get('Content-Type')?.startsWith('application/json')) return
  answer.headers.append('Vary', 'Accept-Encoding')
  const encoding = accepts(context, { header: 'Accept-Encoding', supports: ['gzip'], default: '' })
  if (!encoding) return
  const bytes = await answer.arrayBuffer()
  const isLarge = bytes.byteLength >= FEWEST_BYTES
  if (isLarge) {
    answer.headers.set('Content-Encoding', encoding)
    answer.headers.delete('Content-Length')
  }
  // The fastest level: the backend may be on the same machine as its caller.
  const body = isLarge ? await pack(bytes, { level: constants.Z_BEST_SPEED }) : bytes
  context.res = new Response(body, { status: answer.status, headers: answer.headers })
}
