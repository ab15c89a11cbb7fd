import { groupBy } from '../../../contract/groupBy.ts'
import { mostCommon } from '../../base/groups.ts'
import { type ImportedOperation, pathKey } from '../analysis.ts'
import type { ImportedFile } from '../file.ts'
import type { OfSomeApi } from '../sameApi.ts'
import { mostCommonServer } from './addresses.ts'
import type { CategoryTree, KnownCategory, Placed } from './categoryTree.ts'

/** Names of categories from the top, as the file has them. */
export type Path = readonly string[]

/** An operation beside what describes it already, if there is something. */
export interface FoundOperation extends ImportedOperation {
  readonly existing: (Placed & Pick<OfSomeApi, 'apiId'>) | undefined
}

/** One category of the file, as far as it is called at one server. */
interface Group {
  readonly path: Path
  readonly server: string | null
  readonly operations: readonly FoundOperation[]
  /** Where the team has put most of its documents; missing while there are none. */
  readonly category: KnownCategory | undefined
}

/** What a file says of its categories, and where the team has put these by now. */
export class FileGroups {
  readonly byKey: ReadonlyMap<string, Group>
  readonly #file: Pick<ImportedFile, 'serverUrl' | 'uncategorizedName'>
  readonly #tree: CategoryTree
  readonly #holdingOthers: ReadonlySet<KnownCategory>
  readonly #servers: ReadonlyMap<string, string | null>
  readonly #serversFrom: ReadonlyMap<KnownCategory | undefined, string | null>
  readonly #homes: ReadonlyMap<string, KnownCategory | undefined>

  constructor(
    file: Pick<ImportedFile, 'serverUrl' | 'uncategorizedName'>,
    tree: CategoryTree,
    operations: readonly FoundOperation[],
    holdingOthers: ReadonlySet<KnownCategory>,
  ) {
    this.#file = file
    this.#tree = tree
    this.#holdingOthers = holdingOthers
    const byKey = [...groupBy(operations, (operation) => this.keyOf(operation))]
    this.byKey = new Map(byKey.map(([key, group]) => [key, this.#describe(group)]))
    this.#servers = this.#findServers()
    this.#homes = this.#findHomes()
    const bySource = groupBy(operations, ({ existing }) =>
      tree.addressSource(existing?.categoryId ?? null),
    )
    this.#serversFrom = new Map(
      [...bySource].map(([source, calls]) => {
        return [source, mostCommonServer(calls, [source?.baseUrl ?? null, file.serverUrl])]
      }),
    )
  }

  keyOf(operation: ImportedOperation): string {
    return pathKey([...this.#pathOf(operation), operation.serverUrl ?? ''])
  }

  /** Where the file calls most of a category; of one at the top, of all below it. */
  serverOf(path: Path): string | null {
    return this.#servers.get(pathKey(path)) ?? null
  }

  /** Where the file calls most of what has its address from a category of today; null when it has nothing there. */
  serverFrom(source: KnownCategory): string | null {
    return this.#serversFrom.get(source) ?? null
  }

  homeOf(path: Path): KnownCategory | undefined {
    return this.#homes.get(pathKey(path))
  }

  /**
   * What holds the groups of earlier files: the category in which several of them lie, or the one above theirs. Missing
   * at the top, null when there are none.
   */
  parent(): KnownCategory | undefined | null {
    const earlier = [...this.byKey.values()].filter(({ operations }) =>
      operations.some(({ existing }) => existing?.apiId),
    )
    const tops = new Map(earlier.map(({ path: [top = ''] }) => [top, this.homeOf([top])]))
    const homes = [...tops.values()].flatMap((home) => home ?? [])
    if (homes.length === 0) return null
    const shared = groupBy(homes, (home) => home)
    return homeAmong(
      homes.map((home) => (shared.get(home)?.length === 1 ? this.#tree.get(home.parentId) : home)),
    )
  }

  #pathOf({ categoryPath }: ImportedOperation): Path {
    return categoryPath.length > 0 ? categoryPath : [this.#file.uncategorizedName]
  }

  #describe(operations: readonly [FoundOperation, ...FoundOperation[]]): Group {
    const places = operations.flatMap(({ existing }) =>
      existing ? [this.#tree.get(existing.categoryId)] : [],
    )
    const home = homeAmong(places.filter((one) => one !== undefined))
    const apart = homeAmong(places.filter((one) => !one || !this.#holdingOthers.has(one)))
    const countIn = (category?: KnownCategory) => places.filter((one) => one === category).length
    // The category of another API takes new ones only if more lie there than in any own one, or in none.
    const isOfOthers = home && this.#holdingOthers.has(home)
    const category = isOfOthers && countIn(home) <= countIn(apart) ? apart : home
    const [first] = operations
    return { path: this.#pathOf(first), server: first.serverUrl, operations, category }
  }

  #findServers(): ReadonlyMap<string, string | null> {
    const groups = [...this.byKey.values()]
    const byPath = groupBy(groups, ({ path }) => pathKey(path))
    const byTop = groupBy(groups, ({ path }) => pathKey(path.slice(0, 1)))
    return new Map(
      [...byPath, ...byTop].map(([key, same]) => {
        const operations = same.flatMap((group) => group.operations)
        return [key, mostCommonServer(operations, [this.#file.serverUrl])]
      }),
    )
  }

  /** A folder lies above what lies in it, whatever the team calls it. */
  #findHomes(): ReadonlyMap<string, KnownCategory | undefined> {
    const usual = [...this.byKey.values()].filter(
      ({ path, server }) => server === this.serverOf(path),
    )
    const found = usual.flatMap(({ path, category }) => {
      const chain = this.#tree.chain(category?.id ?? null).slice(0, path.length)
      return chain.map((above, level) => {
        return { key: pathKey(path.slice(0, path.length - level)), category: above }
      })
    })
    const byPath = [...groupBy(found, ({ key }) => key)]
    return new Map(
      byPath.map(([key, same]) => [key, homeAmong(same.map(({ category }) => category))]),
    )
  }
}

/** In a tie the oldest: some servers list their operations in any order. */
function homeAmong(categories: readonly (KnownCategory | undefined)[]): KnownCategory | undefined {
  return mostCommon(categories.toSorted((one, other) => (one?.id ?? 0) - (other?.id ?? 0)))
}
