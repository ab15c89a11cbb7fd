import type {
  ImportChangeStatus,
  ImportOperation,
  ImportPreview,
} from '../../contract/api/imports.ts'
import { groupBy } from '../base/groupBy.ts'
import { type ImportedOperation, pathKey } from './analysis.ts'
import { type Comparison, operationKey } from './compare.ts'
import type { ImportedFile } from './file.ts'
import { Warnings } from './warnings.ts'

/** Shows what an import would do. Only OpenAPI files change documents that are there. */
export function previewOf(file: ImportedFile, comparison: Comparison): ImportPreview {
  const { updatesDocuments, categories: places, operations: compared } = comparison
  // A collection may repeat a request, of which each becomes a document of its own.
  const known = new Set(
    compared.flatMap(({ existing, content }) => (existing ? operationKey(content) : [])),
  )
  const rows = compared.map((operation, index) => ({
    path: shownPath(operation, comparison),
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
  const byPath = groupBy(rows, ({ path }) => pathKey(path))
  const operationsIn = (path: string) => (byPath.get(path) ?? []).map(({ row }) => row)
  const count = (status: ImportChangeStatus) =>
    rows.filter(({ row }) => row.changeStatus === status).length
  const { detectedFormat, documentTitle, version, serverUrl, categories, warnings } = file
  const named = new Set([[], ...categories.map(({ path }) => path)].map(pathKey))
  // Those of a server: the file doesn't name them.
  const unnamed = [...byPath].flatMap(([key, [{ path }]]) =>
    named.has(key) ? [] : { path, plainText: '' },
  )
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
    changedCategoryCount: comparison.addressChanges.changed.length,
    categories: [...categories, ...unnamed].flatMap(({ path, plainText }) => {
      const operations = operationsIn(pathKey(path))
      if (operations.length === 0) return []
      return {
        name: places.namesOf(path).join(' / '),
        description: plainText || null,
        operationCount: operations.length,
        operations,
      }
    }),
    uncategorizedOperations: operationsIn(pathKey([])),
    // What people lose comes first: a large file has long lists of what it can't bring.
    warnings: [...warningsAbout(comparison), ...warnings],
  }
}

/** Where an operation will be found, with the names of the file. Documents that are there stay where they are. */
function shownPath(
  operation: Comparison['operations'][number],
  { updatesDocuments, categories, addresses }: Comparison,
): readonly string[] {
  const { categoryPath, existing } = operation
  if (updatesDocuments && existing) return categoryPath
  const path = addresses.pathOf(operation)
  return path.length > categories.pathInFile(operation).length ? path : categoryPath
}

const KEPT_ADDRESS = {
  nothing: 'keptAddress',
  readers: 'publishedAddress',
  otherApi: 'sharedAddress',
} as const

/** What changes in the workspace beside documents, and what stays although the file says something else. */
function warningsAbout({ operations, addressChanges, gone }: Comparison) {
  const warnings = new Warnings()
  for (const { place } of addressChanges.changed) warnings.add('changedAddress', place)
  for (const { place, sharedWith } of addressChanges.kept) {
    warnings.add(KEPT_ADDRESS[sharedWith ?? 'nothing'], place)
  }
  for (const operation of operations) {
    if (replacesEdits(operation)) warnings.add('replacedEdit', operationKey(operation.content))
  }
  for (const document of gone) warnings.add('gone', operationKey(document))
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
