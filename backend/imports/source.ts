import { LineCounter, parseDocument, visit } from 'yaml'
import { parseExactJson } from '../../contract/json/exactJson.ts'
import { ExactNumber, isJsonNumber } from '../../contract/json/exactNumber.ts'
import type { Failure } from '../base/errors.ts'
import { importFailure } from './failures.ts'

/**
 * Reads a source as JSON, and only when that fails as YAML, which is a hundred times slower. `unreadable` makes the
 * refusal of a text with a mistake in this line.
 */
export function readJsonOrYaml(
  text: string,
  unreadable = (line: number): Failure => importFailure('UNREADABLE', line),
): unknown {
  try {
    return parseExactJson(withoutMark(text))
  } catch {
    return readYaml(text, unreadable)
  }
}

export function readJson(text: string): unknown {
  try {
    return parseExactJson(withoutMark(text))
  } catch {
    throw importFailure('NOT_POSTMAN')
  }
}

/** Some editors begin a file with an invisible mark. */
const withoutMark = (text: string) => text.replace(/^\uFEFF/, '')

function readYaml(text: string, unreadable: (line: number) => Failure): unknown {
  const lineCounter = new LineCounter()
  const document = parseDocument(text, {
    lineCounter,
    merge: true,
    strict: false,
    uniqueKeys: false,
    logLevel: 'silent',
  })
  const [error] = document.errors
  if (error) throw unreadable(lineCounter.linePos(error.pos[0]).line)
  visit(document, {
    Scalar(place, node) {
      const { source, value } = node
      if (typeof value !== 'number' || source === undefined || source === String(value)) return
      // A version such as 1.0 keeps its last digit, and a postcode such as 01234 its first.
      node.value = place !== 'key' && isJsonNumber(source) ? new ExactNumber(source) : source
    },
  })
  // Large files name one anchor hundreds of times; nested ones that multiply still go beyond this.
  return document.toJS({ maxAliasCount: 10_000 })
}
