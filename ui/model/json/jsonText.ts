import { ExactNumber, isJsonNumber, keepJsonNumber, readJsonNumber } from './exactNumber.ts'
import { JsonFormatter, type TextRange } from './jsonFormatter.ts'

/** A JSON text that was checked. */
export interface JsonReading {
  /** Read when it is first asked for; numbers that a double can't hold are `ExactNumber`s. */
  readonly value: unknown
  /** The text itself, indented by two blanks. */
  readonly pretty: string
  /** The text itself, without any blanks between its parts. */
  readonly compact: string
}

/** Checks and indents a JSON text; fails with a `JsonPlaceError`. */
export function readJson(text: string): JsonReading {
  return new CheckedText(text)
}

/** A class: browsers keep what a getter of an object literal refers to for much too long. */
class CheckedText implements JsonReading {
  readonly pretty: string
  private readonly text: string
  private readonly longNumbers: readonly TextRange[]
  private result: { readonly value: unknown } | undefined

  constructor(text: string) {
    const formatter = new JsonFormatter(text, 'indented')
    this.text = text
    this.pretty = formatter.format()
    this.longNumbers = formatter.longNumbers
  }

  get compact(): string {
    return new JsonFormatter(this.text, 'compact').format()
  }

  get value(): unknown {
    this.result ??= { value: parseExact(this.text, this.longNumbers) }
    return this.result.value
  }
}

export function parseJson(text: string): unknown {
  return readJson(text).value
}

const TEXT_OR_NUMBER = /"[^"\\]*(?:\\.[^"\\]*)*"|-?\d[\w.+-]*/gs

/** For a text that is edited: `formatJson` then writes every number as it was written. */
export function parseJsonToEdit(text: string): unknown {
  const marked = text.replace(TEXT_OR_NUMBER, (token) =>
    isJsonNumber(token) && keepJsonNumber(token) instanceof ExactNumber ? mark(token) : token,
  )
  return restoreExact(JSON.parse(marked))
}

/** A value as JSON text with the digits of exact numbers; fails when it is nested too deeply. */
export function formatJson(value: unknown, indent = 2): string {
  return write(value, indent > 0 ? '\n' : '', ' '.repeat(indent))
}

export function isPlainObject(value: unknown): value is Readonly<Record<string, unknown>> {
  return (
    typeof value === 'object' &&
    value !== null &&
    !Array.isArray(value) &&
    !(value instanceof ExactNumber)
  )
}

function write(value: unknown, line: string, indent: string): string {
  if (value instanceof ExactNumber) return value.digits
  const innerLine = line + indent
  let inner = ''
  if (Array.isArray(value)) {
    for (const item of value) {
      inner += `${inner && ','}${innerLine}${write(item, innerLine, indent)}`
    }
    return inner ? `[${inner}${line}]` : '[]'
  }
  if (isPlainObject(value)) {
    const colon = indent ? ': ' : ':'
    for (const name of Object.keys(value)) {
      const member = write(value[name], innerLine, indent)
      inner += `${inner && ','}${innerLine}${JSON.stringify(name)}${colon}${member}`
    }
    return inner ? `{${inner}${line}}` : '{}'
  }
  return JSON.stringify(value)
}

/** Drawn anew in every window, so that no text holds it. */
const EXACT_MARK = `#${Math.random().toString(36).slice(2)}#`

function mark(digits: string): string {
  return `"${EXACT_MARK}${digits}"`
}

/** Lets the platform read exact numbers as marked texts, which are then replaced. */
function parseExact(text: string, longNumbers: readonly TextRange[]): unknown {
  let marked = ''
  let copied = 0
  for (const { start, end } of longNumbers) {
    const digits = text.slice(start, end)
    if (typeof readJsonNumber(digits) === 'number') continue
    marked += text.slice(copied, start) + mark(digits)
    copied = end
  }
  return marked ? restoreExact(JSON.parse(marked + text.slice(copied))) : JSON.parse(text)
}

/** Works in place: the value is new. */
function restoreExact(value: unknown): unknown {
  if (typeof value === 'string') {
    return value.startsWith(EXACT_MARK) ? new ExactNumber(value.slice(EXACT_MARK.length)) : value
  }
  if (typeof value === 'object' && value !== null) {
    const members = value as Record<string, unknown>
    for (const name of Object.keys(members)) {
      const member = members[name]
      const restored = restoreExact(member)
      if (restored !== member) members[name] = restored
    }
  }
  return value
}
