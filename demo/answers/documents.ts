import type { Id } from '../../contract/api/common.ts'
import type {
  DocumentBody,
  DocumentDetail,
  DocumentIdentity,
  DocumentListQuery,
  DocumentSearchHit,
  DocumentSearchPlace,
  DocumentSummary,
  DocumentVersion,
  DocumentVersionDetail,
} from '../../contract/api/documents.ts'
import type { BodyFieldRow, HeaderRow, ParameterRow } from '../../contract/api/rows.ts'
import type { StoredDocument } from '../records.ts'
import { refuse } from '../refusals.ts'
import { findDemoDocument, store, withId } from '../store.ts'
import { bodyOfVersion } from '../story/documents.ts'
import { TIME, versionIdOf, WORKSPACE_ID } from '../story/names.ts'
import { VISITOR } from '../story/people.ts'
import { demoCategoryDetail } from './categories.ts'

export function demoDocuments({
  categoryId,
  uncategorized,
}: DocumentListQuery = {}): readonly DocumentSummary[] {
  const wanted = uncategorized ? null : categoryId
  return store.documents
    .filter((document) => wanted === undefined || document.categoryId === wanted)
    .map(demoDocumentSummary)
}

function demoDocumentSummary(document: StoredDocument): DocumentSummary {
  const { id, categoryId, sortOrder, publishedVersionNumber, latestVersionNumber } = document
  const inReview = store.documentDrafts.filter(
    (draft) => draft.sourceDocumentId === id && draft.status === 'REVIEW_REQUESTED',
  )
  return {
    id,
    ...identityOf(document.body),
    status: 'PUBLISHED',
    categoryId,
    sortOrder,
    pendingReviewCount: inReview.length,
    publishedVersionNumber,
    latestVersionNumber,
  }
}

export function identityOf(body: DocumentIdentity): DocumentIdentity {
  const { title, documentType, method, endpoint } = body
  return { title, documentType, method, endpoint }
}

export function demoDocumentDetail(id: Id): DocumentDetail {
  const document = findDemoDocument(id)
  const category = document.categoryId === null ? null : demoCategoryDetail(document.categoryId)
  return {
    ...demoDocumentSummary(document),
    ...document.body,
    workspaceId: WORKSPACE_ID,
    canEdit: true,
    canPublish: true,
    createdAt: document.createdAt,
    updatedAt: document.updatedAt,
    effectiveCategoryBaseUrl: category?.effectiveBaseUrl ?? null,
    effectiveCategoryHeaders: category?.effectiveHeaders ?? [],
    categoryBaseUrlInherited: category?.baseUrlInherited ?? false,
    categoryBaseUrlSourceCategoryName: category?.baseUrlSourceCategoryName ?? null,
    categoryHeadersInherited: category?.headersInherited ?? false,
  }
}

/** The latest version and the one before it. */
export function demoDocumentVersions(id: Id): readonly DocumentVersion[] {
  const document = findDemoDocument(id)
  return [document.latestVersionNumber, document.latestVersionNumber - 1]
    .filter((number) => number >= 1)
    .map((number) => demoVersionSummary(document, number))
}

/** Also one that is no longer listed: a draft is still compared with it. */
export function findDemoVersion(id: Id, versionId: Id): DocumentVersionDetail {
  const document = findDemoDocument(id)
  const number = versionId - versionIdOf(id, 0)
  if (number < 1 || number > document.latestVersionNumber) refuse('VERSION_NOT_FOUND')
  return demoDocumentVersion(document, number)
}

export function demoDocumentVersion(
  document: StoredDocument,
  number: number,
): DocumentVersionDetail {
  const body = bodyOfVersion(document, number)
  return {
    ...demoVersionSummary(document, number),
    ...body,
    categoryId: document.categoryId,
    sortOrder: document.sortOrder,
    documentHeaders: body.headers,
  }
}

function demoVersionSummary(document: StoredDocument, number: number): DocumentVersion {
  const isLatest = number === document.latestVersionNumber
  const wasPublished = number <= (document.publishedVersionNumber ?? 0)
  return {
    id: versionIdOf(document.id, number),
    versionNumber: number,
    ...identityOf(document.body),
    status: 'PUBLISHED',
    createdAt: isLatest ? document.updatedAt : TIME.earlierVersion,
    versionComment: isLatest ? document.versionComment : '초기 연동 규격',
    published: number === document.publishedVersionNumber,
    publishedAt: wasPublished ? TIME.published : null,
    publishedByName: wasPublished ? VISITOR.displayName : null,
  }
}

export function demoSearchHits(query = ''): readonly DocumentSearchHit[] {
  const wanted = query.trim().toLowerCase()
  return store.documents.flatMap((document) => {
    const found = Object.values(searchTexts(document)).find(([, text]) =>
      text.toLowerCase().includes(wanted),
    )
    return found ? { documentId: document.id, matchedIn: found[0] } : []
  })
}

type NotSearched = 'documentType' | 'requestBodyFormat' | 'responseBodyFormat'

type SearchTexts = Readonly<
  Record<
    Exclude<keyof DocumentBody, NotSearched> | 'category',
    readonly [DocumentSearchPlace, string]
  >
>

/** In the order in which a match is reported. */
function searchTexts({ body, categoryId }: StoredDocument): SearchTexts {
  const named = (rows: readonly (ParameterRow | HeaderRow)[]) =>
    rows.flatMap((row) => [row.keyName, row.description]).join(' ')
  const fields = (rows: readonly BodyFieldRow[]) =>
    rows.flatMap((row) => [row.fieldName, row.description]).join(' ')
  const errors = body.errorResponses.flatMap((row) => [row.title, row.description, row.bodyRaw])
  return {
    title: ['TITLE', body.title],
    category: ['CATEGORY', withId(store.categories, categoryId)?.name ?? ''],
    method: ['ENDPOINT', body.method ?? ''],
    endpoint: ['ENDPOINT', body.endpoint ?? ''],
    description: ['CONTENT', body.description],
    content: ['CONTENT', body.content],
    pathParameters: ['REQUEST', named(body.pathParameters)],
    queryParameters: ['REQUEST', named(body.queryParameters)],
    headers: ['REQUEST', named(body.headers)],
    requestBodyRaw: ['REQUEST', body.requestBodyRaw],
    requestFields: ['REQUEST', fields(body.requestFields)],
    responseBodyRaw: ['RESPONSE', body.responseBodyRaw],
    responseFields: ['RESPONSE', fields(body.responseFields)],
    errorResponses: ['ERROR', errors.join(' ')],
  }
}
