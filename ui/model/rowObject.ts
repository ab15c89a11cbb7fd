import { isPlainObject } from './json/jsonText.ts'
import { isContainerFieldType } from './records.ts'

type JsonObject = Record<string, unknown>

/** What the object needs to know of a row. */
interface RowReader<Row> {
  readonly nameOf: (row: Row) => string
  readonly typeOf: (row: Row) => string
  /** The value of a row without children; `previous` is the one that the sample had there. */
  readonly plainValueOf: (row: Row, previous: unknown) => unknown
}

interface Level {
  readonly object: JsonObject
  readonly previous: unknown
}

/**
 * The JSON object that the rows of a flat tree describe. A list with children holds one object of
 * them. Rows without a name are left out, and so is what hangs on them or on a plain value.
 */
export function rowsToObject<Row extends { readonly depth: number }>(
  rows: readonly Row[],
  { nameOf, typeOf, plainValueOf }: RowReader<Row>,
  previousSample?: unknown,
): JsonObject {
  const root = newObject()
  /** The object that takes the rows of each depth, as far as one is open. */
  const levels: Level[] = [{ object: root, previous: previousSample }]
  rows.forEach((row, index) => {
    while (levels.length > row.depth + 1) levels.pop()
    const level = levels[row.depth]
    const name = nameOf(row).trim()
    if (!level || !name) return
    const previous = memberOf(level.previous, name)
    const type = typeOf(row)
    const hasChildren = (rows[index + 1]?.depth ?? 0) > row.depth
    if (hasChildren && isContainerFieldType(type)) {
      const object = newObject()
      const isList = type === 'ARRAY'
      level.object[name] = isList ? [object] : object
      levels.push({ object, previous: isList ? firstItemOf(previous) : previous })
    } else {
      level.object[name] = plainValueOf(row, previous)
    }
  })
  return root
}

/** Without a prototype, in which no name means anything special. */
function newObject(): JsonObject {
  return Object.create(null)
}

function memberOf(value: unknown, name: string): unknown {
  return isPlainObject(value) && Object.hasOwn(value, name) ? value[name] : undefined
}

function firstItemOf(value: unknown): unknown {
  return Array.isArray(value) ? value[0] : undefined
}
