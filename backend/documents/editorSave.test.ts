import { expect, test } from 'vitest'
import type { DocumentBodyInput } from '../../contract/api/documents.ts'
import { buildDocumentBody, toDocumentForm } from '../../ui/model/payload.ts'
import { documentContent, withRowIds } from '../content/content.ts'
import { documentComparison } from '../content/documentChanges.ts'
import { analyseOpenApi } from '../imports/openapi/analyse.ts'
import { SAMPLE_CATEGORIES } from '../workspaces/sampleDocuments.ts'

/** What arrives when somebody opens a document in the editor and saves it as it is. */
function savedByEditor(content: DocumentBodyInput): DocumentBodyInput {
  return documentContent.parse(buildDocumentBody(toDocumentForm(withRowIds(content))))
}

const schema = {
  properties: {
    tags: { type: 'array', items: { type: 'string', enum: ['a', 'b'] } },
    sort: { type: 'string', enum: ['name', 'score,,desc', 'score, asc'], example: ' name\n' },
    at: {},
  },
}
const json = { 'application/json': { schema, example: { at: 'x' } } }
const imported = analyseOpenApi({
  openapi: '3.0.0',
  paths: {
    '//a//{id}': {
      put: {
        parameters: [{ in: 'header', name: '' }],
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
