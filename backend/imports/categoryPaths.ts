import type { Id } from '../../contract/api/common.ts'
import type { Change } from '../base/change.ts'
import type { Reader } from '../base/database.ts'
import { addCategory } from '../categories/rules.ts'
import { type Analysis, pathKey } from './analysis.ts'

/** The categories of a workspace by their names from the root. */
export class CategoryPaths {
  readonly #ids = new Map<string, Id>()

  constructor(database: Reader, workspaceId: Id) {
    const categories = database.all<{ id: Id; parentId: Id | null; name: string }>`
      SELECT id, parent_id AS parentId, name FROM categories WHERE workspace_id = ${workspaceId}
      ORDER BY sort_order, id`
    for (const { id, parentId, name } of categories) {
      const key = keyOf(parentId, name)
      if (!this.#ids.has(key)) this.#ids.set(key, id)
    }
  }

  find(path: readonly string[]): Id | null {
    let found: Id | null = null
    for (const name of path) {
      found = this.#ids.get(keyOf(found, name)) ?? null
      if (found === null) return null
    }
    return found
  }

  /** Makes what is missing of a path; categories that are there keep their settings. */
  ensure(change: Change, workspaceId: Id, path: readonly string[], analysis: Analysis): Place {
    let place: Place = { id: null, createdCount: 0 }
    for (const [depth, name] of path.entries()) {
      const parentId = place.id
      const key = keyOf(parentId, name)
      const known = this.#ids.get(key)
      const id =
        known ??
        addCategory(change, workspaceId, parentId, {
          name,
          baseUrl: depth === 0 ? analysis.serverUrl : null,
          headers: [],
          // Guides may be written like Markdown, as descriptions are.
          guideContent: descriptionOf(path.slice(0, depth + 1), analysis),
        })
      this.#ids.set(key, id)
      place = { id, createdCount: place.createdCount + (known === undefined ? 1 : 0) }
    }
    return place
  }
}

interface Place {
  readonly id: Id | null
  readonly createdCount: number
}

function descriptionOf(path: readonly string[], { categories }: Analysis): string {
  const key = pathKey(path)
  return categories.find((category) => pathKey(category.path) === key)?.description ?? ''
}

const keyOf = (parentId: Id | null, name: string) => `${parentId ?? ''} ${name.trim()}`
