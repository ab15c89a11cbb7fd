import type { Id } from '../../contract/api/common.ts'
import type { DocumentIdentity } from '../../contract/api/documents.ts'
import { groupBy } from '../base/groupBy.ts'
import type { Reader } from '../database/database.ts'
import type { Membership } from '../http/access.ts'
import type { ImportedFile, ImportFormat, SavedOperation } from './file.ts'
import { type Described, type Outcome, outcomeOf, type Source } from './outcome.ts'
import { tidyPath } from './parameters.ts'
import {
  type AddressChanges,
  findAddressChanges,
  NO_ADDRESS_CHANGES,
} from './places/addressChanges.ts'
import { CategoryAddresses } from './places/categoryAddresses.ts'
import { CategoryPaths, type Placed } from './places/categoryPaths.ts'
import { CategoryTree } from './places/categoryTree.ts'

/** What describes an operation already. */
interface Known extends Described, Placed {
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

/** An operation of a file beside what describes the same one. */
interface PairedOperation<Existing extends Known> extends SavedOperation {
  readonly existing: Existing | undefined
}

export interface ComparedOperation<Existing extends Known = ExistingDocument>
  extends PairedOperation<Existing> {
  /** What becomes of that document; null when it stays as it is. */
  readonly outcome: Outcome | null
}

/** A file beside the workspace that it is imported into. */
export interface Comparison {
  /** A collection only adds documents, an OpenAPI file also changes those that are there. */
  readonly updatesDocuments: boolean
  readonly categories: CategoryPaths
  readonly addresses: CategoryAddresses
  readonly addressChanges: AddressChanges
  readonly operations: readonly ComparedOperation<ExistingDocument | ProposedDocument>[]
  /** Documents of the same API that the file no longer describes. They stay. */
  readonly gone: readonly ExistingDocument[]
}

export type Importer = Pick<Membership, 'user' | 'member' | 'workspace'>

/** Others propose what they import. */
export const writesOfficially = ({ member }: Importer) => member.role === 'ADMIN'

export function compareFile(
  database: Reader,
  importer: Importer,
  file: ImportedFile,
  format: ImportFormat,
): Comparison {
  const workspaceId = importer.workspace.id
  const documents = readExisting(database, workspaceId)
  const isOfficial = writesOfficially(importer)
  const proposed = isOfficial ? [] : readProposed(database, importer)
  const tree = new CategoryTree(database, workspaceId)
  const categories = new CategoryPaths(tree, file, documents)
  const paired = pairOperations(
    [...documents, ...proposed],
    file.operations,
    (operation) => categories.find(categories.pathInFile(operation))?.id ?? null,
    categories.isOfFile,
  )
  const source = {
    isAnalysis: file.origin === null,
    proposerId: isOfficial ? null : importer.user.id,
  }
  const updatesDocuments = format === 'OPENAPI'
  const addresses = new CategoryAddresses(file, tree, categories, paired)
  const places = { id: workspaceId, tree, categories, addresses, documents }
  return {
    updatesDocuments,
    categories,
    addresses,
    addressChanges: file.origin
      ? findAddressChanges(database, places, paired, { updatesDocuments, isOfficial })
      : NO_ADDRESS_CHANGES,
    gone: updatesDocuments ? findGone(file, documents, paired).filter(categories.isOfFile) : [],
    operations: updatesDocuments
      ? withOutcomes(database, paired, source)
      : paired.map((operation) => ({ ...operation, outcome: null })),
  }
}

/**
 * Of several documents for one operation, the one in the category that `targetOf` names comes first, then the first in
 * the list. Two operations never share a document, in which one would replace the other.
 */
export function pairOperations<Existing extends Known>(
  documents: readonly Existing[],
  operations: readonly SavedOperation[],
  targetOf: (operation: SavedOperation) => Id | null | undefined,
  isOfFile: (document: Existing) => boolean = () => true,
): readonly PairedOperation<Existing>[] {
  const found = new Map<SavedOperation, Existing>()
  const pairBy = (keyOf: typeof operationKey) => {
    const taken = new Set(found.values())
    const free = documents.filter((document) => !taken.has(document) && isOfFile(document))
    // Thousands may have one key, so what is taken leaves its group.
    const freeByKey = new Map(
      [...groupBy(free, keyOf)].map(([key, group]) => [key, new Set(group)]),
    )
    for (const operation of operations) {
      const same = freeByKey.get(keyOf(operation.content))
      if (!same || found.has(operation)) continue
      const target = same.size > 1 ? targetOf(operation) : undefined
      const [first] = same
      const existing = [...same].find(({ categoryId }) => categoryId === target) ?? first
      if (!existing) continue
      found.set(operation, existing)
      same.delete(existing)
    }
  }
  pairBy(operationKey)
  // Only then, so that a renamed placeholder takes no document from an operation that kept its path.
  if (found.size < operations.length) pairBy(keyWithoutNames)
  return operations.map((operation) => ({ ...operation, existing: found.get(operation) }))
}

export function withOutcomes<Existing extends Known>(
  database: Reader,
  operations: readonly PairedOperation<Existing>[],
  source: Source,
): readonly ComparedOperation<Existing>[] {
  return operations.map((operation) => ({
    ...operation,
    outcome: operation.existing
      ? outcomeOf(database, operation.existing, operation.stored(), source)
      : null,
  }))
}

/** What had another title is no earlier version of the file, but another part of the API. */
function findGone(
  { origin }: ImportedFile,
  documents: readonly ExistingDocument[],
  operations: readonly PairedOperation<Known>[],
): readonly ExistingDocument[] {
  const title = origin?.apiTitle ?? null
  if (title === null) return []
  const found = new Set(operations.map(({ existing }) => existing))
  const described = new Set(operations.map(({ content }) => operationKey(content)))
  return documents.filter(
    (one) => one.apiTitle === title && !found.has(one) && !described.has(operationKey(one)),
  )
}

/** Names an operation by what a caller sends. */
export function operationKey({ method, endpoint }: Pick<DocumentIdentity, 'method' | 'endpoint'>) {
  return `${method} ${tidyPath(endpoint ?? '')}`
}

/** Callers send the same whatever a placeholder is called. */
const keyWithoutNames: typeof operationKey = (operation) =>
  operationKey(operation).replace(/\{[^{}]*\}/g, '{}')

export function readExisting(database: Reader, workspaceId: Id): readonly ExistingDocument[] {
  return database.all<ExistingDocument>`
    SELECT documents.id, NULL AS draftId, category_id AS categoryId, method, endpoint, title,
      documents.fingerprint, latest_version_number AS latestVersionNumber, api_title AS apiTitle,
      api_server AS apiServer, base.id AS baseId, base.fingerprint AS baseFingerprint,
      reading AS baseReading,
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
      base.fingerprint AS baseFingerprint, reading AS baseReading, 1 AS openDraftCount
    FROM drafts LEFT JOIN import_bases AS base ON draft_id = drafts.id
    WHERE workspace_id = ${workspace.id} AND author_user_id = ${user.id} AND kind = 'DOCUMENT'
      AND source_id IS NULL AND is_open AND method IS NOT NULL AND endpoint IS NOT NULL
    ORDER BY drafts.id`
}
