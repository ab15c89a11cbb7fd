import type { Time } from '../../contract/api/common.ts'
import { groupBy } from '../../contract/groupBy.ts'
import { mostCommon } from '../base/groups.ts'
import { cut } from '../base/text.ts'
import type { Reader } from '../database/database.ts'
import { type ImportBase, readFileIdentities } from '../documents/importBases.ts'
import type { Origin } from '../documents/origin.ts'
import type { Analysis } from './analysis.ts'
import type { ImportedFile } from './file.ts'
import { type Identified, keyWithoutNames } from './operationKeys.ts'
import { addressOf, publicAddress, siteOf } from './places/addresses.ts'
import type { CategoryTree, Placed } from './places/categoryTree.ts'

const LONGEST_TITLE = 300

/** What generators write where nobody has named the API. */
const DEFAULT_TITLES = ['openapi definition', 'fastapi', 'api documentation']

export function originOf({
  documentTitle,
  serverUrl,
}: Pick<Analysis, 'documentTitle' | 'serverUrl'>): Origin {
  return {
    apiTitle: cut(documentTitle.trim(), LONGEST_TITLE) || null,
    apiServer: serverUrl,
  }
}

/** Null when it names no API. */
export function ownTitle(title: string | null): string | null {
  const name = title?.trim() ?? ''
  return DEFAULT_TITLES.includes(name.toLowerCase()) ? null : name || null
}

/** What tells to which API a document or draft belongs. */
export interface OfSomeApi extends Origin, ImportBase, Identified, Placed {
  readonly fingerprint: string
  /** When the first file, push or analysis of its API came; null for what a person wrote. */
  readonly apiSince: Time | null
}

type Group<Document> = readonly [Document, ...Document[]]

/** The documents of the API that a file describes, decided once for all that came from one file. */
export function documentsOfApi<Document extends OfSomeApi>(
  database: Reader,
  file: Pick<ImportedFile, 'origin' | 'serverUrl' | 'operations'>,
  documents: readonly Document[],
  tree: CategoryTree,
): ReadonlySet<Document> {
  if (!file.origin) return new Set(documents)
  const likenessTo = comparisonWith(file, file.origin, tree)
  const groups = groupByFile(documents, tree).map((group) => {
    return { group, likeness: likenessTo(group) }
  })
  const groupsThatAre = (wanted: Likeness) =>
    groups.flatMap(({ group, likeness }) => (likeness === wanted ? [group] : []))
  const same = groupsThatAre('SAME')
  const found = groupsThatAre('FOUND')
  const likely = groupsThatAre('LIKELY')
  const elsewhere = groupsThatAre('ELSEWHERE')

  const inFile = new Set(file.operations.map(({ content }) => keyWithoutNames(content)))
  // A person may have corrected the paths that the last file gave.
  const earlier = readFileIdentities(database, [...same, ...likely, ...elsewhere].flat())
  const keysOf = (group: readonly Document[]) =>
    new Set(
      group.map((document) => {
        const before = earlier.get(document.baseId)
        const keyBefore = before && keyWithoutNames(before)
        return keyBefore && inFile.has(keyBefore) ? keyBefore : keyWithoutNames(document)
      }),
    )
  const inSame = keysOf(same.flat())
  const bySince = groupBy(documents, ({ apiSince }) => apiSince)
  const isAlike = (address: 'HERE' | 'ELSEWHERE') => (group: Group<Document>) => {
    // The last file may have named another server for a few documents only.
    const moments = new Set(group.flatMap(({ apiSince }) => apiSince ?? []))
    const ofApi = [...moments].flatMap((since) => bySince.get(since) ?? [])
    const isInFile = sharesMost(keysOf([...group, ...ofApi]), inFile, address)
    // Of a copy for each server, the one at the file's own is meant.
    return isInFile && !sharesMost(keysOf(group), inSame, 'HERE')
  }
  const alike = [...likely.filter(isAlike('HERE')), ...elsewhere.filter(isAlike('ELSEWHERE'))]
  const own = [...same, ...found, ...alike].flat()
  // Only some files of an API may name its title or today's server, and the address of a category may be another's.
  const known = new Set(own.map(({ apiSince }) => apiSince))
  const kin = groups
    .flatMap(({ group, likeness }) => (likeness || group[0].apiServer === null ? group : []))
    .filter(({ apiSince }) => apiSince && known.has(apiSince))
  return new Set([...own, ...kin])
}

