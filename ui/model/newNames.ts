import type { Category } from '../../contract/api/categories.ts'
import {
  type DocumentSummary,
  type DocumentType,
  NEW_DOCUMENT_TITLES,
} from '../../contract/api/documents.ts'
import { translate } from '../core/language/translate.ts'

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
