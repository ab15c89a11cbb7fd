import { formatJson, parseExactJson } from '../json/exactJson.ts'
import { readNumberText } from '../json/exactNumber.ts'
import { isDeeperThan } from '../json/levels.ts'
import type { BodyFieldRowBody } from './rows.ts'
import { sampleValueOf } from './sampleValue.ts'

type Field = Omit<BodyFieldRowBody, 'sortOrder'>

/** The JSON example that the editor builds from the rows; empty when no row has a name. */
export function jsonExample(rows: readonly Field[]): string {
  const [members] = objectAt(rows, 0, 0)
  return Object.keys(members).length === 0 ? '' : formatJson(members)
}

/** The object that begins at a row, and the first row behind it. */
function objectAt(
  rows: readonly Field[],
  start: number,
  depth: number,
): [Record<string, unknown>, number] {
  const members: [string, unknown][] = []
  let index = start
  for (let row = rows[index]; row && row.depth >= depth; row = rows[index]) {
    index += 1
    const name = row.fieldName.trim()
    if (row.depth > depth || name === '') continue
    const hasChildren = (rows[index]?.depth ?? 0) > depth
    if (hasChildren && (row.type === 'OBJECT' || row.type === 'ARRAY')) {
      const [inner, next] = objectAt(rows, index, depth + 1)
      members.push([name, row.type === 'ARRAY' ? [inner] : inner])
      index = next
    } else {
      members.push([name, typedSample(row)])
    }
  }
  return [Object.fromEntries(members), index]
}

function typedSample(row: Field): unknown {
  const text = sampleValueOf(row)
  switch (row.type) {
    case 'OBJECT':
      return {}
    case 'NUMBER':
      return readNumberText(text)
    case 'BOOLEAN':
      return text.toLowerCase() === 'true'
    case 'ARRAY':
      return readListText(text)
    case 'STRING':
    case 'ISO8601':
      return text
  }
}

/** Each level indents all that lies in it: of thousands, a short text would become an example of many megabytes. */
const MOST_LEVELS = 20

/** The list that people wrote in a text; what is no JSON, or deeper than anybody writes it, is one item as it stands. */
export function readListText(text: string): unknown[] {
  if (text === '') return []
  try {
    const value: unknown = parseExactJson(text)
    if (isDeeperThan(MOST_LEVELS, value)) return [text]
    return Array.isArray(value) ? value : [value]
  } catch {
    return [text]
  }
}
