import type { Id } from '../../contract/api/common.ts'
import type { DocumentIdentity } from '../../contract/api/documents.ts'
import { groupBy } from '../../contract/groupBy.ts'
import type { Reader } from '../database/database.ts'
import { readFileIdentities } from '../documents/importBases.ts'
import type { Membership } from '../http/access.ts'
import type { ImportedFile, ImportFormat, SavedOperation } from './file.ts'
import { type Identified, keyWithoutNames, operationKey } from './operationKeys.ts'
import { type Described, type Outcome, outcomeOf, type Source } from './outcome.ts'
import {
  type AddressChanges,
  findAddressChanges,
  NO_ADDRESS_CHANGES,
} from './places/addressChanges.ts'
import { CategoryTree } from './places/categoryTree.ts'
import { findPlaces, type Place, placeIn } from './places/placement.ts'
import { documentsOfApi, type OfSomeApi } from './sameApi.ts'
import { storedAfterLast } from './splitFiles.ts'

/** What describes an operation already. */
interface Known extends Described, OfSomeApi {
  readonly method: DocumentIdentity['method']
  readonly endpoint: string
}

export interface ExistingDocument extends Known {
  readonly id: Id
  readonly draftId: null
  readonly title: string
  readonly latestVersionNumber: number | null
}

/** A new document that the importer has proposed and nobody approved yet. */
interface ProposedDocument extends Known {
  readonly id: null
  readonly draftId: Id
}

export type FoundDocument = ExistingDocument | ProposedDocument

/** An operation of a file beside what describes the same one. */
type Paired<Operation, Existing extends Known> = Operation & {
  readonly existing: Existing | undefined
}

type PairedOperation<Existing extends Known> = Paired<SavedOperation, Existing>

export interface ComparedOperation<Existing extends Known = ExistingDocument>
  extends PairedOperation<Existing> {
  /** What becomes of that document; null when it stays as it is. */
  readonly outcome: Outcome | null
}

export interface PlacedOperation extends ComparedOperation<FoundDocument> {
  readonly place: Place
}

/** A file beside the workspace that it is imported into. */
export interface Comparison {
  /** A collection only adds documents, an OpenAPI file also changes those that are there. */
  readonly updatesDocuments: boolean
  /** Who only proposes documents makes no categories. */
  readonly isOfficial: boolean
  readonly tree: CategoryTree
  /** The documents of the API that the file describes. */
  readonly ofApi: ReadonlySet<FoundDocument>
  readonly addressChanges: AddressChanges
  readonly operations: readonly PlacedOperation[]
  /** The keys of those that a collection adds although something describes them. */
  readonly repeated: ReadonlySet<string>
  /** Where proposals would lie if an administrator had made the categories. */
  readonly unreached: readonly Place[]
  /** Documents of the same API that the file no longer describes. They stay. */
  readonly gone: readonly FoundDocument[]
}

export type Importer = Pick<Membership, 'user' | 'member' | 'workspace'>

export function compareFile(
  database: Reader,
  importer: Importer,
  file: ImportedFile,
  format: ImportFormat,
): Comparison {
  const workspaceId = importer.workspace.id
  // Others propose what they import.
  const isOfficial = importer.member.role === 'ADMIN'
  const updatesDocuments = format === 'OPENAPI'
  const tree = new CategoryTree(database, workspaceId)
  const documents = readExisting(database, workspaceId)
  const known = [...documents, ...(isOfficial ? [] : readProposed(database, importer))]
  const ofApi = documentsOfApi(database, file, known, tree)
  const own = [...ofApi]
  const others = known.filter((one) => !ofApi.has(one))
  const paired = pairOperations(database, own, file.operations)
  const compared = updatesDocuments
    ? withOutcomes(database, paired, {
        isAnalysis: file.origin === null,
        proposerId: isOfficial ? null : importer.user.id,
      })
    : paired.map((operation) => ({ ...operation, existing: undefined, outcome: null }))
  const placeOf = findPlaces(file, tree, { own, others }, paired)
  const placed = compared.map((operation): PlacedOperation => {
    const { existing } = operation
    const place = existing ? placeIn(tree.get(existing.categoryId)) : placeOf(operation)
    return { ...operation, place }
  })
  const isReached = ({ place }: PlacedOperation) => isOfficial || place.missing.length === 0
  const operations = placed.map((one) => (isReached(one) ? one : { ...one, place: AT_NO_PLACE }))
  return {
    updatesDocuments,
    isOfficial,
    tree,
    ofApi,
    operations,
    repeated: updatesDocuments ? new Set() : keysOfKnown(paired),
    unreached: placed.filter((one) => !isReached(one)).map(({ place }) => place),
    addressChanges: file.origin
      ? findAddressChanges(
          database,
          { id: workspaceId, tree, others },
          { serverUrl: file.serverUrl, operations },
          isOfficial ? 'IMPORT' : 'PROPOSAL',
        )
      : NO_ADDRESS_CHANGES,
    gone: updatesDocuments ? findGone(file, own, operations) : [],
  }
}

