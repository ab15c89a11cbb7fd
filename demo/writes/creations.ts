/** New categories and documents are kept with all they hold, so that an import really arrives. */

import type {
  Category,
  CategoryCreateBody,
  CategoryDetail,
  CategoryGuideBody,
  CategorySettingsBody,
} from '../../contract/api/categories.ts'
import type { Id } from '../../contract/api/common.ts'
import type {
  DocumentDetail,
  DocumentSaveBody,
  HeaderTemplate,
  HeaderTemplateBody,
} from '../../contract/api/documents.ts'
import { keyedHeaders } from '../../contract/api/keyedHeaders.ts'
import {
  demoCategoryDetail,
  demoCategorySummary,
  demoHeaderTemplates,
} from '../answers/categories.ts'
import { demoDocumentDetail } from '../answers/documents.ts'
import type { StoredCategory, StoredDocument } from '../records.ts'
import { findDemoCategory, replaced, store, withId } from '../store.ts'
import { CATEGORIES } from '../story/categories.ts'
import { headersOf, withRowIds } from './rowIds.ts'

export function createDemoCategory({ name, parentId }: CategoryCreateBody): Category {
  const category: StoredCategory = {
    id: store.nextCategoryId++,
    name,
    parentId,
    sortOrder: store.categories.length,
    baseUrl: null,
    headers: [],
    guideContent: '',
  }
  store.categories = [...store.categories, category]
  return demoCategorySummary(category)
}

/** The categories of the story change through a review only. */
export function saveDemoCategorySettings(
  id: Id,
  sent: Partial<CategorySettingsBody & CategoryGuideBody>,
): CategoryDetail {
  const category = findDemoCategory(id)
  if (!withId(CATEGORIES, id)) {
    store.categories = replaced(store.categories, { ...category, ...settingsOf(category, sent) })
  }
  return demoCategoryDetail(id)
}

type Settings = Pick<StoredCategory, 'baseUrl' | 'headers' | 'guideContent'>

/** What was sent, over what a category or a draft of one has. */
export function settingsOf(
  owner: Settings & { readonly id: Id },
  sent: Partial<CategorySettingsBody & CategoryGuideBody>,
): Settings {
  const { baseUrl = owner.baseUrl, headers, guideContent = owner.guideContent } = sent
  return {
    baseUrl: baseUrl || null,
    headers: headers ? headersOf(owner.id, headers) : owner.headers,
    guideContent,
  }
}

export function createDemoDocument({
  document: sent,
  versionComment,
}: DocumentSaveBody): DocumentDetail {
  const { categoryId } = sent
  if (categoryId !== null) findDemoCategory(categoryId)
  const siblings = store.documents.filter((other) => other.categoryId === categoryId)
  const now = new Date().toISOString()
  const document: StoredDocument = {
    body: withRowIds(sent),
    id: store.nextDocumentId++,
    categoryId,
    sortOrder: siblings.length,
    latestVersionNumber: 1,
    publishedVersionNumber: null,
    versionComment,
    createdAt: now,
    updatedAt: now,
  }
  store.documents = [...store.documents, document]
  return demoDocumentDetail(document.id)
}

/** Takes the place of a template of the same name. */
export function saveDemoHeaderTemplate({ name, headers }: HeaderTemplateBody): HeaderTemplate {
  const all = demoHeaderTemplates()
  const id = all.find((one) => one.name === name)?.id ?? Math.max(...all.map((one) => one.id)) + 1
  const rows = headersOf(id, keyedHeaders(headers))
  const saved = { id, name, headers: rows, updatedAt: new Date().toISOString() }
  store.headerTemplates = [saved, ...store.headerTemplates.filter((one) => one.id !== id)]
  return saved
}
