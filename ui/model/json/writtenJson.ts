import { ExactNumber, isJsonNumber } from '../../../contract/json/exactNumber.ts'
import { JsonFormatter } from './jsonFormatter.ts'

/** A JSON value as its text has it. A number keeps its digits. */
export type WrittenJson =
  string | boolean | null | ExactNumber | readonly WrittenJson[] | WrittenObject

/** With members of the same name, and in the order of the text: a plain object keeps neither. */
export class WrittenObject {
  readonly members: readonly WrittenMember[]

  constructor(members: readonly WrittenMember[]) {
    this.members = members
  }
}

export type WrittenMember = readonly [name: string, value: WrittenJson]

/** Fails as `readJson` does. */
export function readWrittenJson(text: string): WrittenJson {
  const tokens = new JsonFormatter(text, 'compact').format().matchAll(TOKEN)
  const next = () => tokens.next().value?.[0] ?? ''
  return readValue(next(), next)
}

/** On one line. */
export function writtenText(value: WrittenJson): string {
  if (value instanceof ExactNumber) return value.digits
  if (value instanceof WrittenObject) {
    const members = value.members.map(
      ([name, inner]) => `${JSON.stringify(name)}:${writtenText(inner)}`,
    )
    return `{${members.join(',')}}`
  }
  return typeof value === 'object' && value !== null
    ? `[${value.map(writtenText).join(',')}]`
    : JSON.stringify(value)
}

const TOKEN = /"[^"\\]*(?:\\.[^"\\]*)*"|[[\]{}]|[^",:[\]{}]+/g

function readValue(token: string, next: () => string): WrittenJson {
  if (token === '[') {
    const items: WrittenJson[] = []
    for (let item = next(); item !== ']'; item = next()) items.push(readValue(item, next))
    return items
  }
  if (token === '{') {
    const members: WrittenMember[] = []
    for (let name = next(); name !== '}'; name = next()) {
      members.push([JSON.parse(name), readValue(next(), next)])
    }
    return new WrittenObject(members)
  }
  return isJsonNumber(token) ? new ExactNumber(token) : JSON.parse(token)
}
