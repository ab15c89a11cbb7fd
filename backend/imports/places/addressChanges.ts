import type { Id } from '../../../contract/api/common.ts'
import { groupBy } from '../../base/groupBy.ts'
import type { Reader } from '../../database/database.ts'
import { isCalledAt, mayFollow } from './addresses.ts'
import { type CategoryAddresses, type PlacedOperation, serverName } from './categoryAddresses.ts'
import type { CategoryPaths, Placed } from './categoryPaths.ts'
import type { CategoryTree, KnownCategory } from './categoryTree.ts'

/** What an import does with the addresses that categories have. */
export interface AddressChanges {
  readonly changed: readonly AddressChange[]
  /** Where operations are then called at another address than the file says. */
  readonly kept: readonly KeptAddress[]
}

interface AddressChange {
  readonly categoryId: Id
  readonly place: string
  readonly name: string
  readonly baseUrl: string
}

interface KeptAddress {
  readonly place: string
  /** What else has the address, so that only a person may change it: readers outside, or another API. */
  readonly sharedWith: 'readers' | 'otherApi' | null
}

export const NO_ADDRESS_CHANGES: AddressChanges = { changed: [], kept: [] }

interface Workspace {
  readonly id: Id
  readonly tree: CategoryTree
  readonly categories: CategoryPaths
  readonly addresses: CategoryAddresses
  readonly documents: readonly Placed[]
}

interface Writing {
  /** Whether the file changes the documents that it describes; else each operation becomes a new one. */
  readonly updatesDocuments: boolean
  /** Who only proposes documents changes no category. */
  readonly isOfficial: boolean
}

export function findAddressChanges(
  database: Reader,
  { id, tree, categories, addresses, documents }: Workspace,
  operations: readonly PlacedOperation[],
  { updatesDocuments, isOfficial }: Writing,
): AddressChanges {
  const sourceOf = ({ categoryId }: Pick<Placed, 'categoryId'>) => tree.addressSource(categoryId)
  const published = database.all<Pick<Placed, 'categoryId'>>`
    SELECT DISTINCT category_id AS categoryId FROM published_documents
    WHERE workspace_id = ${id}`
  const others = documents.filter((document) => !categories.isOfFile(document))
  const sharedWith = new Map([
    ...others.map((document) => [sourceOf(document), 'otherApi'] as const),
    ...published.map((document) => [sourceOf(document), 'readers'] as const),
  ])
  const called = groupBy(operations, (operation) =>
    operation.existing && updatesDocuments
      ? sourceOf(operation.existing)
      : addresses.sourceOf(addresses.pathOf(operation)),
  )
  const changed: AddressChange[] = []
  const kept: KeptAddress[] = []
  for (const [category, calledThere] of called) {
    if (!category) continue
    const place = tree.namesOf(category).join(' / ')
    const server = addresses.serverOf(category, calledThere)
    const isOutdated =
      isOfficial &&
      category.fileBaseUrl !== null &&
      server !== null &&
      server !== category.baseUrl &&
      mayFollow(category, server)
    const obstacle = isOutdated ? (sharedWith.get(category) ?? null) : null
    const isChanged = isOutdated && obstacle === null
    if (isChanged) {
      const name = nameWith(category, server)
      changed.push({ categoryId: category.id, place, name, baseUrl: server })
    }
    const address = isChanged ? server : category.baseUrl
    const differs = calledThere.some(
      ({ serverUrl }) => serverUrl !== null && !isCalledAt(serverUrl, address),
    )
    if (differs) kept.push({ place, sharedWith: obstacle })
  }
  return { changed, kept }
}

/** One that is named after its server would name the wrong one. */
function nameWith({ name, baseUrl }: KnownCategory, server: string): string {
  return name === serverName(baseUrl ?? '') ? serverName(server) : name
}