const AT_NO_PLACE = placeIn(undefined)

/** A collection may repeat a request, of which each becomes a document of its own. */
function keysOfKnown(operations: readonly PairedOperation<Known>[]): ReadonlySet<string> {
  const known = operations.filter(({ existing }) => existing)
  return new Set(known.map(({ content }) => operationKey(content)))
}

/**
 * Of several documents for one operation the first in the list. Two operations never share a document, in which one
 * would replace the other.
 */
export function pairOperations<
  Existing extends Known,
  Operation extends { readonly content: Identified },
>(
  database: Reader,
  documents: readonly Existing[],
  operations: readonly Operation[],
): readonly Paired<Operation, Existing>[] {
  const found = new Map<Operation, Existing>()
  const free = new Set(documents)
  const pairBy = (
    keyOf: (operation: Identified) => string,
    identityOf: (document: Existing) => Identified | undefined = (document) => document,
  ) => {
    const freeByKey = groupBy([...free], (document) => {
      const identity = identityOf(document)
      return identity && keyOf(identity)
    })
    const next = new Map<string, number>()
    for (const operation of operations) {
      if (found.has(operation)) continue
      const key = keyOf(operation.content)
      const index = next.get(key) ?? 0
      const existing = freeByKey.get(key)?.[index]
      if (!existing) continue
      next.set(key, index + 1)
      found.set(operation, existing)
      free.delete(existing)
    }
  }
  pairBy(operationKey)
  // Only then, so that a renamed placeholder takes no document from an operation that kept its path.
  if (found.size < operations.length) pairBy(keyWithoutNames)
  // A person may have corrected the path that the last file gave.
  if (found.size < operations.length) {
    const inFile = readFileIdentities(database, [...free])
    pairBy(keyWithoutNames, ({ baseId }) => inFile.get(baseId))
  }
  return operations.map((operation) => ({ ...operation, existing: found.get(operation) }))
}

export function withOutcomes<Existing extends Known>(
  database: Reader,
  operations: readonly PairedOperation<Existing>[],
  source: Source,
): readonly ComparedOperation<Existing>[] {
  return operations.map((operation) => {
    const { existing } = operation
    if (!existing) return { ...operation, outcome: null }
    const stored = storedAfterLast(database, operation, existing)
    const outcome = outcomeOf(database, existing, stored, source)
    return { ...operation, stored: () => stored, outcome }
  })
}

/** What had another title is no earlier version of the file, but another part of the API. */
function findGone(
  { origin, unreadPaths = [] }: ImportedFile,
  documents: readonly FoundDocument[],
  operations: readonly PairedOperation<Known>[],
): readonly FoundDocument[] {
  const title = origin?.apiTitle ?? null
  if (title === null) return []
  const found = new Set(operations.map(({ existing }) => existing))
  const described = new Set(operations.map(({ content }) => operationKey(content)))
  const unread = new Set(unreadPaths)
  return documents.filter(
    (one) =>
      one.id !== null &&
      one.apiTitle === title &&
      !unread.has(one.endpoint) &&
      !found.has(one) &&
      !described.has(operationKey(one)),
  )
}

export function readExisting(database: Reader, workspaceId: Id): readonly ExistingDocument[] {
  return database.all<ExistingDocument>`
    SELECT documents.id, NULL AS draftId, category_id AS categoryId, method, endpoint, title,
      documents.fingerprint, latest_version_number AS latestVersionNumber, api_title AS apiTitle,
      api_server AS apiServer, base.id AS baseId, base.fingerprint AS baseFingerprint,
      reading AS baseReading, api_id AS apiId,
      (SELECT count(*) FROM drafts WHERE source_id = documents.id AND kind = 'DOCUMENT'
        AND is_open) AS openDraftCount
    FROM documents LEFT JOIN import_bases AS base ON document_id = documents.id
    WHERE workspace_id = ${workspaceId} AND method IS NOT NULL AND endpoint IS NOT NULL
    ORDER BY documents.id`
}

function readProposed(
  database: Reader,
  { user, workspace }: Importer,
): readonly ProposedDocument[] {
  return database.all<ProposedDocument>`
    SELECT NULL AS id, drafts.id AS draftId, category_id AS categoryId, method, endpoint,
      drafts.fingerprint, api_title AS apiTitle, api_server AS apiServer, base.id AS baseId,
      base.fingerprint AS baseFingerprint, reading AS baseReading, api_id AS apiId,
      1 AS openDraftCount
    FROM drafts LEFT JOIN import_bases AS base ON draft_id = drafts.id
    WHERE workspace_id = ${workspace.id} AND author_user_id = ${user.id} AND kind = 'DOCUMENT'
      AND source_id IS NULL AND is_open AND method IS NOT NULL AND endpoint IS NOT NULL
    ORDER BY drafts.id`
}
