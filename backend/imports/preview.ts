import type {
  ImportChangeStatus,
  ImportOperation,
  ImportPreview,
} from '../../contract/api/imports.ts'
import { groupBy } from '../../contract/groupBy.ts'
import { pathKey } from './analysis.ts'
import type { Comparison, PlacedOperation } from './compare.ts'
import type { ImportedFile } from './file.ts'
import { operationKey } from './operationKeys.ts'
import { namesOfPlace, type Place } from './places/placement.ts'
import { type Warning, Warnings } from './warnings.ts'

/** Shows what an import would do. Only OpenAPI files change documents that are there. */
export function previewOf(file: ImportedFile, comparison: Comparison): ImportPreview {
  const { updatesDocuments, tree, operations } = comparison
  const shown = operations.map((operation, index) => {
    const name = shownName(file, namesOfPlace(tree, operation.place))
    const isRepeated = comparison.repeated.has(operationKey(operation.content))
    return { name, place: operation.place, row: describe(operation, index, isRepeated) }
  })
  const rows = shown.map(({ row }) => row)
  const byCategory = groupBy(shown, ({ name }) => name)
  const count = (status: ImportChangeStatus) =>
    rows.filter(({ changeStatus }) => changeStatus === status).length
  // Of a category that the import makes: one that is there keeps its own guide.
  const descriptions = new Map(file.categories.map((one) => [pathKey(one.path), one.plainText]))
  const descriptionAt = ({ missing }: Place) =>
    descriptions.get(pathKey(missing.at(-1)?.path ?? [])) || null
  const { detectedFormat, documentTitle, version, serverUrl } = file
  const warnings = new Warnings()
  for (const { kind, place } of findChanges(file, comparison)) warnings.add(kind, place)
  return {
    detectedFormat,
    documentTitle,
    version,
    serverUrl,
    totalOperationCount: rows.length,
    duplicateOperationCount: rows.filter(({ duplicate }) => duplicate).length,
    ...(updatesDocuments && {
      changedDuplicateCount: count('CHANGED'),
      unchangedDuplicateCount: count('UNCHANGED'),
      conflictDuplicateCount: count('CONFLICT'),
    }),
    changedCategoryCount: comparison.addressChanges.changed.length,
    categories: [...byCategory].flatMap(([name, group]) =>
      name === null
        ? []
        : {
            name,
            description: descriptionAt(group[0].place),
            operationCount: group.length,
            operations: group.map(({ row }) => row),
          },
    ),
    uncategorizedOperations: (byCategory.get(null) ?? []).map(({ row }) => row),
    // What people lose comes first: a large file has long lists of what it can't bring.
    warnings: [...warnings.texts(), ...file.warnings.texts()],
  }
}

/** Null for what the preview lists without a category. */
function shownName({ uncategorizedName }: ImportedFile, names: readonly string[]): string | null {
  const name = names.join(' / ')
  return name === '' || name === uncategorizedName ? null : name
}

const KEPT_ADDRESS = {
  nothing: 'keptAddress',
  readers: 'publishedAddress',
  otherApi: 'sharedAddress',
} as const

/** What changes in the workspace beside documents, and what stays although the file says something else. */
export function findChanges(
  file: ImportedFile,
  { tree, operations, addressChanges, unreached, gone }: Comparison,
): readonly Warning[] {
  return [
    ...addressChanges.changed.map(({ place }) => ({ kind: 'changedAddress', place }) as const),
    ...addressChanges.kept.map(({ place, sharedWith }) => {
      return { kind: KEPT_ADDRESS[sharedWith ?? 'nothing'], place }
    }),
    ...unreached.flatMap((place) => {
      const name = shownName(file, namesOfPlace(tree, place))
      return name === null ? [] : ({ kind: 'missingCategory', place: name } as const)
    }),
    ...operations.filter(replacesEdits).map(({ content }) => {
      return { kind: 'replacedEdit', place: operationKey(content) } as const
    }),
    ...gone.map((document) => ({ kind: 'gone', place: operationKey(document) }) as const),
  ]
}

function replacesEdits({ outcome }: PlacedOperation): boolean {
  return outcome?.changeStatus === 'CHANGED' && outcome.replacedSections.length > 0
}

function describe(
  { content, existing, outcome }: PlacedOperation,
  index: number,
  isRepeated: boolean,
): ImportOperation {
  return {
    operationKey: `${index}:${operationKey(content)}`,
    method: content.method ?? 'GET',
    endpoint: content.endpoint ?? '',
    title: content.title,
    requestBodyFormat: content.requestBodyFormat,
    responseBodyFormat: content.responseBodyFormat,
    parameterCount: content.pathParameters.length + content.queryParameters.length,
    headerCount: content.headers.length,
    errorResponseCount: content.errorResponses.length,
    duplicate: isRepeated || existing !== undefined,
    ...(existing && {
      changeStatus: outcome?.changeStatus ?? 'UNCHANGED',
      changedSections: outcome?.changedSections ?? [],
    }),
  }
}
