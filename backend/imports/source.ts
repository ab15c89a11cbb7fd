import { CORE_SCHEMA, type EventType, loadAll, type State, Type, YAMLException } from 'js-yaml'
import { LARGEST_UPLOAD } from '../../contract/constants.ts'
import { parseExactJson } from '../../contract/json/exactJson.ts'
import { ExactNumber, isJsonNumber, keepJsonNumber } from '../../contract/json/exactNumber.ts'
import type { Failure } from '../base/errors.ts'
import { importFailure } from './failures.ts'

interface YamlOptions {
  /** Makes the refusal of a text with a mistake in this line. */
  readonly refusal?: (mistake: 'UNREADABLE_LINE' | 'REPEATED_KEY', line: number) => Failure
  /** Lets the last of equal keys count. */
  readonly allowsRepeatedKeys?: boolean
}

/** Reads a source as JSON, and only when that fails as YAML, which is ten times slower. */
export function readJsonOrYaml(text: string, options: YamlOptions = {}): unknown {
  try {
    return parseExactJson(withoutMark(text))
  } catch {
    return readYaml(text, options)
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

function readYaml(text: string, options: YamlOptions): unknown {
  const [document = null] = parseYaml(withoutMark(text), options)
  if (lengthOf(document) > LARGEST_UPLOAD) throw new RangeError('Aliases that multiply')
  return document
}

function parseYaml(
  text: string,
  { refusal = importFailure, allowsRepeatedKeys: json }: YamlOptions,
): readonly unknown[] {
  let begun = { line: 0, position: 0 }
  const listener = (event: EventType, { kind, line, input, position }: State) => {
    if (event === 'open') begun = { line, position }
    else if (kind === 'scalar' && line > begun.line && lacksEnd(input, begun.position, position)) {
      throw refusal('UNREADABLE_LINE', begun.line + 1)
    }
  }
  try {
    return loadAll(text, null, { ...YAML, json, listener })
  } catch (error) {
    if (!(error instanceof YAMLException)) throw error
    const { position } = error.mark
    // What lacks its end is named where it began.
    const line = position < text.length ? countLines(text.slice(0, position)) : begun.line + 1
    const isRepeated = error.reason === 'duplicated mapping key'
    const mistake = isRepeated ? 'REPEATED_KEY' : 'UNREADABLE_LINE'
    throw refusal(mistake, Math.min(line, countLines(text.trimEnd())))
  }
}

const countLines = (text: string) => text.split('\n').length

/**
 * A text of several lines that lacks its closing quote takes the next quote of the file for it. js-yaml would read on
 * behind that, and the lines up to there would be lost without a word.
 */
function lacksEnd(input: string, begin: number, end: number): boolean {
  MORE_BEHIND.lastIndex = end - 1
  if (MORE_BEHIND.test(input)) return true
  const text = input.slice(begin, end)
  if (!/^\s*["']/.test(text)) return false
  const [indent = ''] = /^(?: |- )*/.exec(input.slice(input.lastIndexOf('\n', begin - 1) + 1)) ?? []
  return new RegExp(`\\n {0,${indent.length}}(?:- +)*[^\\s:]+:\\s`).test(text)
}

/** Nothing but a comment or a bracket follows a whole text. */
const MORE_BEHIND = /\S(?![ \t]*[\r\n,\]}]|[ \t]+#)/y

/** Its digits also name it as a key: js-yaml asks no plain object for them. */
class WrittenNumber extends ExactNumber {
  get [Symbol.toStringTag]() {
    return 'Number'
  }

  override toString() {
    return this.digits
  }
}

/** A version such as 1.0 keeps its last digit, and a postcode such as 01234 is a text. */
const asWritten = {
  kind: 'scalar',
  resolve: isJsonNumber,
  construct(digits: string) {
    const number = keepJsonNumber(digits)
    return typeof number === 'number' ? number : new WrittenNumber(digits)
  },
} as const

const YAML = {
  // Large files merge the same few keys into hundreds of places.
  maxTotalMergeKeys: 1_000_000,
  schema: CORE_SCHEMA.extend({
    implicit: [
      new Type('tag:yaml.org,2002:int', asWritten),
      new Type('tag:yaml.org,2002:float', asWritten),
      new Type('tag:yaml.org,2002:merge', { kind: 'scalar', resolve: (key) => key === '<<' }),
    ],
    // Any other tag, such as !Ref, is passed over.
    explicit: (['scalar', 'sequence', 'mapping'] as const).map(
      (kind) => new Type('', { kind, multi: true }),
    ),
  }),
}

/** With all aliases written out: they share one value, so a few lines may stand for more than any memory holds. */
function lengthOf(value: unknown, known = new Map<object, number>()): number {
  if (typeof value === 'string') return value.length + 1
  if (typeof value !== 'object' || value === null) return 1
  const counted = known.get(value)
  if (counted !== undefined) return counted
  // Whatever is met again before it is counted holds itself.
  known.set(value, Number.POSITIVE_INFINITY)
  let length = 1
  for (const member of Object.values(value)) length += lengthOf(member, known)
  known.set(value, length)
  return length
}
