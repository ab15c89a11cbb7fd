import { promisify } from 'node:util'
import { constants, gunzip, gzip } from 'node:zlib'
import { parseAccept } from 'hono/utils/accept'

/** Below this, packing takes longer than sending. */
export const FEWEST_BYTES = 4096

const pack = promisify(gzip)
const unpack = promisify(gunzip)

/** JSON that many may ask for: packed once for all of them, and from then on held only so. */
export class SharedJson {
  /** Unpacked. */
  readonly byteLength: number
  #bytes: Uint8Array<ArrayBuffer>
  #packing: Promise<Uint8Array<ArrayBuffer>> | undefined

  constructor(json: Uint8Array<ArrayBuffer>) {
    this.byteLength = json.byteLength
    this.#bytes = json
  }

  /** Short bytes may hold on to a longer piece of memory. */
  get heldBytes(): number {
    return this.#bytes.buffer.byteLength
  }

  packed(): Promise<Uint8Array<ArrayBuffer>> {
    // The fastest level: the backend may be on the same machine as its caller.
    this.#packing ??= pack(this.#bytes, { level: constants.Z_BEST_SPEED }).then((packed) => {
      this.#bytes = packed
      return packed
    })
    return this.#packing
  }

  async plain(): Promise<Uint8Array<ArrayBuffer>> {
    const packed = await this.#packing
    return packed ? unpack(packed) : this.#bytes
  }
}

/** A `Buffer` is JSON that is written already. */
export function toJson(answer: unknown): SharedJson {
  if (answer instanceof SharedJson) return answer
  return new SharedJson(answer instanceof Buffer ? answer : Buffer.from(JSON.stringify(answer)))
}

/**
 * Packs a large answer for whoever can unpack it. This is done before there is a `Response`, since to read
 * the body of one is to copy it several times, and the main process only hands on what another has packed.
 */
export async function jsonResponse(json: SharedJson, asked: Headers, headers: Headers) {
  headers.set('Content-Type', 'application/json')
  headers.append('Vary', 'Accept-Encoding')
  if (json.byteLength < FEWEST_BYTES || !takesGzip(asked)) {
    return new Response(await json.plain(), { headers })
  }
  headers.set('Content-Encoding', 'gzip')
  return new Response(await json.packed(), { headers })
}

function takesGzip(asked: Headers): boolean {
  const encodings = parseAccept(asked.get('Accept-Encoding') ?? '')
  return encodings.some(({ type, q }) => type.toLowerCase() === 'gzip' && q > 0)
}
