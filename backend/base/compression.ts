import { promisify } from 'node:util'
import { constants, gzip } from 'node:zlib'
import { parseAccept } from 'hono/utils/accept'

/** Below this, packing takes longer than sending. */
const FEWEST_BYTES = 4096

const pack = promisify(gzip)

/**
 * Packs a large answer for whoever can unpack it. This is done before there is a `Response`, since to read
 * the body of one is to copy it several times, and the main thread only hands on what another has packed.
 */
export async function jsonResponse(
  json: Uint8Array<ArrayBuffer>,
  asked: Headers,
  headers: Headers,
) {
  headers.set('Content-Type', 'application/json')
  headers.append('Vary', 'Accept-Encoding')
  if (json.byteLength < FEWEST_BYTES || !takesGzip(asked)) return new Response(json, { headers })
  headers.set('Content-Encoding', 'gzip')
  // The fastest level: the backend may be on the same machine as its caller.
  return new Response(await pack(json, { level: constants.Z_BEST_SPEED }), { headers })
}

function takesGzip(asked: Headers): boolean {
  const encodings = parseAccept(asked.get('Accept-Encoding') ?? '')
  return encodings.some(({ type, q }) => type.toLowerCase() === 'gzip' && q > 0)
}