/** A document keeps title and server of its file. Several APIs may have one local server: the first import tells. */
function groupByFile<Document extends OfSomeApi>(
  documents: readonly Document[],
  tree: CategoryTree,
): readonly Group<Document>[] {
  const groups = groupBy(documents, (document) => {
    const { apiTitle, apiServer, apiSince, baseId } = document
    const since = publicAddress(apiServer) ? null : (apiSince ?? inheritedAddress(document, tree))
    return JSON.stringify([apiTitle, apiServer, since, baseId === null])
  })
  return [...groups.values()]
}

/** The address that the last file gave its category, else the one at which the team calls it. */
function inheritedAddress(
  { categoryId, baseId }: Placed & Pick<ImportBase, 'baseId'>,
  tree: CategoryTree,
): string | null {
  const source = tree.addressSource(categoryId)
  return (baseId !== null && source?.fileBaseUrl) || (source?.baseUrl ?? null)
}

/**
 * Versions of one API share most of their operations, different services less. One that only grows keeps them all; at
 * another address that says nothing, since many services have the same one or two for their state.
 */
function sharesMost(
  some: ReadonlySet<string>,
  others: ReadonlySet<string>,
  address: 'HERE' | 'ELSEWHERE',
): boolean {
  const shared = [...some].filter((key) => others.has(key)).length
  const [smaller, larger] = [Math.min(some.size, others.size), Math.max(some.size, others.size)]
  const isWhole = shared === (address === 'HERE' ? smaller : larger)
  return shared > 0 && (isWhole || (shared > 2 && shared > smaller / 2))
}

/**
 * LIKELY and ELSEWHERE, at another address of the same owner, when only their operations can tell. FOUND is what no file
 * has described, and so no copy of anything.
 */
type Likeness = 'SAME' | 'FOUND' | 'LIKELY' | 'ELSEWHERE' | null

function comparisonWith(
  { serverUrl, operations }: Pick<ImportedFile, 'serverUrl' | 'operations'>,
  { apiTitle }: Origin,
  tree: CategoryTree,
) {
  const title = ownTitle(apiTitle)
  const servers = [...new Set([serverUrl, ...operations.map((one) => one.serverUrl)])]
  const hosts = servers.map((server) => publicAddress(server)?.host)

  return (group: Group<OfSomeApi>): Likeness => {
    const [{ apiTitle: documentTitle, apiServer, baseId }] = group
    const keepsFile = documentTitle !== null || apiServer !== null
    const addresses = group.map((document) => inheritedAddress(document, tree))
    // People move documents: one that still lies at the file's own address tells more than those elsewhere.
    const isHere = keepsFile && apiServer === null && addresses.includes(serverUrl)
    const inherited = isHere ? serverUrl : (mostCommon(addresses) ?? null)
    if (!keepsFile && baseId === null) {
      const host = publicAddress(inherited)?.host
      return !host || !hosts[0] || hosts.includes(host) ? 'FOUND' : null
    }
    // A public address that a person has set says nothing of a file without one.
    const given = keepsFile && publicAddress(inherited) ? null : inherited
    const address = apiServer ?? given
    const relations = (keepsFile ? [serverUrl] : servers).map((one) => relate(one, address))
    if (relations.includes('SAME')) return 'SAME'
    const otherTitle = ownTitle(documentTitle)
    const areNamed = title !== null && otherTitle !== null
    if (areNamed && title !== otherTitle) return null
    if (relations.includes('OPEN')) return areNamed ? 'SAME' : 'LIKELY'
    // Teams copy one title into all their services, and a port that no category has may change: only operations tell.
    const mayLieApart = areNamed || (given === null && !publicAddress(address))
    const mayHaveMoved = relations.includes('MOVED') || (mayLieApart && relations.includes('APART'))
    return mayHaveMoved ? 'ELSEWHERE' : null
  }
}

/**
 * APART are two services of one host or computer, MOVED is what one owner calls at two hosts, and OPEN what the
 * addresses don't tell.
 */
function relate(one: string | null, other: string | null) {
  if (one === null || other === null) return 'OPEN'
  const [a, b] = [addressOf(one), addressOf(other)]
  const [isPublic, isOtherPublic] = [publicAddress(one) !== null, publicAddress(other) !== null]
  if (isPublic !== isOtherPublic) return 'OPEN'
  if (isPublic && a.host !== b.host) return siteOf(a.host) === siteOf(b.host) ? 'MOVED' : 'FOREIGN'
  if (isPublic && a.path === b.path) return 'SAME'
  if (a.host === b.host) return withoutVersion(a.path) === withoutVersion(b.path) ? 'OPEN' : 'APART'
  return a.host && b.host && portOf(a.host) !== portOf(b.host) ? 'APART' : 'OPEN'
}

const withoutVersion = (path: string) => path.replace(/\/v\d[\w.]*(?=\/|$)/gi, '')

const portOf = (host: string) => /:\d+$/.exec(host)?.[0]
