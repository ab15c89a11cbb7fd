import { isUtf8 } from 'node:buffer'
import { setImmediate as nextRound } from 'node:timers/promises'
import { answerDecoder } from '../../contract/api/endpointTest.ts'
import type { EndpointTestAnswer } from './run.ts'

/** The result as JSON, which may take six times the memory of the answer. */
export async function writeResult({ result, body }: EndpointTestAnswer): Promise<Buffer> {
  const contentType = result.headers.find(({ key }) => key === 'content-type')?.value
  const start = `${JSON.stringify(result).slice(0, -1)},"body":"`
  const text = await jsonTextOf(body, contentType)
  return Buffer.concat([Buffer.from(start), ...text, Buffer.from('"}')])
}

const SLICE_BYTES = 256 * 1024
/** Some texts begin with an invisible mark. */
const FIRST_OF_MARK = 0xef

/** The inside of a JSON text. It is written in slices, because everybody would wait for ten megabytes at once. */
async function jsonTextOf(bytes: Buffer, contentType: string | undefined): Promise<Buffer[]> {
  const decoder = answerDecoder(contentType, bytes)
  // Otherwise the decoder does it, which is many times slower and takes the mark away.
  const isReady = decoder.encoding === 'utf-8' && bytes[0] !== FIRST_OF_MARK && isUtf8(bytes)
  const slices: Buffer[] = []
  for (let start = 0; start < bytes.length; start += SLICE_BYTES) {
    const slice = bytes.subarray(start, start + SLICE_BYTES)
    const isLast = start + SLICE_BYTES >= bytes.length
    const text = isReady ? slice : Buffer.from(decoder.decode(slice, { stream: !isLast }))
    slices.push(escaped(text))
    await nextRound()
  }
  return slices
}

/** As Latin-1, each byte is one letter, and JSON changes none above 127: UTF-8 stays whole, wherever it is cut. */
function escaped(utf8: Buffer): Buffer {
  return Buffer.from(JSON.stringify(utf8.toString('latin1')).slice(1, -1), 'latin1')
}
