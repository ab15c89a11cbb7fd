import type { Id } from '../../contract/api/common.ts'
import type { DocumentIdentity } from '../../contract/api/documents.ts'
import type { ImportChangeStatus } from '../../contract/api/imports.ts'
import type { Membership } from '../base/access.ts'
import type { Reader } from '../base/database.ts'
import { groupBy } from '../base/groupBy.ts'
import { documentComparison } from '../documents/changes.ts'
import { CategoryPaths, type Placed } from './categoryPaths.ts'
import type { ImportedFile, SavedOperation } from './file.ts'
import { tidyPath } from './parameters.ts'

/** What describes an operation already. */
interface Known extends Placed {
  readonly method: DocumentIdentity['method']
  readonly endpoint: string
  readonly fingerprint: string
  /** How many people are changing it at the moment. */
  readonly openDraftCount: number
}

export interface ExistingDocument extends Known {
  readonly id: Id
  readonly title: string
  readonly latestVersionNumber: number | null
}

/** A new document that the importer has proposed and nobody approved yet. */
interface ProposedDocument extends Known {
  readonly id: null
}

/** An operation of a file beside what describes the same one. */
export interface ComparedOperation<Existing extends Known = ExistingDocument>
  extends SavedOperation {
  readonly existing: Existing | undefined
  readonly changeStatus: ImportChangeStatus
  readonly changedSections: readonly string[]
}

/** A file beside the workspace that it is imported into. */
export interface Comparison {
  readonly categories: CategoryPaths
  readonly operations: readonly ComparedOperation<ExistingDocument | ProposedDocument>[]
}

export type Importer = Pick<Membership, 'user' | 'member' | 'workspace'>

/** Others propose what they import. */
export const writesOfficially = ({ member }: Importer) => member.role === 'ADMIN'

export function compareFile(database: Reader, importer: Importer, file: ImportedFile): Comparison {
  const documents = readExisting(database, importer.workspace.id)
  const proposed = writesOfficially(importer) ? [] : readProposed(database, importer)
  const categories = new CategoryPaths(database, importer.workspace.id, file, documents)
  return {
    categories,
    operations: compareWith(
      [...documents, ...proposed],
      file.operations,
      (operation) => categories.find(pathOf(operation, file.uncategorizedName)),
      categories.isOfFile,
    ),
  }
}

/**
 * Of several documents for one operation, the one in the category that `targetOf` names comes first. Two operations
 * never share a document, in which one would replace the other.
 */
export function compareWith<Existing extends Known>(
  existingDocuments: readonly Existing[],
  operations: readonly SavedOperation[],
  targetOf: (operation: SavedOperation) => Id | null,
  isOfFile: (document: Existing) => boolean = () => true,
): readonly ComparedOperation<Existing>[] {
  const documents = groupBy(existingDocuments, operationKey)
  const taken = new Set<Existing>()
  return operations.map((operation) => {
    const same = (documents.get(operationKey(operation.content)) ?? []).filter(
      (document) => !taken.has(document) && isOfFile(document),
    )
    const target = same.length > 1 ? targetOf(operation) : null
    const existing = same.find((document) => document.categoryId === target) ?? same[0]
    if (existing) taken.add(existing)
    const changedSections = existing
      ? documentComparison.changedSections(existing.fingerprint, operation.stored().fingerprint)
      : []
    return {
      ...operation,
      existing,
      changedSections,
      changeStatus: statusOf(existing, changedSections),
    }
  })
}

/** Where a new document of the operation will lie. */
export function pathOf({ categoryPath }: SavedOperation, uncategorizedName: string) {
  return categoryPath.length > 0 ? categoryPath : [uncategorizedName]
}

function statusOf(
  existing: Known | undefined,
  changedSections: readonly string[],
): ImportChangeStatus {
  if (changedSections.length === 0) return 'UNCHANGED'
  return existing && existing.openDraftCount > 0 ? 'CONFLICT' : 'CHANGED'
}

/** Names an operation by what a caller sends. */
export function operationKey({ method, endpoint }: Pick<DocumentIdentity, 'method' | 'endpoint'>) {
  return `${method} ${tidyPath(endpoint ?? '')}`
}

export function readExisting(database: Reader, workspaceId: Id): readonly ExistingDocument[] {
  return database.all<ExistingDocument>`
    SELECT id, category_id AS categoryId, method, endpoint, title, fingerprint,
      latest_version_number AS latestVersionNumber, api_title AS apiTitle, api_server AS apiServer,
      (SELECT count(*) FROM drafts WHERE source_id = documents.id AND kind = 'DOCUMENT'
        AND is_open) AS openDraftCount
    FROM documents
    WHERE workspace_id = ${workspaceId} AND method IS NOT NULL AND endpoint IS NOT NULL
    ORDER BY id`
}

function readProposed(
  database: Reader,
  { user, workspace }: Importer,
): readonly ProposedDocument[] {
  return database.all<ProposedDocument>`
    SELECT NULL AS id, category_id AS categoryId, method, endpoint, fingerprint,
      api_title AS apiTitle, api_server AS apiServer, 1 AS openDraftCount
    FROM drafts
    WHERE workspace_id = ${workspace.id} AND author_user_id = ${user.id} AND kind = 'DOCUMENT'
      AND source_id IS NULL AND is_open AND method IS NOT NULL AND endpoint IS NOT NULL
    ORDER BY id`
}
