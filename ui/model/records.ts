import type { Category } from '../../contract/api/categories.ts'
import {
  type DocumentDetail,
  type DocumentSummary,
  type DocumentType,
  NEW_DOCUMENT_TITLES,
} from '../../contract/api/documents.ts'
import { type FieldType, PARAMETER_TYPES, type ParameterType } from '../../contract/api/rows.ts'
import { translate } from '../core/language/translate.ts'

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

export function nextDocumentTitle(
  documents: readonly Pick<DocumentSummary, 'title'>[],
  type: DocumentType = 'API',
): string {
  const base = newDocumentTitle(type)
  return firstFree(
    documents.map(({ title }) => title),
    (number) => `${base} ${number}`,
  )
}

export function nextCategoryName(categories: readonly Pick<Category, 'name'>[]): string {
  return firstFree(
    categories.map(({ name }) => name),
    (number) => translate('새 카테고리 {0}', { 0: number }),
  )
}

export function newDocumentTitle(type: DocumentType): string {
  return translate(NEW_DOCUMENT_TITLES[type])
}

/** The first name that nothing has yet. Numbers begin with 1. */
export function firstFree(taken: readonly string[], nameOf: (number: number) => string): string {
  const takenNames = new Set(taken)
  for (let number = 1; ; number += 1) {
    const name = nameOf(number)
    if (!takenNames.has(name)) return name
  }
}
