import { ExactNumber, isJsonNumber, keepJsonNumber } from './exactNumber.ts'

/** Reads JSON with its numbers as they are written. It takes little longer than `JSON.parse`. */
export function parseExactJson(text: string): unknown {
  const isInText = textsOf(text)
  let marked = ''
  let copied = 0
  for (const { 0: found, 1: digits = '', index } of text.matchAll(NUMBER_VALUE)) {
    const end = index + found.length
    if (!isJsonNumber(digits) || typeof keepJsonNumber(digits) === 'number' || isInText(end))
      continue
    marked += text.slice(copied, end - digits.length) + markExact(digits)
    copied = end
  }
  return marked ? restoreExact(JSON.parse(marked + text.slice(copied))) : JSON.parse(text)
}

/** Those that may be written in another way than a double, and what only looks like one inside a text. */
const NUMBER_VALUE = /(?:^|[:[,])\s*(-0|-?\d+[.eE][\d.eE+-]*|-?\d{16,})(?=\s*(?:[,}\]]|$))/g

/** Tells of one place after the other whether it lies inside a text. */
function textsOf(json: string): (place: number) => boolean {
  const quoteFrom = (place: number) => {
    const quote = json.indexOf('"', place)
    return quote < 0 ? json.length : quote
  }
  let start = quoteFrom(0)
  let end = start
  return (place) => {
    while (start < place) {
      if (end <= start) {
        end = quoteFrom(start + 1)
        while (end < json.length && isEscaped(json, end)) end = quoteFrom(end + 1)
      }
      if (end >= place) return true
      start = quoteFrom(end + 1)
    }
    return false
  }
}

function isEscaped(json: string, place: number): boolean {
  let before = place
  while (json[before - 1] === '\\') before -= 1
  return (place - before) % 2 === 1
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

/** Drawn anew in every process, so that no text holds it. */
const EXACT_MARK = `#${Math.random().toString(36).slice(2)}#`

/** A text that stands for the number until the platform has read all. */
function markExact(digits: string): string {
  return `"${EXACT_MARK}${digits}"`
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
