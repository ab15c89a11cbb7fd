import type { Id } from '../../contract/api/common.ts'
import type { DocumentVersionDetail } from '../../contract/api/documents.ts'
import { keyedHeaders } from '../../contract/api/keyedHeaders.ts'
import type {
  BatchPublishResult,
  CategoryPathQuery,
  CategoryPreview,
  PublishedDocument,
  PublishedDocumentDetail,
  PublishedVersion,
  VersionComparison,
} from '../../contract/api/published.ts'
import type { StoredDocument } from '../records.ts'
import { refuse } from '../refusals.ts'
import { demoCategoryChain, demoCategoryPath, store } from '../store.ts'
import { ORDER_SYNC } from '../story/documents.ts'
import { CATEGORY, DOCUMENT, publishedIdOf, TIME, versionIdOf } from '../story/names.ts'
import { demoCategoryDetail, mergeHeaders } from './categories.ts'
import { demoDocumentVersion, identityOf } from './documents.ts'

export const BATCH_RESULT: BatchPublishResult = {
  requestedCount: 1,
  publishedCount: 1,
  skippedCount: 0,
  items: [
    {
      sourceDocumentId: ORDER_SYNC.id,
      publishedDocumentId: publishedIdOf(ORDER_SYNC.id),
      title: ORDER_SYNC.body.title,
      versionNumber: 5,
      status: 'PUBLISHED',
    },
  ],
}

export function isPublished(document: StoredDocument): boolean {
  return document.publishedVersionNumber !== null
}

export function findDemoDocumentByPublishedId(publishedId: Id): StoredDocument {
  const document = store.documents.find(({ id }) => publishedIdOf(id) === publishedId)
  return document && isPublished(document) ? document : refuse('PUBLISHED_NOT_FOUND')
}

/** Readers find a document without a category in the root one. */
export function publishedCategoryId(document: StoredDocument): Id {
  return document.categoryId ?? CATEGORY.root
}

export function demoPublishedDocuments(): readonly PublishedDocument[] {
  return store.documents.filter(isPublished).map(demoPublishedSummary)
}

export function demoPublishedSummary(document: StoredDocument): PublishedDocument {
  return {
    id: publishedIdOf(document.id),
    ...demoPublishedVersion(document),
    ...identityOf(document.body),
    updatedAt: TIME.published,
    hasUnseenUpdate: document.id === DOCUMENT.orderSync,
  }
}

export function demoPublishedVersion(document: StoredDocument): PublishedVersion {
  const versionNumber = publishedNumber(document)
  const { categoryPath, baseUrl } = demoCategoryPreview(publishedCategoryId(document))
  return {
    sourceDocumentId: document.id,
    sourceVersionId: versionIdOf(document.id, versionNumber),
    versionNumber,
    status: 'PUBLISHED',
    categoryPath,
    baseUrl,
    publishedAt: TIME.published,
  }
}

export function demoPublishedDetail(document: StoredDocument): PublishedDocumentDetail {
  const category = demoCategoryPreview(publishedCategoryId(document))
  return {
    id: publishedIdOf(document.id),
    sortOrder: document.sortOrder,
    ...demoPublishedVersion(document),
    ...document.body,
    guideContent: category.guideContent,
    categoryGuides: category.categoryGuides,
    categoryHeaders: category.categoryHeaders,
    headers: mergeHeaders([...category.categoryHeaders, ...document.body.headers]),
  }
}

export function demoCategoryPreview(categoryId: Id): CategoryPreview {
  const category = demoCategoryDetail(categoryId)
  return {
    categoryPath: demoCategoryPath(categoryId),
    baseUrl: category.effectiveBaseUrl,
    categoryHeaders: category.effectiveHeaders,
    guideContent: category.guideContent,
    categoryGuides: category.guideTrail,
  }
}

export function demoPublishedCategoryPreview(publishedDocumentId: Id): CategoryPreview {
  const document = findDemoDocumentByPublishedId(publishedDocumentId)
  return { publishedDocumentId, ...demoCategoryPreview(publishedCategoryId(document)) }
}

export function demoPublishedCategoryByPath(query?: CategoryPathQuery): CategoryPreview {
  return findCategoryPreview(store.documents.filter(isPublished), query?.categoryPath ?? [])
}

/** Of the category at the path, if one of the documents was published in or below it. */
export function findCategoryPreview(
  documents: readonly StoredDocument[],
  path: readonly string[],
): CategoryPreview {
  const category = documents
    .map((document) => demoCategoryChain(publishedCategoryId(document)))
    .find((chain) => path.every((name, index) => chain[index]?.name === name))
    ?.at(path.length - 1)
  return demoCategoryPreview((category ?? refuse('CATEGORY_NOT_FOUND')).id)
}

/** Readers see nothing newer than the published version. */
export function demoVersionComparison(document: StoredDocument): VersionComparison {
  const number = publishedNumber(document)
  const current = readVersion(document, number)
  const previous = number > 1 ? readVersion(document, number - 1) : null
  return {
    publishedDocumentId: publishedIdOf(document.id),
    sourceDocumentId: document.id,
    versions: previous ? [current, previous] : [current],
    currentVersionId: current.id,
    currentVersionNumber: current.versionNumber,
    currentVersion: current,
    previousVersionId: previous?.id ?? null,
    previousVersionNumber: previous?.versionNumber ?? null,
    previousVersion: previous,
  }
}

function readVersion(document: StoredDocument, number: number): DocumentVersionDetail {
  const version = demoDocumentVersion(document, number)
  const headers = keyedHeaders(version.headers)
  return { ...version, headers, documentHeaders: headers }
}

/** Without the publisher. No version of the demo bears a memo to reviewers. */
export function demoOutsiderComparison(document: StoredDocument): VersionComparison {
  const comparison = demoVersionComparison(document)
  const versions = comparison.versions.map((version) => ({ ...version, publishedByName: null }))
  const [currentVersion = comparison.currentVersion, previousVersion = null] = versions
  return { ...comparison, versions, currentVersion, previousVersion }
}

function publishedNumber(document: StoredDocument): number {
  return document.publishedVersionNumber ?? document.latestVersionNumber
}
