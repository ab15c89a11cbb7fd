import { expect, test } from 'vitest'
import type { DocumentBodyInput } from '../../contract/api/documents.ts'
import { buildDocumentPayload } from '../../ui/model/payload.ts'
import {
  toErrorResponseEditRows,
  toFieldEditRows,
  toHeaderEditRows,
  toParamEditRows,
} from '../../ui/model/rows.ts'
import { analyseOpenApi } from '../imports/openapi/analyse.ts'
import { SAMPLE_CATEGORIES } from '../workspaces/sampleDocuments.ts'
import { documentComparison } from './changes.ts'
import { documentContent, withRowIds } from './content.ts'

/** What arrives when somebody opens a document in the editor and saves it as it is. */
function savedByEditor(content: DocumentBodyInput): DocumentBodyInput {
  const stored = withRowIds(content)
  const payload = buildDocumentPayload({
    ...stored,
    method: stored.method ?? 'GET',
    endpointTemplate: stored.endpoint ?? '',
    pathParams: toParamEditRows(stored.pathParameters),
    queryParams: toParamEditRows(stored.queryParameters),
    headers: toHeaderEditRows(stored.headers),
    requestXmlNodes: [],
    requestBodyFields: toFieldEditRows(stored.requestFields),
    responseXmlNodes: [],
    responseFields: toFieldEditRows(stored.responseFields),
    errorResponses: toErrorResponseEditRows(stored.errorResponses),
    status: 'PUBLISHED',
    categoryId: null,
    sortOrder: 0,
    expectedLatestVersionNumber: 1,
  })
  return documentContent.parse(payload)
}

const schema = {
  properties: { tags: { type: 'array', items: { type: 'string', enum: ['a', 'b'] } }, at: {} },
}
const json = { 'application/json': { schema, example: { at: 'x' } } }
const imported = analyseOpenApi({
  openapi: '3.0.0',
  paths: {
    '/a/{id}': {
      put: {
        requestBody: { content: json },
        responses: { 200: { content: json }, 400: { content: json } },
      },
    },
  },
}).operations.map((operation) => operation.content)

const samples = SAMPLE_CATEGORIES.flatMap(({ documents, unsaved }) => [...documents, ...unsaved])

test.each([...imported, ...samples].map((content) => [content.title, content] as const))(
  '%s stays the same when it is saved unchanged',
  (_, content) => {
    const [before = '', after = ''] = [content, savedByEditor(content)].map((one) =>
      documentComparison.fingerprint(one),
    )
    expect(documentComparison.changedSections(before, after)).toEqual([])
  },
)
