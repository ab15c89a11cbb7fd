import { failure } from '../base/errors.ts'

const REFUSED_LEVEL = 50
/** About twice what the longest list of ids or the largest document has. */
const MOST_VALUES = 300_000

/** The JSON that a call sent, in the pieces that arrived; nothing at all is an empty record. */
export function parseJson(pieces: readonly Uint8Array[]): unknown {
  const bytes = Buffer.concat(pieces)
  if (isTooIntricate(bytes)) throw failure('TOO_LARGE')
  const text = new TextDecoder().decode(bytes)
  try {
    return text === '' ? {} : JSON.parse(text)
  } catch {
    throw failure('VALIDATION_FAILED')
  }
}

const QUOTE = 0x22
const BACKSLASH = 0x5c
const COMMA = 0x2c
const [LIST_START, LIST_END, RECORD_START, RECORD_END] = [0x5b, 0x5d, 0x7b, 0x7d]

/** `JSON.parse` reads long texts at once, but needs seconds for millions of levels or values. */
function isTooIntricate(bytes: Uint8Array): boolean {
  let level = 0
  let values = 0
  for (let index = 0; index < bytes.length; index++) {
    const byte = bytes[index]
    if (byte === QUOTE) index = endOfText(bytes, index)
    else if (byte === COMMA) values += 1
    else if (byte === LIST_END || byte === RECORD_END) level -= 1
    else if (byte === LIST_START || byte === RECORD_START) {
      level += 1
      values += 1
    }
    if (level >= REFUSED_LEVEL || values > MOST_VALUES) return true
  }
  return false
}

function endOfText(bytes: Uint8Array, start: number): number {
  let index = start + 1
  while (index < bytes.length && bytes[index] !== QUOTE) index += bytes[index] === BACKSLASH ? 2 : 1
  return index
}
