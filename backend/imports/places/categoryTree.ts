import type { Id } from '../../../contract/api/common.ts'
import { groupBy } from '../../base/groupBy.ts'
import type { Reader } from '../../database/database.ts'

export interface KnownCategory {
  readonly id: Id
  readonly parentId: Id | null
  readonly name: string
  readonly baseUrl: string | null
  /** The address that the last file gave it: empty when it had none, null for a category of a person. */
  readonly fileBaseUrl: string | null
}

/** The categories of a workspace before an import. */
export class CategoryTree {
  readonly #categories: ReadonlyMap<Id, KnownCategory>
  readonly #byParent: ReadonlyMap<Id | null, readonly KnownCategory[]>
  readonly #byName: ReadonlyMap<string, readonly KnownCategory[]>

  constructor(database: Reader, workspaceId: Id) {
    const categories = database.all<KnownCategory>`
      SELECT id, parent_id AS parentId, trim(name) AS name, base_url AS baseUrl,
        file_base_url AS fileBaseUrl
      FROM categories WHERE workspace_id = ${workspaceId} ORDER BY sort_order, id`
    this.#categories = new Map(categories.map((category) => [category.id, category]))
    this.#byParent = groupBy(categories, ({ parentId }) => parentId)
    this.#byName = groupBy(categories, ({ parentId, name }) => keyOf(parentId, name))
  }

  below(parentId: Id | null): readonly KnownCategory[] {
    return this.#byParent.get(parentId) ?? []
  }

  named(parentId: Id | null, name: string): readonly KnownCategory[] {
    return this.#byName.get(keyOf(parentId, name)) ?? []
  }

  /** A category and those above it, up to the top. */
  chain(categoryId: Id | null): readonly KnownCategory[] {
    const chain: KnownCategory[] = []
    for (let id = categoryId; id !== null; ) {
      const category = this.#categories.get(id)
      if (!category) break
      chain.push(category)
      id = category.parentId
    }
    return chain
  }

  namesOf({ id }: KnownCategory): readonly string[] {
    return this.chain(id)
      .map(({ name }) => name)
      .reverse()
  }

  /** The category from which another one has its address; when there is none, where it could be set. */
  addressSource(categoryId: Id | null): KnownCategory | undefined {
    const chain = this.chain(categoryId)
    return chain.find(({ baseUrl }) => baseUrl) ?? chain.at(-1)
  }
}

const keyOf = (parentId: Id | null, name: string) => `${parentId ?? ''} ${name}`
