import type { Id } from '../../../contract/api/common.ts'
import type { Change } from '../../base/change.ts'
import { keepFileAddress } from '../../categories/fileAddress.ts'
import { addCategory } from '../../categories/rules.ts'
import { pathKey } from '../analysis.ts'
import type { ImportedFile } from '../file.ts'
import type { Place } from './placement.ts'

/** Makes the categories that new documents need. Those that are there keep their settings. */
export class MissingCategories {
  createdCount = 0
  readonly #change: Change
  readonly #workspaceId: Id
  readonly #guides: ReadonlyMap<string, string>
  readonly #ids = new Map<string, Id>()

  constructor(
    change: Change,
    workspaceId: Id,
    { categories }: Pick<ImportedFile, 'categories'> = { categories: [] },
  ) {
    this.#change = change
    this.#workspaceId = workspaceId
    this.#guides = new Map(categories.map(({ path, guide }) => [pathKey(path), guide]))
  }

  idOf({ category, missing }: Place): Id | null {
    const [last] = missing.slice(-1)
    if (!last) return category?.id ?? null
    const key = JSON.stringify([category?.id, missing])
    const known = this.#ids.get(key)
    if (known !== undefined) return known
    const parentId = this.idOf({ category, missing: missing.slice(0, -1) })
    const id = addCategory(this.#change, this.#workspaceId, parentId, {
      name: last.name,
      baseUrl: last.baseUrl,
      headers: [],
      guideContent: this.#guides.get(pathKey(last.path)) ?? '',
    })
    keepFileAddress(this.#change, id)
    this.createdCount += 1
    this.#ids.set(key, id)
    return id
  }
}
