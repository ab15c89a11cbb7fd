import type { Id } from '../../../contract/api/common.ts'
import { groupBy } from '../../base/groupBy.ts'
import { MOST_LEVELS } from '../../categories/levels.ts'
import { categoryName, type ImportedOperation, pathKey } from '../analysis.ts'
import type { ImportedFile } from '../file.ts'
import { mostCommonServer } from './addresses.ts'
import type { CategoryPaths, Placed } from './categoryPaths.ts'
import type { CategoryTree, KnownCategory } from './categoryTree.ts'

/** An operation beside what describes it already, if there is something. */
export interface PlacedOperation extends ImportedOperation {
  readonly existing: Placed | undefined
}

type Operations = readonly ImportedOperation[]

/**
 * Where new documents lie, since each is called at the address of its category. That is where most of its operations
 * are called; the others lie in a category below it.
 */
export class CategoryAddresses {
  readonly #file: ImportedFile
  readonly #tree: CategoryTree
  readonly #places: CategoryPaths
  /** What has its address from a category of today. */
  readonly #known: ReadonlyMap<Id | undefined, Operations>
  readonly #byTop: ReadonlyMap<string, Operations>
  readonly #byPath: ReadonlyMap<string, Operations>
  readonly #servers = new Map<string, string | null>()
  readonly #namesBelow = new Map<Id, ReadonlyMap<string | null, string>>()

  constructor(
    file: ImportedFile,
    tree: CategoryTree,
    places: CategoryPaths,
    operations: readonly PlacedOperation[],
  ) {
    this.#file = file
    this.#tree = tree
    this.#places = places
    this.#known = groupBy(
      operations,
      ({ existing }) => existing && tree.addressSource(existing.categoryId)?.id,
    )
    this.#byTop = groupBy(operations, (operation) => places.pathInFile(operation)[0] ?? '')
    this.#byPath = groupBy(operations, (operation) => pathKey(places.pathInFile(operation)))
  }

  /** With the names of the file. */
  pathOf(operation: ImportedOperation): readonly string[] {
    const path = this.#places.pathInFile(operation)
    const { serverUrl } = operation
    const isCalledThere = serverUrl === null || serverUrl === this.#serverAt(path)
    if (isCalledThere || path.length === MOST_LEVELS) return path
    const ownPath = [...path, this.#nameBelow(path, serverUrl)]
    this.#servers.set(pathKey(ownPath), serverUrl)
    return ownPath
  }

  /** What a category that has yet to be made says itself; null when it has the address above. */
  baseUrlOf(path: readonly string[]): string | null {
    const server = this.#serverAt(path)
    return path.length > 1 && server === this.#serverAt(path.slice(0, -1)) ? null : server
  }

  /** From which category of today documents at a path have their address; none when one is made that has its own. */
  sourceOf(path: readonly string[]): KnownCategory | undefined {
    const category = this.#places.find(path)
    if (category) return this.#tree.addressSource(category.id)
    const hasOwn = path.length === 1 || this.baseUrlOf(path) !== null
    return hasOwn ? undefined : this.sourceOf(path.slice(0, -1))
  }

  /** Where the file calls most of what has its address from a category: its documents, or else these. */
  serverOf({ id, baseUrl }: KnownCategory, others: Operations = []): string | null {
    return (
      mostCommonServer(this.#known.get(id) ?? others, [baseUrl, this.#file.serverUrl]) ?? baseUrl
    )
  }

  #serverAt(path: readonly string[]): string | null {
    const key = pathKey(path)
    const known = this.#servers.get(key)
    if (known !== undefined) return known
    const server = this.#findServer(path, key)
    this.#servers.set(key, server)
    return server
  }

  #findServer(path: readonly string[], key: string): string | null {
    const category = this.#places.find(path)
    const operations = path.length === 1 ? this.#byTop.get(path[0] ?? '') : this.#byPath.get(key)
    const isInherited = path.length > 1 && (category ? !category.baseUrl : !operations)
    if (isInherited) return this.#serverAt(path.slice(0, -1))
    if (category) return this.serverOf(category, operations)
    return mostCommonServer(operations ?? [], [this.#file.serverUrl])
  }

  /** A category below another one may have the server already, under any name. */
  #nameBelow(path: readonly string[], server: string): string {
    const category = this.#places.find(path)
    if (!category) return serverName(server)
    let names = this.#namesBelow.get(category.id)
    if (!names) {
      const below = this.#tree.below(category.id).filter(({ baseUrl }) => baseUrl)
      names = new Map(below.map((one) => [this.serverOf(one), one.name]))
      this.#namesBelow.set(category.id, names)
    }
    return names.get(server) ?? serverName(server)
  }
}

/** Without its scheme. */
export function serverName(server: string): string {
  return categoryName(server.replace(/^[a-z\d+.-]*:\/\//i, ''))
}
