import { isScalar, LineCounter, parseDocument } from 'yaml'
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
    return JSON.parse(withoutMark(text))
  } catch {
    return readYaml(text, unreadable)
  }
}

export function readJson(text: string): unknown {
  try {
    return JSON.parse(withoutMark(text))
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
  // Unquoted, a version such as 1.0 is a number that loses its last digit.
  for (const path of [['openapi'], ['swagger'], ['info', 'version']]) {
    const node = document.getIn(path, true)
    if (isScalar(node) && typeof node.value === 'number') node.value = node.source ?? node.value
  }
  // Large files name one anchor hundreds of times; nested ones that multiply still go beyond this.
  return document.toJS({ maxAliasCount: 10_000 })
}
