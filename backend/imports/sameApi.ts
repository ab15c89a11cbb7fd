import { groupBy } from '../../contract/groupBy.ts'
import { mostCommon } from '../base/groups.ts'
import type { Reader } from '../database/database.ts'
import { type ImportBase, readFileIdentities } from '../documents/importBases.ts'
import type { Origin } from '../documents/origin.ts'
import type { ImportedFile } from './file.ts'
import { type Identified, keyWithoutNames } from './operationKeys.ts'
import { addressOf, publicAddress, siteOf } from './places/addresses.ts'
import type { CategoryTree, Placed } from './places/categoryTree.ts'

/** What generators write where nobody has named the API. */
const DEFAULT_TITLES = ['openapi definition', 'fastapi', 'api documentation']

/** Null when it names no API. */
export function ownTitle(title: string | null): string | null {
  const name = title?.trim() ?? ''
  return DEFAULT_TITLES.includes(name.toLowerCase()) ? null : name || null
}

/** What tells to which API a document or draft belongs. */
export interface OfSomeApi extends Origin, ImportBase, Identified, Placed {
  readonly fingerprint: string
  /** All documents of an API have the same; null for what a person wrote. */
  readonly apiId: string | null
}

/**
 * The documents of the API that a file describes, the likeliest first. That is the API at the file's public server,
 * whatever its title. Elsewhere it is one with the same title or, where one of them has none, with most of the same
 * operations. At another address of the same owner, a title alone is not enough.
 */
export function documentsOfApi<Document extends OfSomeApi>(
  database: Reader,
  file: Pick<ImportedFile, 'origin' | 'operations'>,
  documents: readonly Document[],
  tree: CategoryTree,
): ReadonlySet<Document> {
  // An analysis of code names neither.
  const { apiTitle, apiServer } = file.origin ?? { apiTitle: null, apiServer: null }
  const keysInFile = new Set(file.operations.map(({ content }) => keyWithoutNames(content)))
  const byId = groupBy(documents, ({ apiId }) => apiId)
  const apis = [...byId].flatMap(([id, api]) =>
    id === null ? [] : [{ api, relation: relationTo(apiServer, api, tree) }],
  )
  const atServer = apis.flatMap(({ api, relation }) => (relation === 'SAME' ? [api] : []))
  const keysAtServer = new Set(atServer.flat().map(keyWithoutNames))
  const elsewhere = apis.flatMap(({ api, relation }) => {
    if (!isSameElsewhere(database, { apiTitle, keysInFile }, api, relation)) return []
    // Another copy of what is already at the file's server.
    const isCopy = sharesMost(database, api, keysAtServer, 'GROWN')
    return isCopy ? [] : [api]
  })
  const found = [...atServer, ...elsewhere]
    .map((api) => ({ api, shared: countShared(database, api, keysInFile) }))
    .sort((one, other) => other.shared - one.shared || one.api.length - other.api.length)
    .flatMap(({ api }) => api)
    // Documents of one API may have come from several servers.
    .filter((one) => relate(apiServer, one.apiServer) !== 'FOREIGN')
  // What a person wrote may be of any API of its host.
  const written = (byId.get(null) ?? []).filter(({ categoryId }) => {
    const relation = relate(apiServer, tree.addressSource(categoryId)?.baseUrl ?? null)
    return relation !== 'FOREIGN' && relation !== 'MOVED'
  })
  return new Set([...found, ...written])
}

/** What two addresses say of the services there, from the nearest. */
const RELATIONS = [
  /** One public address. */
  'SAME',
  /** They may be one or two, as when only one address is public. */
  'UNCLEAR',
  /** Two hosts of one owner. */
  'MOVED',
  /** Two services of one host or computer. */
  'APART',
  /** Two owners. */
  'FOREIGN',
] as const
type Relation = (typeof RELATIONS)[number]

/** Whether an API that is not at the file's public server is the one that the file describes. */
function isSameElsewhere(
  database: Reader,
  file: { readonly apiTitle: string | null; readonly keysInFile: ReadonlySet<string> },
  api: readonly OfSomeApi[],
  relation: Relation,
): boolean {
  const title = ownTitle(file.apiTitle)
  const titles = new Set(api.flatMap((document) => ownTitle(document.apiTitle) ?? []))
  const areNamed = title !== null && titles.size > 0
  if (areNamed && !titles.has(title)) return false
  switch (relation) {
    case 'UNCLEAR':
      return areNamed || sharesMost(database, api, file.keysInFile, 'GROWN')
    // Teams copy one title into all their services, so it says too little here.
    case 'MOVED':
      return sharesMost(database, api, file.keysInFile, 'EQUAL')
    case 'APART':
      return areNamed && sharesMost(database, api, file.keysInFile, 'EQUAL')
    case 'SAME':
    case 'FOREIGN':
      return false
  }
}

/**
 * Whether more than half of the operations are the same, and more than two. If there are fewer, the one side may have
 * GROWN and still have all of the other; or both must be EQUAL, since many services share one or two for their health.
 */
function sharesMost(
  database: Reader,
  api: readonly OfSomeApi[],
  keys: ReadonlySet<string>,
  ifFew: 'GROWN' | 'EQUAL',
): boolean {
  const shared = countShared(database, api, keys)
  const [smaller, larger] = [Math.min(api.length, keys.size), Math.max(api.length, keys.size)]
  const isWhole = shared >= (ifFew === 'GROWN' ? smaller : larger)
  return shared > 0 && (isWhole || (shared > 2 && shared > smaller / 2))
}

function countShared(
  database: Reader,
  api: readonly OfSomeApi[],
  keys: ReadonlySet<string>,
): number {
  // A person may have corrected the paths that the last file gave.
  const earlier = readFileIdentities(database, api).values()
  const keysOfApi = new Set([...api, ...earlier].map(keyWithoutNames))
  return [...keysOfApi].filter((key) => keys.has(key)).length
}

function relationTo(
  server: string | null,
  api: readonly OfSomeApi[],
  tree: CategoryTree,
): Relation {
  const servers = new Set(api.flatMap(({ apiServer }) => apiServer ?? []))
  // An analysis, like earlier programs, gives only the category the address.
  const given = api.map(({ categoryId }) => {
    const source = tree.addressSource(categoryId)
    return source?.fileBaseUrl ?? source?.baseUrl
  })
  const relations = servers.size
    ? [...servers].map((one) => relate(server, one))
    : [relate(server, mostCommon(given) || null)]
  return RELATIONS.find((one) => relations.includes(one)) ?? 'UNCLEAR'
}

function relate(one: string | null, other: string | null): Relation {
  if (one === null || other === null) return 'UNCLEAR'
  const [a, b] = [publicAddress(one), publicAddress(other)]
  if (a && b && a.host !== b.host) return siteOf(a.host) === siteOf(b.host) ? 'MOVED' : 'FOREIGN'
  if (a && b && a.path === b.path) return 'SAME'
  const isOnePublic = (a === null) !== (b === null)
  return isOnePublic || serviceAt(one) === serviceAt(other) ? 'UNCLEAR' : 'APART'
}

/** Its port and path, of any version. */
function serviceAt(url: string): string {
  const { host, path } = addressOf(url)
  return `${/:\d+$/.exec(host) ?? ''}${path.replace(/\/v\d[\w.]*(?=\/|$)/gi, '')}`
}
