import type { Id } from '../../contract/api/common.ts'
import type {
  ImportChangeStatus,
  ImportOperation,
  ImportPreview,
} from '../../contract/api/imports.ts'
import type { Reader } from '../base/database.ts'
import { groupBy } from '../base/groupBy.ts'
import { documentComparison } from '../documents/changes.ts'
import { pathKey } from './analysis.ts'
import { CategoryPaths } from './categoryPaths.ts'
import type { PreparedImport, PreparedOperation } from './prepare.ts'

interface ExistingDocument {
  readonly id: Id
  readonly categoryId: Id | null
  readonly method: string
  readonly endpoint: string
  readonly fingerprint: string
  /** How many people are changing it at the moment. */
  readonly openDraftCount: number
}

/** An operation of a file beside the document that describes the same one. */
export interface ComparedOperation extends PreparedOperation {
  readonly existing: ExistingDocument | undefined
  readonly changeStatus: ImportChangeStatus
  readonly changedSections: readonly string[]
}

export function compareOperations(
  database: Reader,
  workspaceId: Id,
  { operations, uncategorizedName }: PreparedImport,
): readonly ComparedOperation[] {
  const categories = new CategoryPaths(database, workspaceId)
  const documents = groupBy(readExisting(database, workspaceId), operationKey)
  return operations.map((operation) => {
    const target = categories.find(pathOf(operation, uncategorizedName))
    const same = documents.get(operationKey(operation.item)) ?? []
    const existing = same.find((document) => document.categoryId === target) ?? same[0]
    const changedSections = existing
      ? documentComparison.changedSections(existing.fingerprint, operation.fingerprint)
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
export function pathOf({ categoryPath }: PreparedOperation, uncategorizedName: string) {
  return categoryPath.length > 0 ? categoryPath : [uncategorizedName]
}

function statusOf(
  existing: ExistingDocument | undefined,
  changedSections: readonly string[],
): ImportChangeStatus {
  if (changedSections.length === 0) return 'UNCHANGED'
  return existing && existing.openDraftCount > 0 ? 'CONFLICT' : 'CHANGED'
}

const operationKey = ({ method, endpoint }: { method: string; endpoint: string }) =>
  `${method} ${endpoint.trim()}`

function readExisting(database: Reader, workspaceId: Id): readonly ExistingDocument[] {
  return database.all<ExistingDocument>`
    SELECT id, category_id AS categoryId, method, endpoint, fingerprint,
      (SELECT count(*) FROM drafts WHERE source_id = documents.id AND kind = 'DOCUMENT'
        AND status <> 'MERGED') AS openDraftCount
    FROM documents
    WHERE workspace_id = ${workspaceId} AND method IS NOT NULL AND endpoint IS NOT NULL
    ORDER BY id`
}

/** Shows what an import would do. Only OpenAPI files change documents that are there. */
export function previewOf(
  prepared: PreparedImport,
  compared: readonly ComparedOperation[],
  updatesDuplicates: boolean,
): ImportPreview {
  const rows = compared.map((operation, index) => ({
    path: pathKey(operation.categoryPath),
    changeStatus: operation.existing && operation.changeStatus,
    row: {
      operationKey: `${index}:${operationKey(operation.item)}`,
      ...operation.item,
      duplicate: operation.existing !== undefined,
      ...(updatesDuplicates &&
        operation.existing && {
          changeStatus: operation.changeStatus,
          changedSections: operation.changedSections,
        }),
    } satisfies ImportOperation,
  }))
  const byPath = groupBy(rows, ({ path }) => path)
  const operationsIn = (path: string) => (byPath.get(path) ?? []).map(({ row }) => row)
  const count = (status: ImportChangeStatus) =>
    rows.filter(({ changeStatus }) => changeStatus === status).length
  const { detectedFormat, documentTitle, version, serverUrl, categories, warnings } = prepared
  return {
    detectedFormat,
    documentTitle,
    version,
    serverUrl,
    totalOperationCount: rows.length,
    duplicateOperationCount: rows.filter(({ row }) => row.duplicate).length,
    ...(updatesDuplicates && {
      changedDuplicateCount: count('CHANGED'),
      unchangedDuplicateCount: count('UNCHANGED'),
      conflictDuplicateCount: count('CONFLICT'),
    }),
    categories: categories.flatMap(({ path, description }) => {
      const operations = operationsIn(pathKey(path))
      if (operations.length === 0) return []
      return {
        name: path.join(' / '),
        description: description || null,
        operationCount: operations.length,
        operations,
      }
    }),
    uncategorizedOperations: operationsIn(pathKey([])),
    warnings,
  }
}
