import type { Id } from '../../contract/api/common.ts'
import type { Change } from '../base/change.ts'
import type { Reader } from '../base/database.ts'
import { groupBy } from '../base/groupBy.ts'
import { cut } from '../base/text.ts'
import { addCategory } from '../categories/rules.ts'
import type { Origin } from '../documents/origin.ts'
import { LONGEST_NAME, pathKey } from './analysis.ts'
import type { ImportedFile } from './file.ts'
import { isSameAddress, sameApiAs } from './sameApi.ts'

interface Category {
  readonly id: Id
  readonly parentId: Id | null
  readonly name: string
  readonly baseUrl: string | null
}

/** What tells to which API a document or draft belongs. */
export interface Placed extends Origin {
  readonly categoryId: Id | null
}

/**
 * Where the operations of a file lie in a workspace. A category at the top gives its address to all below it,
 * so one that belongs to another API is never chosen.
 */
export class CategoryPaths {
  readonly #file: ImportedFile
  readonly #categories: ReadonlyMap<Id, Category>
  readonly #byName: ReadonlyMap<string, readonly Category[]>
  readonly #isSameApi: (origin: Origin) => boolean
  readonly #documentsByTop: ReadonlyMap<Id | null, readonly Placed[]>
  readonly #chosen = new Map<string, Choice>()
  readonly #made = new Map<string, Id>()

  constructor(database: Reader, workspaceId: Id, file: ImportedFile, documents: readonly Placed[]) {
    const categories = database.all<Category>`
      SELECT id, parent_id AS parentId, trim(name) AS name, base_url AS baseUrl FROM categories
      WHERE workspace_id = ${workspaceId} ORDER BY sort_order, id`
    this.#file = file
    this.#categories = new Map(categories.map((category) => [category.id, category]))
    this.#byName = groupBy(categories, ({ parentId, name }) => keyOf(parentId, name))
    this.#isSameApi = file.origin ? sameApiAs(file.origin) : () => true
    this.#documentsByTop = groupBy(
      documents,
      ({ categoryId }) => this.#chain(categoryId).at(-1)?.id ?? null,
    )
  }

  /** Whether a document is one of the file's API. One that came from no file belongs to its address. */
  isOfFile = (document: Placed): boolean => {
    const { apiTitle, apiServer, categoryId } = document
    if (apiTitle !== null || apiServer !== null) return this.#isSameApi(document)
    const address = this.#chain(categoryId).find(({ baseUrl }) => baseUrl)?.baseUrl ?? null
    return this.#isSameApi({ apiTitle, apiServer: address })
  }

  find(path: readonly string[]): Id | null {
    const [top = '', ...below] = path
    let found = this.#choose(top).category?.id ?? null
    for (const name of below) {
      if (found === null) return null
      found = this.#byName.get(keyOf(found, name))?.[0]?.id ?? null
    }
    return found
  }

  /** The names as they stand in the workspace, or will. */
  namesOf([top, ...below]: readonly string[]): readonly string[] {
    return top === undefined ? [] : [this.#choose(top).name, ...below]
  }

  /** Whether documents will be shown with another address than the file gives. */
  keepsAddress([top = '']: readonly string[]): boolean {
    const { serverUrl, origin } = this.#file
    const { category } = this.#choose(top)
    if (!origin || !serverUrl || !category) return false
    return !isSameAddress(category.baseUrl ?? '', serverUrl)
  }

  /** Makes what is missing of a path; categories that are there keep their settings. */
  ensure(change: Change, workspaceId: Id, path: readonly string[]): Place {
    let place: Place = { id: null, createdCount: 0 }
    for (const [depth, name] of this.namesOf(path).entries()) {
      const steps = path.slice(0, depth + 1)
      const key = pathKey(steps)
      const known = this.#made.get(key) ?? this.find(steps)
      const id =
        known ??
        addCategory(change, workspaceId, place.id, {
          name,
          baseUrl: depth === 0 ? this.#file.serverUrl : null,
          headers: [],
          // Guides may be written like Markdown, as descriptions are.
          guideContent: this.#descriptionOf(key),
        })
      this.#made.set(key, id)
      place = { id, createdCount: place.createdCount + (known === null ? 1 : 0) }
    }
    return place
  }

  #choose(name: string): Choice {
    const known = this.#chosen.get(name)
    if (known) return known
    const ownName = nameWithTitle(name, this.#file.documentTitle)
    const named = this.#byName.get(keyOf(null, name)) ?? []
    const candidates =
      ownName === name ? named : [...named, ...(this.#byName.get(keyOf(null, ownName)) ?? [])]
    const category = candidates.find((candidate) => this.#fits(candidate))
    const choice = { category, name: category?.name ?? (named.length > 0 ? ownName : name) }
    this.#chosen.set(name, choice)
    return choice
  }

  #fits({ id, baseUrl }: Category): boolean {
    const { origin, serverUrl } = this.#file
    if (!origin || isSameAddress(baseUrl ?? '', serverUrl ?? '')) return true
    return this.#documentsByTop.get(id)?.every(this.isOfFile) ?? !baseUrl
  }

  /** A category and those above it, up to the top. */
  #chain(categoryId: Id | null): readonly Category[] {
    const chain: Category[] = []
    for (let id = categoryId; id !== null; ) {
      const category = this.#categories.get(id)
      if (!category) break
      chain.push(category)
      id = category.parentId
    }
    return chain
  }

  #descriptionOf(key: string): string {
    return this.#file.categories.find(({ path }) => pathKey(path) === key)?.description ?? ''
  }
}

interface Choice {
  /** Missing when it has yet to be made. */
  readonly category: Category | undefined
  readonly name: string
}

interface Place {
  readonly id: Id | null
  readonly createdCount: number
}

function nameWithTitle(name: string, title: string): string {
  if (title.trim() === '') return name
  const addition = ` (${cut(title.trim(), LONGEST_NAME / 2)})`
  return `${cut(name, LONGEST_NAME - addition.length)}${addition}`
}

const keyOf = (parentId: Id | null, name: string) => `${parentId ?? ''} ${name}`
