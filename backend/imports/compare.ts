import type { Id } from '../../contract/api/common.ts'
import type { DocumentIdentity } from '../../contract/api/documents.ts'
import type { ImportChangeStatus } from '../../contract/api/imports.ts'
import type { Reader } from '../base/database.ts'
import { groupBy } from '../base/groupBy.ts'
import { documentComparison } from '../documents/changes.ts'
import { CategoryPaths } from './categoryPaths.ts'
import type { ImportedFile, SavedOperation } from './file.ts'

export interface ExistingDocument {
  readonly id: Id
  readonly categoryId: Id | null
  readonly method: DocumentIdentity['method']
  readonly endpoint: string
  readonly title: string
  readonly latestVersionNumber: number | null
  readonly fingerprint: string
  /** How many people are changing it at the moment. */
  readonly openDraftCount: number
}

/** An operation of a file beside the document that describes the same one. */
export interface ComparedOperation extends SavedOperation {
  readonly existing: ExistingDocument | undefined
  readonly changeStatus: ImportChangeStatus
  readonly changedSections: readonly string[]
}

export function compareOperations(
  database: Reader,
  workspaceId: Id,
  { operations, uncategorizedName }: ImportedFile,
): readonly ComparedOperation[] {
  const categories = new CategoryPaths(database, workspaceId)
  return compareWith(readExisting(database, workspaceId), operations, (operation) =>
    categories.find(pathOf(operation, uncategorizedName)),
  )
}

/** Of several documents for one operation, the one in the category that `targetOf` names comes first. */
export function compareWith(
  existingDocuments: readonly ExistingDocument[],
  operations: readonly SavedOperation[],
  targetOf: (operation: SavedOperation) => Id | null,
): readonly ComparedOperation[] {
  const documents = groupBy(existingDocuments, operationKey)
  return operations.map((operation) => {
    const target = targetOf(operation)
    const same = documents.get(operationKey(operation.content)) ?? []
    const existing = same.find((document) => document.categoryId === target) ?? same[0]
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
  existing: ExistingDocument | undefined,
  changedSections: readonly string[],
): ImportChangeStatus {
  if (changedSections.length === 0) return 'UNCHANGED'
  return existing && existing.openDraftCount > 0 ? 'CONFLICT' : 'CHANGED'
}

/** Names an operation by what a caller sends. */
export function operationKey({ method, endpoint }: Pick<DocumentIdentity, 'method' | 'endpoint'>) {
  return `${method} ${endpoint?.trim()}`
}

export function readExisting(database: Reader, workspaceId: Id): readonly ExistingDocument[] {
  return database.all<ExistingDocument>`
    SELECT id, category_id AS categoryId, method, endpoint, title, fingerprint,
      latest_version_number AS latestVersionNumber,
      (SELECT count(*) FROM drafts WHERE source_id = documents.id AND kind = 'DOCUMENT'
        AND is_open) AS openDraftCount
    FROM documents
    WHERE workspace_id = ${workspaceId} AND method IS NOT NULL AND endpoint IS NOT NULL
    ORDER BY id`
}
