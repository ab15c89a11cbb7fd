import type { Id } from '../../../contract/api/common.ts'
import { groupBy } from '../../../contract/groupBy.ts'
import type { Reader } from '../../database/database.ts'

export interface KnownCategory {
  readonly id: Id
  readonly parentId: Id | null
  readonly name: string
  readonly baseUrl: string | null
  /** The address that the last file gave it: empty when it had none, null for a category of a person. */
  readonly fileBaseUrl: string | null
  /** Whether pushes write into it. */
  readonly isFed: 0 | 1
}

/** A document or draft, or what else lies in a category. */
export interface Placed {
  readonly categoryId: Id | null
}

/** The categories of a workspace before an import or push. */
export class CategoryTree {
  /** Those whose address pushed documents take. */
  readonly fedSources: ReadonlySet<KnownCategory>
  readonly #categories: ReadonlyMap<Id, KnownCategory>
  readonly #byParent: ReadonlyMap<Id | null, readonly KnownCategory[]>
  readonly #byName: ReadonlyMap<string, readonly KnownCategory[]>
  readonly #sources = new Map<Id | null, KnownCategory | undefined>()

  constructor(database: Reader, workspaceId: Id) {
    const categories = database.all<KnownCategory>`
      SELECT id, parent_id AS parentId, trim(name) AS name, base_url AS baseUrl,
        file_base_url AS fileBaseUrl,
        EXISTS (SELECT 1 FROM git_connections WHERE category_id = categories.id AND automated)
          AS isFed
      FROM categories WHERE workspace_id = ${workspaceId} ORDER BY sort_order, id`
    this.#categories = new Map(categories.map((category) => [category.id, category]))
    this.#byParent = groupBy(categories, ({ parentId }) => parentId)
    this.#byName = groupBy(categories, ({ parentId, name }) => keyOf(parentId, name))
    const fed = categories.filter(({ isFed }) => isFed)
    this.fedSources = this.givingAddressTo(fed.map(({ id }) => ({ categoryId: id })))
  }

  get(categoryId: Id | null): KnownCategory | undefined {
    return categoryId === null ? undefined : this.#categories.get(categoryId)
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
    for (let one = this.get(categoryId); one; one = this.get(one.parentId)) chain.push(one)
    return chain
  }

  /** The categories with some of these in them or further below. */
  holding(some: readonly Placed[]): ReadonlySet<KnownCategory> {
    const ids = new Set(some.map(({ categoryId }) => categoryId))
    return new Set([...ids].flatMap((id) => this.chain(id)))
  }

  /** The categories whose address is that of some of these, or would be if they had one. */
  givingAddressTo(some: readonly Placed[]): ReadonlySet<KnownCategory> {
    const ids = new Set(some.map(({ categoryId }) => categoryId))
    return new Set(
      [...ids].flatMap((id) => {
        const chain = this.chain(id)
        const nearest = chain.findIndex(({ baseUrl }) => baseUrl)
        return nearest === -1 ? chain : chain.slice(0, nearest + 1)
      }),
    )
  }

  /** From the top. */
  namesOf(category: KnownCategory | undefined): readonly string[] {
    return this.chain(category?.id ?? null)
      .map(({ name }) => name)
      .reverse()
  }

  /**
   * The category from which another one has its address. When there is none, the one that could give it: where pushes
   * write, else the highest that a file has made.
   */
  addressSource(categoryId: Id | null): KnownCategory | undefined {
    if (!this.#sources.has(categoryId)) {
      this.#sources.set(categoryId, sourceIn(this.chain(categoryId)))
    }
    return this.#sources.get(categoryId)
  }
}

function sourceIn(chain: readonly KnownCategory[]): KnownCategory | undefined {
  return (
    chain.find(({ baseUrl }) => baseUrl) ??
    chain.find(({ isFed }) => isFed) ??
    chain.findLast(({ fileBaseUrl }) => fileBaseUrl !== null) ??
    chain.at(-1)
  )
}

const keyOf = (parentId: Id | null, name: string) => `${parentId ?? ''} ${name}`
