import type { IncomingMessage } from 'node:http'
import { promisify } from 'node:util'
import { brotliDecompress, constants, inflateRaw, unzip } from 'node:zlib'

/** What another server has answered, unpacked; null if that is more than `most`. */
export async function readAnswerBytes(
  answer: IncomingMessage,
  most: number,
): Promise<Buffer | null> {
  const chunks: Buffer[] = []
  let size = 0
  // Leaving the loop ends the connection.
  for await (const chunk of answer) {
    size += chunk.length
    if (size > most) return null
    chunks.push(chunk)
  }
  try {
    return await unpack(Buffer.concat(chunks), answer.headers['content-encoding'], most)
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

/** Some servers pack every answer, whatever they are asked for, also an empty one, which then has no proper end. */
async function unpack(bytes: Buffer, encoding: string | undefined, most: number): Promise<Buffer> {
  const options = { maxOutputLength: most, finishFlush: constants.Z_SYNC_FLUSH }
  switch (encoding?.trim().toLowerCase()) {
    case 'gzip':
      return unpackZip(bytes, options)
    case 'deflate':
      // Some leave out the header, whose first byte ends in 8.
      return ((bytes[0] ?? 8) & 0xf) === 8
        ? unpackZip(bytes, options)
        : unpackWithoutHeader(bytes, options)
    case 'br':
      return unpackBrotli(bytes, { ...options, finishFlush: constants.BROTLI_OPERATION_FLUSH })
    default:
      return bytes
  }
}
