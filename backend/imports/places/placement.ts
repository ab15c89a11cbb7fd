import { cut } from '../../base/text.ts'
import { MOST_LEVELS } from '../../categories/levels.ts'
import { categoryName, type ImportedOperation, LONGEST_NAME } from '../analysis.ts'
import type { ImportedFile } from '../file.ts'
import { ownTitle } from '../sameApi.ts'
import { isSameAddress, publicAddress } from './addresses.ts'
import type { CategoryTree, KnownCategory, Placed } from './categoryTree.ts'
import { FileGroups, type FoundOperation, type Path } from './fileGroups.ts'

/** Where a document lies or will lie: in a category of today, or in those that have to be made below it. */
export interface Place {
  /** Missing at the top. */
  readonly category: KnownCategory | undefined
  readonly missing: readonly MissingCategory[]
}

interface MissingCategory {
  readonly name: string
  /** Null when it has the address above. */
  readonly baseUrl: string | null
  /** Its names in the file; empty for one that the file does not name. */
  readonly path: Path
}

export const placeIn = (category: KnownCategory | undefined): Place => ({ category, missing: [] })

/** From the top. */
export function namesOfPlace(tree: CategoryTree, { category, missing }: Place): readonly string[] {
  return [...tree.namesOf(category), ...missing.map(({ name }) => name)]
}

type File = Pick<ImportedFile, 'origin' | 'serverUrl' | 'documentTitle' | 'uncategorizedName'>

/** Of the workspace: those of the file's API, and those of others. */
interface Documents {
  readonly own: readonly Placed[]
  readonly others: readonly Placed[]
}

/**
 * New documents lie beside those of their group in the file, wherever the team has put these, else in a category of
 * that name. Each is called at the address of its category, so what has another server lies in one below.
 */
export function findPlaces(
  file: File,
  tree: CategoryTree,
  { own, others }: Documents,
  operations: readonly FoundOperation[],
): (operation: ImportedOperation) => Place {
  const [holdingOwn, holdingOthers] = [tree.holding(own), tree.holding(others)] as const
  const groups = new FileGroups(file, tree, operations, holdingOthers)
  const knownParent = groups.parent()
  const parent = knownParent === null ? findNewParent() : placeIn(knownParent)
  const places = new Map(
    [...groups.byKey].map(([key, { path, server, category }]) => [
      key,
      category ? placeIn(category) : findPlace(path, server),
    ]),
  )
  return (operation) => places.get(groups.keyOf(operation)) ?? parent

  /** Several groups of a new API lie in one category, so that it can be shared as a whole. */
  function findNewParent(): Place {
    const top = placeIn(undefined)
    const title = ownTitle(file.origin?.apiTitle ?? null)
    const homes = [...groups.byKey.values()].map(({ path }) => findHome(path.slice(0, 1), top))
    const missing = new Set(homes.flatMap((home) => home.missing.map(({ name }) => name)))
    if (title === null || missing.size < 2) return top
    return atTop(top, { name: categoryName(title), baseUrl: null, path: [] }, file.serverUrl)
  }

  function findPlace(path: Path, server: string | null): Place {
    const home = findHome(path, parent)
    const usual = groups.serverOf(path)
    const there = serverAt(home) ?? usual
    const isUsual = server === usual && isSameAddress(there ?? '', usual ?? '')
    if (server === null || server === there || isUsual) return home
    const withServer = childrenOf(home).find(({ baseUrl }) => baseUrl === server)
    if (withServer) return placeIn(withServer)
    return below(home, { name: serverName(server), baseUrl: server, path: [] })
  }

  function findHome(path: Path, top: Place): Place {
    const known = groups.homeOf(path)
    if (known) return placeIn(known)
    const above = path.length > 1 ? findHome(path.slice(0, -1), top) : top
    const server = groups.serverOf(path)
    const baseUrl = server === serverAt(above) ? null : server
    const missing = { name: path.at(-1) ?? '', baseUrl, path }
    return path.length > 1 ? below(above, missing) : atTop(above, missing, server)
  }

  /** A category gives its address to all below it, so one of another API is never taken. */
  function atTop(above: Place, missing: MissingCategory, server: string | null): Place {
    const { name } = missing
    const title = ownTitle(file.documentTitle) ?? ''
    const apiNames = [title, serverName(server ?? ''), file.documentTitle].map(categoryName)
    const ownName = nameWith(name, apiNames.find((one) => one && one !== name) ?? '')
    const parentId = above.category?.id ?? null
    const category = [name, ownName]
      .flatMap((one) => [...new Set([parentId, null])].flatMap((id) => tree.named(id, one)))
      .find((candidate) => fits(candidate, server))
    if (category) return placeIn(category)
    const isTaken = above.missing.length === 0 && tree.named(parentId, name).length > 0
    return withMissing(above, isTaken ? { ...missing, name: ownName } : missing)
  }

  function fits(category: KnownCategory, server: string | null): boolean {
    const { baseUrl } = category
    const isThere = publicAddress(server) !== null && isSameAddress(baseUrl ?? '', server ?? '')
    if (!file.origin || isThere) return true
    if (holdingOthers.has(category)) return false
    const called = groups.serverFrom(category)
    return !baseUrl || (holdingOwn.has(category) && (called === null || called === server))
  }

  /** Where the file calls what has its address from there. */
  function serverAt({ category, missing }: Place): string | null {
    const own = missing.findLast(({ baseUrl }) => baseUrl !== null)
    if (own) return own.baseUrl
    const source = tree.addressSource(category?.id ?? null)
    return source ? (groups.serverFrom(source) ?? source.baseUrl) : null
  }

  function below(above: Place, missing: MissingCategory): Place {
    const known = childrenOf(above).find(({ name }) => name === missing.name)
    return known ? placeIn(known) : withMissing(above, missing)
  }

  function childrenOf({ category, missing }: Place): readonly KnownCategory[] {
    return category && missing.length === 0 ? tree.below(category.id) : []
  }

  function withMissing(above: Place, missing: MissingCategory): Place {
    const levels = tree.chain(above.category?.id ?? null).length + above.missing.length
    return levels < MOST_LEVELS ? { ...above, missing: [...above.missing, missing] } : above
  }
}

/** Without its scheme. */
export function serverName(server: string): string {
  return categoryName(server.replace(/^[a-z\d+.-]*:\/\//i, ''))
}

function nameWith(name: string, api: string): string {
  if (api === '') return name
  const addition = ` (${cut(api, LONGEST_NAME / 2)})`
  return `${cut(name, LONGEST_NAME - addition.length)}${addition}`
}
