type JsonObject = Record<string, unknown>

/** What the object needs to know of a row. */
interface RowReader<Row> {
  readonly nameOf: (row: Row) => string
  readonly typeOf: (row: Row) => string
  /** The value of a row without children. */
  readonly plainValueOf: (row: Row) => unknown
  /** What a list holds for the object of its rows, once that has all its members. */
  readonly itemOf?: (object: JsonObject) => unknown
}

/**
 * The JSON object that the rows of a flat tree describe. A list with children holds one object of
 * them. Rows without a name are left out, and so is what hangs on them or on a plain value.
 */
export function rowsToObject<Row extends { readonly depth: number }>(
  rows: readonly Row[],
  { nameOf, typeOf, plainValueOf, itemOf = (object) => object }: RowReader<Row>,
): JsonObject {
  const root = newObject()
  /** The object that takes the rows of each depth, as far as one is open. */
  const levels = [root]
  const lists: { readonly list: unknown[]; readonly object: JsonObject }[] = []
  rows.forEach((row, index) => {
    while (levels.length > row.depth + 1) levels.pop()
    const parent = levels[row.depth]
    const name = nameOf(row).trim()
    if (!parent || !name) return
    const type = typeOf(row)
    const hasChildren = (rows[index + 1]?.depth ?? 0) > row.depth
    if (hasChildren && (type === 'OBJECT' || type === 'ARRAY')) {
      const object = newObject()
      const list = [object]
      parent[name] = type === 'ARRAY' ? list : object
      if (type === 'ARRAY') lists.push({ list, object })
      levels.push(object)
    } else {
      parent[name] = plainValueOf(row)
    }
  })
  for (const { list, object } of lists) list[0] = itemOf(object)
  return root
}

/** Without a prototype, in which no name means anything special. */
function newObject(): JsonObject {
  return Object.create(null)
}
