/*
 * Turns a parsed bundle into the preview of its import, with no calls to the server. Each document
 * of the bundle becomes a row that is checked against the workspace's documents, and each category
 * is checked by its path against the existing ones. The totals and warnings are then counted from
 * these rows and flags, so they agree with the lists shown.
 */
import type { DocumentSummary } from '../../../../contract/api/documents.ts'
import type {
  ImportCategory,
  ImportOperation,
  ImportPreview,
} from '../../../../contract/api/imports.ts'
import { compareInKorean } from '../../../core/display/koreanOrder.ts'
import { translate } from '../../../core/language/translate.ts'
import { type CategoryPlace, categoryPathIndex, categoryPathKey } from './categoryPaths.ts'
import type { ExportBundle, ExportCategory, ExportDocument } from './exportBundle.ts'

interface ImportDestination {
  readonly existingDocuments: readonly Pick<DocumentSummary, 'method' | 'endpoint'>[]
  readonly existingCategories: readonly CategoryPlace[]
}

/** What an import of the bundle will do to the workspace, before anything is written. */
export function analyzeExportBundleImport(
  bundle: ExportBundle,
  { existingDocuments, existingCategories }: ImportDestination,
): ImportPreview {
  // A document without a method or an endpoint yields an empty array, which flatMap drops, so it
  // can't match anything.
  const existingOperations = new Set(
    existingDocuments.flatMap(({ method, endpoint }) =>
      method !== null && endpoint !== null ? operationKey(method, endpoint) : [],
    ),
  )
  const rowsOf = (documents: readonly ExportDocument[], keyPrefix: string) =>
    documents.map((document, index) => {
      // The set holds only what the workspace has. Two equal documents within the bundle don't
      // make each other duplicates.
      const duplicate = existingOperations.has(operationKey(document.method, document.endpoint))
      return buildImportPreviewRow(document, `${keyPrefix}:${index}`, duplicate)
    })

  const existingPaths = categoryPathIndex(existingCategories)
  const categories = bundle.categories.map((category, index) => {
    const key = categoryPathKey(category.path)
    const isReused = existingPaths.has(key)
    const preview: ImportCategory = {
      name: category.path.join(' / '),
      description: describeImportCategory(category, isReused),
      operationCount: category.documents.length,
      operations: rowsOf(category.documents, key),
    }
    // Shallow paths come first.
    const place = `${String(category.path.length).padStart(4, '0')}:${key}:${index}`
    // The place is only for sorting. Its padded depth puts 0002 before 0010, where the bare texts
    // would put 10 before 2, and the index at its end separates categories with equal keys.
    return { isReused, preview, place }
  })
  const uncategorizedOperations = rowsOf(bundle.uncategorizedDocuments, 'uncategorized')
  const operations = [
    ...categories.flatMap(({ preview }) => preview.operations),
    ...uncategorizedOperations,
  ]
  return {
    detectedFormat: 'Quorvane JSON',
    documentTitle: `${bundle.source.workspaceName} · ${bundle.source.label}`,
    version: String(bundle.version),
    serverUrl: commonBaseUrl(bundle.categories),
    totalOperationCount: operations.length,
    duplicateOperationCount: operations.filter(({ duplicate }) => duplicate).length,
    categories: categories
      .toSorted((a, b) => compareInKorean(a.place, b.place))
      .map(({ preview }) => preview),
    uncategorizedOperations,
    warnings: warningsOf(
      categories.filter(({ isReused }) => isReused).length,
      uncategorizedOperations.length,
    ),
  }
}

/** Documents with the same key count as duplicates. */
function operationKey(method: string, endpoint: string): string {
  // The endpoint is trimmed but the method is taken as it stands: GET with " /orders " gives "GET
  // /orders".
  return `${method} ${endpoint.trim()}`
}

function buildImportPreviewRow(
  document: ExportDocument,
  key: string,
  duplicate: boolean,
): ImportOperation {
  return {
    operationKey: key,
    method: document.method,
    endpoint: document.endpoint,
    title: document.title,
    requestBodyFormat: document.requestBodyFormat,
    responseBodyFormat: document.responseBodyFormat,
    parameterCount: document.pathParameters.length + document.queryParameters.length,
    headerCount: document.headers.length,
    errorResponseCount: document.errorResponses.length,
    duplicate,
  }
}

function describeImportCategory(category: ExportCategory, exists: boolean): string | null {
  // A missing part leaves null, an empty text or false here. The filter removes these, and when
  // nothing remains the empty join becomes null.
  const notes = [
    category.baseUrl && translate('기본 URL 포함'),
    category.guideContent && translate('가이드 포함'),
    exists && translate('기존 카테고리 재사용'),
  ]
  return notes.filter(Boolean).join(' · ') || null
}

/** The base URL, unless the categories have several. */
function commonBaseUrl(categories: readonly ExportCategory[]): string | null {
  // Categories without a base URL are passed over, and equal ones collapse in the set. So A, null,
  // A gives A, while A, B gives null, as does a bundle with no base URL at all.
  const [first, ...others] = new Set(categories.flatMap(({ baseUrl }) => baseUrl ?? []))
  return first !== undefined && others.length === 0 ? first : null
}

function warningsOf(reusedCategoryCount: number, uncategorizedCount: number): string[] {
  const warnings: string[] = []
  // A count of zero adds no warning, so the list may be empty.
  if (reusedCategoryCount > 0) {
    warnings.push(
      translate('이미 있는 카테고리 {0}개는 재사용하고 현재 설정을 유지합니다.', {
        0: reusedCategoryCount,
      }),
    )
  }
  if (uncategorizedCount > 0) {
    warnings.push(
      translate('카테고리 없이 내보낸 문서 {0}건은 미분류 카테고리로 가져옵니다.', {
        0: uncategorizedCount,
      }),
    )
  }
  return warnings
}
