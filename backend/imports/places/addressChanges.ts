import type { Id } from '../../../contract/api/common.ts'
import { groupBy } from '../../../contract/groupBy.ts'
import type { Reader } from '../../database/database.ts'
import { categoryName, type ImportedOperation } from '../analysis.ts'
import { isCalledAt, mayFollow, mostCommonServer } from './addresses.ts'
import type { CategoryTree, KnownCategory, Placed } from './categoryTree.ts'
import { type Place, serverName } from './placement.ts'

/** What a file does with the addresses that categories have. */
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
  /** Documents of other APIs. */
  readonly others: readonly Placed[]
}

interface Calls {
  /** Of the file. */
  readonly serverUrl: string | null
  readonly operations: readonly (Pick<ImportedOperation, 'serverUrl'> & { readonly place: Place })[]
}

/** Who only proposes changes no category. */
type Writer = 'IMPORT' | 'PUSH' | 'PROPOSAL'

export function findAddressChanges(
  database: Reader,
  { id, tree, others }: Workspace,
  { serverUrl, operations }: Calls,
  writer: Writer,
): AddressChanges {
  const published = database.all<Placed>`
    SELECT DISTINCT category_id AS categoryId FROM published_documents
    WHERE workspace_id = ${id}`
  const [holdingPublished, givingToReaders, givingToOthers] = [
    tree.holding(published),
    tree.givingAddressTo(published),
    tree.givingAddressTo(others),
  ]
  const sharerOf = (category: KnownCategory) => {
    if (givingToReaders.has(category)) return 'readers'
    return givingToOthers.has(category) ? 'otherApi' : null
  }
  const called = groupBy(operations, ({ place: { category, missing } }) => {
    const hasOwn = missing.some(({ baseUrl }) => baseUrl !== null)
    return hasOwn ? undefined : tree.addressSource(category?.id ?? null)
  })
  const changed: AddressChange[] = []
  const kept: KeptAddress[] = []
  for (const [category, calledThere] of called) {
    if (!category) continue
    const place = tree.namesOf(category).join(' / ')
    const server = mostCommonServer(calledThere, [category.baseUrl, serverUrl])
    const isOutdated =
      server !== null &&
      server !== category.baseUrl &&
      mayChange(tree, category, writer) &&
      mayFollow(category, server)
    const obstacle = isOutdated ? sharerOf(category) : null
    const isChanged = isOutdated && obstacle === null
    if (isChanged) {
      // Readers see the names of all categories above their documents.
      const name = holdingPublished.has(category) ? category.name : nameWith(category, server)
      changed.push({ categoryId: category.id, place, name, baseUrl: server })
    }
    const address = isChanged ? server : category.baseUrl
    const differs = calledThere.some(
      (one) => one.serverUrl !== null && !isCalledAt(one.serverUrl, address),
    )
    if (differs) kept.push({ place, sharedWith: obstacle })
  }
  return { changed, kept }
}

function mayChange(tree: CategoryTree, category: KnownCategory, writer: Writer): boolean {
  switch (writer) {
    case 'PROPOSAL':
      return false
    case 'PUSH':
      return true
    case 'IMPORT':
      // Else the file and the pushes would take turns.
      return category.fileBaseUrl !== null && !tree.fedSources.has(category)
  }
}

/** One that is named after its server would name the wrong one. */
function nameWith({ name, baseUrl }: KnownCategory, server: string): string {
  const [before, after] = [serverName(baseUrl ?? ''), serverName(server)]
  if (name === before) return after
  const ending = ` (${before})`
  return name.endsWith(ending) ? categoryName(`${name.slice(0, -ending.length)} (${after})`) : name
}
