/*
 * Turns sample reading documents into published ones and serves them from memory as a reading
 * source. `publishSample` adds ids and the data of a version, and the category tree is cut from
 * the same array that the source reads. A document's id is its place in that array, which is how
 * `readDocument` finds it.
 */
import type { PublishedDocument, PublishedDocumentDetail } from '../../../contract/api/published.ts'
import type { PublishedCategoryNode } from '../published/publishedCategoryNode.ts'
import type { ReadingSource } from '../reading/readingSource.ts'
import { sampleReadingDocument } from './sampleReadings.ts'

type SampleDocument = PublishedDocument & PublishedDocumentDetail

/**
 * `map` passes the index as the id: 'api' is 0, 'guide' 1, 'xml' 2 and 'empty' 3. They are made
 * when the module loads, in the language of that moment.
 */
export const SAMPLE_DOCUMENTS = ['api', 'guide', 'xml', 'empty'].map(publishSample)

const category = (
  name: string,
  documents: readonly PublishedDocument[],
  children: readonly PublishedCategoryNode[] = [],
): PublishedCategoryNode => ({ key: name, name, path: [name], documents, children })

/**
 * Cut by place, so reordering the names above moves documents between categories. 'empty' is in no
 * category, yet the source still finds it under id 3.
 */
export const SAMPLE_CATEGORIES = [
  category('Orders', SAMPLE_DOCUMENTS.slice(0, 2), [
    category('Legacy', SAMPLE_DOCUMENTS.slice(2, 3)),
  ]),
  category('Payments', []),
]

export const SAMPLE_SOURCE: ReadingSource = {
  key: 'sample',
  // A place outside the array gives undefined, which becomes a rejected promise and not an empty
  // document.
  readDocument: async (id) => SAMPLE_DOCUMENTS[id] ?? Promise.reject(new Error('No such sample.')),
  readCategory: async ({ path, documents }) => {
    const { baseUrl, headers } = publishSample('api', 0)
    // Only a category with documents of its own has settings, borrowed from the API sample.
    // 'Payments' has none and answers with a null base URL, no headers and no guide.
    const hasSettings = documents.length > 0
    return {
      categoryPath: path,
      baseUrl: hasSettings ? baseUrl : null,
      categoryHeaders: hasSettings ? headers : [],
      guideContent: hasSettings ? '<h3>Before you begin</h3><p>All times are in KST.</p>' : '',
      categoryGuides: [],
    }
  },
  readVersions: () => Promise.reject(new Error('The samples have one version each.')),
}

/**
 * The properties after the spread replace those of the reading document. Id 0 becomes version 1,
 * and 'xml' alone counts as updated and not yet seen.
 */
export function publishSample(name: string, id: number): SampleDocument {
  const body = sampleReadingDocument(name)
  return {
    ...body,
    pathParameters: stored(body.pathParameters, { location: 'PATH' }),
    queryParameters: stored(body.queryParameters, { location: 'QUERY' }),
    headers: stored(body.headers, { source: undefined }),
    requestFields: stored(body.requestFields, { section: 'REQUEST' }),
    responseFields: stored(body.responseFields, { section: 'RESPONSE' }),
    errorResponses: body.errorResponses.map((response, id) => ({
      ...response,
      id,
      fields: stored(response.fields, { section: 'RESPONSE' }),
    })),
    id,
    sortOrder: id,
    sourceDocumentId: id,
    sourceVersionId: id,
    versionNumber: id + 1,
    status: 'PUBLISHED',
    categoryPath: [],
    guideContent: '',
    categoryGuides: [],
    categoryHeaders: [],
    publishedAt: '2026-03-29T01:15:00Z',
    updatedAt: '2026-03-29T01:15:00Z',
    hasUnseenUpdate: name === 'xml',
  }
}

/**
 * Ids are places within one list, so they repeat between lists; they come last to replace an id
 * the row already has. The `const` type parameter keeps 'PATH' a literal type, where it would
 * otherwise widen to string.
 */
function stored<Row, const Added>(rows: readonly Row[], added: Added) {
  return rows.map((row, id) => ({ ...row, ...added, id }))
}
