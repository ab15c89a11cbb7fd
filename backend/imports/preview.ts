import type {
  ImportChangeStatus,
  ImportOperation,
  ImportPreview,
} from '../../contract/api/imports.ts'
import { groupBy } from '../base/groupBy.ts'
import { type ImportedOperation, pathKey } from './analysis.ts'
import { type Comparison, operationKey, pathOf } from './compare.ts'
import type { ImportedFile } from './file.ts'
import { Warnings } from './warnings.ts'

/** Shows what an import would do. Only OpenAPI files change documents that are there. */
export function previewOf(
  file: ImportedFile,
  { updatesDocuments, categories: places, operations: compared }: Comparison,
): ImportPreview {
  // A collection may repeat a request, of which each becomes a document of its own.
  const known = new Set(
    compared.flatMap(({ existing, content }) => (existing ? operationKey(content) : [])),
  )
  const rows = compared.map((operation, index) => ({
    path: pathKey(operation.categoryPath),
    row: {
      operationKey: `${index}:${operationKey(operation.content)}`,
      ...describe(operation.content),
      duplicate: updatesDocuments
        ? operation.existing !== undefined
        : known.has(operationKey(operation.content)),
      ...(updatesDocuments &&
        operation.existing && {
          changeStatus: operation.outcome?.changeStatus ?? 'UNCHANGED',
          changedSections: operation.outcome?.changedSections ?? [],
        }),
    } satisfies ImportOperation,
  }))
  const byPath = groupBy(rows, ({ path }) => path)
  const operationsIn = (path: string) => (byPath.get(path) ?? []).map(({ row }) => row)
  const count = (status: ImportChangeStatus) =>
    rows.filter(({ row }) => row.changeStatus === status).length
  const { detectedFormat, documentTitle, version, serverUrl, categories, warnings } = file
  return {
    detectedFormat,
    documentTitle,
    version,
    serverUrl,
    totalOperationCount: rows.length,
    duplicateOperationCount: rows.filter(({ row }) => row.duplicate).length,
    ...(updatesDocuments && {
      changedDuplicateCount: count('CHANGED'),
      unchangedDuplicateCount: count('UNCHANGED'),
      conflictDuplicateCount: count('CONFLICT'),
    }),
    categories: categories.flatMap(({ path, description }) => {
      const operations = operationsIn(pathKey(path))
      if (operations.length === 0) return []
      return {
        name: places.namesOf(path).join(' / '),
        description: description || null,
        operationCount: operations.length,
        operations,
      }
    }),
    uncategorizedOperations: operationsIn(pathKey([])),
    // What people lose comes first: a large file has long lists of what it can't bring.
    warnings: [...warningsAbout(file, places, compared), ...warnings],
  }
}

/** What the workspace keeps or loses. */
function warningsAbout(
  { uncategorizedName }: ImportedFile,
  places: Comparison['categories'],
  operations: Comparison['operations'],
) {
  const warnings = new Warnings()
  for (const operation of operations) {
    const path = pathOf(operation, uncategorizedName)
    if (places.keepsAddress(path)) warnings.add('keptAddress', places.namesOf(path)[0] ?? '')
    if (replacesEdits(operation)) warnings.add('replacedEdit', operationKey(operation.content))
  }
  return warnings.texts()
}

function replacesEdits({ outcome }: Comparison['operations'][number]): boolean {
  return outcome?.changeStatus === 'CHANGED' && outcome.replacedSections.length > 0
}

function describe(content: ImportedOperation['content']) {
  return {
    method: content.method ?? 'GET',
    endpoint: content.endpoint ?? '',
    title: content.title,
    requestBodyFormat: content.requestBodyFormat,
    responseBodyFormat: content.responseBodyFormat,
    parameterCount: content.pathParameters.length + content.queryParameters.length,
    headerCount: content.headers.length,
    errorResponseCount: content.errorResponses.length,
  }
}
