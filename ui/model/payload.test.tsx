import { describe, expect, it } from 'vitest'
import type { ErrorResponse } from '../../contract/api/rows.ts'
import { fieldRowsToJson, jsonToFieldRows } from './bodyFields.ts'
import { createErrorResponseCard } from './newRows.ts'
import { buildDocumentBody, buildDocumentPayload } from './payload.ts'
import {
  buildHeaderTemplatePayload,
  copyHeaderRowsAsEditRows,
  toErrorResponseEditRows,
  toFieldEditRows,
  toHeaderEditRows,
  toParamEditRows,
} from './rows.ts'
import { aDocumentForm } from './testing/forms.ts'
import { parseXmlNodesOrEmpty } from './xml/storedXml.ts'

const field = { id: 7, fieldName: ' a ', type: 'NUMBER', depth: 0, exampleValue: ' 1 ' } as const
const failure = {
  id: 8,
  statusCode: 404,
  title: ' b ',
  fields: [field],
  bodyRaw: '<c>d</c>',
} as unknown as ErrorResponse

const form = aDocumentForm({
  title: ' ',
  method: 'PUT',
  endpointTemplate: 'orders//{id}/',
  pathParams: toParamEditRows([
    { id: 1, keyName: ' ', dataType: 'STRING' },
    { id: 2, keyName: ' id ', enumValues: 'a , b,,a', required: true },
  ]),
  headers: toHeaderEditRows([
    { id: 1, keyName: ' ' },
    { id: 2, keyName: ' X-A ', valueExample: ' 1 ' },
    { id: 3, keyName: '', description: ' without a key yet ' },
  ]),
  requestBodyFields: toFieldEditRows([
    field,
    { id: 8, type: 'OBJECT', exampleValue: 'b', depth: 0 },
  ]),
  requestXmlNodes: parseXmlNodesOrEmpty('<a/>'),
  responseXmlNodes: parseXmlNodesOrEmpty('<b> c </b>'),
  responseFields: toFieldEditRows([field]),
  errorResponses: toErrorResponseEditRows([failure]),
})

