import type { DocumentDetail, DocumentSummary } from '../../contract/api/documents.ts'
import { type FieldType, PARAMETER_TYPES, type ParameterType } from '../../contract/api/rows.ts'

/** The children of a container follow it one level deeper. */
export function isContainerFieldType(type: string): type is 'OBJECT' | 'ARRAY' {
  return type === 'OBJECT' || type === 'ARRAY'
}

/** Objects and lists are shown by their children; a list of plain values has none, only its example. */
export function takesExample(type: FieldType | null | undefined, hasChildren: boolean): boolean {
  return type !== 'OBJECT' && !(type === 'ARRAY' && hasChildren)
}

export function isParameterType(type: unknown): type is ParameterType {
  return PARAMETER_TYPES.some((known) => known === type)
}

export function toDocumentSummary(detail: DocumentDetail): DocumentSummary {
  return {
    id: detail.id,
    title: detail.title,
    documentType: detail.documentType ?? 'API',
    method: detail.method,
    endpoint: detail.endpoint,
    status: detail.status,
    categoryId: detail.categoryId,
    sortOrder: detail.sortOrder,
    pendingReviewCount: detail.pendingReviewCount,
    publishedVersionNumber: detail.publishedVersionNumber,
    latestVersionNumber: detail.latestVersionNumber,
  }
}

/** The list with the summary in its place, instead of an older one of the same document. */
export function upsertDocumentSummary(
  summaries: readonly DocumentSummary[],
  summary: DocumentSummary,
): DocumentSummary[] {
  return [...summaries.filter(({ id }) => id !== summary.id), summary].sort(byListPosition)
}

/** The order of documents and categories beside each other. */
export function byListPosition(
  a: Pick<DocumentSummary, 'sortOrder' | 'id'>,
  b: Pick<DocumentSummary, 'sortOrder' | 'id'>,
): number {
  return a.sortOrder - b.sortOrder || a.id - b.id
}
