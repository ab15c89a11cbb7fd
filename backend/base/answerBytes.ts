import type { IncomingMessage } from 'node:http'
import { promisify } from 'node:util'
import { brotliDecompress, constants, inflateRaw, unzip } from 'node:zlib'

/** What becomes of a packed answer that breaks off: it fails, or is read as far as it goes, as browsers do it. */
type BrokenEnd = 'FAILS' | 'IS_LEFT_OUT'

/** What another server has answered, unpacked; null if that is more than `most`. */
export async function readAnswerBytes(
  answer: IncomingMessage,
  most: number,
  brokenEnd: BrokenEnd,
): Promise<Buffer | null> {
  const chunks: Buffer[] = []
  let size = 0
  // Leaving the loop ends the connection.
  for await (const chunk of answer) {
    size += chunk.length
    if (size > most) return null
    chunks.push(chunk)
  }
  // It may call itself packed all the same, as a redirect often does.
  if (size === 0) return Buffer.alloc(0)
  const isLenient = brokenEnd === 'IS_LEFT_OUT'
  try {
    return await unpack(Buffer.concat(chunks), answer.headers['content-encoding'], most, isLenient)
  } catch (error) {
    if (error instanceof RangeError) return null
    throw error
  }
}

const [unpackBrotli, unpackZip, unpackWithoutHeader] = [
  promisify(brotliDecompress),
  promisify(unzip),
  promisify(inflateRaw),
]

/** Some servers pack every answer, whatever they are asked for. */
async function unpack(
  bytes: Buffer,
  encoding: string | undefined,
  most: number,
  isLenient: boolean,
): Promise<Buffer> {
  const options = {
    maxOutputLength: most,
    finishFlush: isLenient ? constants.Z_SYNC_FLUSH : constants.Z_FINISH,
  }
  switch (encoding?.trim().toLowerCase()) {
    case 'gzip':
      return unpackZip(bytes, options)
    case 'deflate':
      // Some leave out the header, whose first byte ends in 8.
      return ((bytes[0] ?? 0) & 0xf) === 8
        ? unpackZip(bytes, options)
        : unpackWithoutHeader(bytes, options)
    case 'br':
      return unpackBrotli(bytes, {
        maxOutputLength: most,
        finishFlush: isLenient
          ? constants.BROTLI_OPERATION_FLUSH
          : constants.BROTLI_OPERATION_FINISH,
      })
    default:
      return bytes
  }
}
