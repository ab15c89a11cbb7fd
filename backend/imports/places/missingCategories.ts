import type { Id } from '../../../contract/api/common.ts'
import type { Change } from '../../base/change.ts'
import { keepFileAddress } from '../../categories/fileAddress.ts'
import { addCategory } from '../../categories/rules.ts'
import { pathKey } from '../analysis.ts'
import type { Comparison } from '../compare.ts'
import type { ImportedFile } from '../file.ts'

type Places = Pick<Comparison, 'categories' | 'addresses'>

/** Makes the categories that new documents need. Those that are there keep their settings. */
export class MissingCategories {
  createdCount = 0
  readonly #change: Change
  readonly #workspaceId: Id
  readonly #places: Places
  readonly #guides: ReadonlyMap<string, string>
  readonly #ids = new Map<string, Id>()

  constructor(change: Change, workspaceId: Id, file: ImportedFile, places: Places) {
    this.#change = change
    this.#workspaceId = workspaceId
    this.#places = places
    this.#guides = new Map(file.categories.map(({ path, guide }) => [pathKey(path), guide]))
  }

  idOf(path: readonly string[]): Id | null {
    if (path.length === 0) return null
    const key = pathKey(path)
    const id = this.#ids.get(key) ?? this.#places.categories.find(path)?.id ?? this.#add(path, key)
    this.#ids.set(key, id)
    return id
  }

  #add(path: readonly string[], key: string): Id {
    const { categories, addresses } = this.#places
    const parentId = this.idOf(path.slice(0, -1))
    const id = addCategory(this.#change, this.#workspaceId, parentId, {
      name: categories.namesOf(path).at(-1) ?? '',
      baseUrl: addresses.baseUrlOf(path),
      headers: [],
      guideContent: this.#guides.get(key) ?? '',
    })
    keepFileAddress(this.#change, id)
    this.createdCount += 1
    return id
  }
}