describe('the payload of an API document', () => {
  it('has trimmed rows, only empty headers are left out', () => {
    const payload = buildDocumentPayload(
      { ...form, requestBodyFormat: 'JSON' },
      { status: 'DRAFT', categoryId: 3, sortOrder: 4, expectedLatestVersionNumber: 5 },
    )
    expect(payload).toMatchObject({
      title: '제목 없는 문서',
      description: '',
      documentType: 'API',
      content: '',
      method: 'PUT',
      endpoint: '/orders/{id}/',
      categoryId: 3,
      sortOrder: 4,
      expectedLatestVersionNumber: 5,
      pathParameters: [
        { keyName: '', sortOrder: 0 },
        { keyName: 'id', enumValues: 'a, b', required: true, sortOrder: 1 },
      ],
      headers: [
        { keyName: 'X-A', valueExample: '1', sortOrder: 0 },
        { keyName: '', description: 'without a key yet', sortOrder: 1 },
      ],
      requestBodyRaw: '{\n  "a": 1\n}',
      requestFields: [
        { fieldName: 'a', exampleValue: '1', sortOrder: 0 },
        { fieldName: '', exampleValue: '', sortOrder: 1 },
      ],
      responseFields: [],
      responseBodyRaw: '',
    })
  })

  it.each([
    ['JSON', [{ fieldName: 'a' }], '', [{ fieldName: 'a' }], ''],
    ['XML', [], '<b> c </b>', [], '<c>d</c>'],
  ] as const)(
    'has the bodies of the response and of the errors in %s',
    (responseBodyFormat, responseFields, responseBodyRaw, fields, bodyRaw) => {
      expect(buildDocumentBody({ ...form, responseBodyFormat })).toMatchObject({
        responseFields,
        responseBodyRaw,
        errorResponses: [{ statusCode: 404, title: 'b', fields, bodyRaw }],
      })
    },
  )

  it.each([
    [
      'in JSON, if there are both',
      [failure],
      'JSON',
      { fields: [{ fieldName: 'a' }], bodyRaw: '' },
    ],
    ['in XML', [{ ...failure, fields: [] }], 'XML', { fields: [], bodyRaw: '<c>d</c>' }],
    ['that nobody could read', [{ ...failure, fields: [], bodyRaw: '<a>' }], 'XML', {}],
    ['only where there are any', [{ ...failure, fields: [], bodyRaw: '' }], 'NONE', {}],
  ])('keeps the bodies of errors beside an empty success: %s', (_, errors, format, error) => {
    const errorResponses = toErrorResponseEditRows(errors)
    const saved = buildDocumentBody({ ...form, responseBodyFormat: 'NONE', errorResponses })
    expect(saved).toMatchObject({
      responseBodyFormat: format,
      responseFields: [],
      responseBodyRaw: '',
      errorResponses: [error],
    })
  })

  it('has no response format for a new card of an error alone', () => {
    const errorResponses = [createErrorResponseCard()]
    const saved = buildDocumentBody({ ...form, responseBodyFormat: 'NONE', errorResponses })
    expect(saved.responseBodyFormat).toBe('NONE')
  })

  it.each([
    [' 404 ', 'b', 404, 'b'],
    ['404 Not Found', 'b', 404, 'Not Found: b'],
    ['404 not found', 'Not Found', 404, 'Not Found'],
    ['404 Order Not Found', 'Not found', 404, 'Order Not Found'],
    ['4XX', 'Client errors', null, '4XX: Client errors'],
    ['400, 401', '', null, '400, 401'],
    ['default', 'No defaults', null, 'default: No defaults'],
    ['', 'b', null, 'b'],
  ])(
    'stores %j, typed as the status code of %j, as %j and %j',
    (statusCode, title, code, stored) => {
      const errorResponses = form.errorResponses.map((row) => ({ ...row, statusCode, title }))
      const { errorResponses: saved } = buildDocumentBody({ ...form, errorResponses })
      expect(saved[0]).toMatchObject({ statusCode: code, title: stored })
      const opened = toErrorResponseEditRows(saved as unknown as ErrorResponse[])
      expect(buildDocumentBody({ ...form, errorResponses: opened }).errorResponses).toEqual(saved)
    },
  )

  it('keeps lists of plain values through saving and opening', () => {
    const sample = { tags: ['a', 'b'], items: [{ sizes: [1] }] }
    const responseFields = jsonToFieldRows(sample, 'response')
    const saved = buildDocumentBody({ ...form, responseBodyFormat: 'JSON', responseFields })
    const opened = toFieldEditRows(saved.responseFields.map((row, id) => ({ ...row, id })))
    expect(JSON.parse(fieldRowsToJson(opened).pretty)).toEqual(sample)
  })

  it('keeps a stored XML body that nobody could read', () => {
    const requestXmlNodes = parseXmlNodesOrEmpty('<a>')
    const payload = buildDocumentBody({ ...form, requestBodyFormat: 'XML', requestXmlNodes })
    expect(payload.requestBodyRaw).toBe('<a>')
  })
})

it.each([
  [
    'TEXT',
    '<section data-text-block="table"><table><td>a</table></section><script>b</script>',
    '<section data-text-block="table"><table><tbody><tr><td>a</td></tr></tbody></table></section>',
  ],
  ['INTERFACE', ' {} ', '{}'],
] as const)(
  'the payload of a %s document has its content and no rows',
  (documentType, content, saved) => {
    const payload = buildDocumentBody({
      ...form,
      documentType,
      content,
      requestBodyFormat: 'JSON',
    })
    expect(payload).toMatchObject({
      documentType,
      content: saved,
      method: null,
      endpoint: null,
      pathParameters: [],
      headers: [],
      requestBodyFormat: 'NONE',
      requestBodyRaw: '',
      errorResponses: [],
    })
  },
)

it('headers go into a template and come back as new rows', () => {
  const { name, headers } = buildHeaderTemplatePayload(' a ', form.headers)
  expect([name, ...headers.map(({ keyName }) => keyName)]).toEqual(['a', 'X-A'])
  const stored = headers.map((header) => ({ ...header, id: 1 }))
  const [first, second] = [...copyHeaderRowsAsEditRows(stored), ...copyHeaderRowsAsEditRows(stored)]
  expect(first).toMatchObject({ key: 'X-A', value: '1', description: '' })
  expect(second?.id).not.toBe(first?.id)
})
