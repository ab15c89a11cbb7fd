import type { CategoryContent } from '../../contract/api/categories.ts'
import { type DocumentBodyInput, NO_API } from '../../contract/api/documents.ts'
import type {
  BodyFieldRowBody,
  ErrorResponseBody,
  HeaderRowBody,
  ParameterRowBody,
} from '../../contract/api/rows.ts'

// Contents in which every member says something, each in its own words.

const parameter = (name: string): ParameterRowBody => ({
  keyName: `${name}Id`,
  dataType: 'NUMBER',
  required: true,
  exampleValue: `${name} example`,
  defaultValue: `${name} default`,
  enumValues: `${name} A, ${name} B`,
  description: `${name} 설명`,
  sortOrder: 0,
})

const header = (name: string): HeaderRowBody => ({
  keyName: `X-${name}`,
  valueExample: `${name} example`,
  description: `${name} 설명`,
  sortOrder: 0,
})

const fields = (name: string): readonly BodyFieldRowBody[] => {
  const field: BodyFieldRowBody = {
    fieldName: `${name}List`,
    type: 'ARRAY',
    required: true,
    exampleValue: `["${name}"]`,
    defaultValue: `${name} default`,
    enumValues: `${name} A, ${name} B`,
    description: `${name} 설명`,
    length: '2~20',
    depth: 0,
    sortOrder: 0,
  }
  return [
    field,
    { ...field, fieldName: `${name}Child`, type: 'STRING', depth: 1, sortOrder: 1 },
    { ...field, fieldName: `${name}Last`, sortOrder: 2 },
  ]
}

const xml = (name: string) =>
  `<?xml version="1.0"?>\n<${name}>\n  <!-- The element id is required --><id a='1'>${name}</id>\n</${name}>`

const errorResponse: ErrorResponseBody = {
  statusCode: 409,
  title: 'Conflict',
  description: '이미 있습니다',
  sortOrder: 0,
  fields: fields('failure'),
  bodyRaw: '',
}

const json: DocumentBodyInput = {
  title: '주문 조회',
  description: 'Reads an order',
  documentType: 'API',
  content: '',
  method: 'POST',
  endpoint: '/orders/{pathId}',
  pathParameters: [parameter('path')],
  queryParameters: [parameter('query')],
  headers: [header('Request')],
  requestBodyFormat: 'JSON',
  requestBodyRaw: '{"requestList":["request"]}',
  requestFields: fields('request'),
  responseBodyFormat: 'JSON',
  responseBodyRaw: '',
  responseFields: fields('response'),
  errorResponses: [errorResponse],
}

export const fullDocuments = {
  json,
  xml: {
    ...json,
    requestBodyFormat: 'XML',
    requestBodyRaw: xml('request'),
    requestFields: [],
    responseBodyFormat: 'XML',
    responseBodyRaw: xml('response'),
    responseFields: [],
    errorResponses: [{ ...errorResponse, fields: [], bodyRaw: xml('failure') }],
  },
  text: {
    ...NO_API,
    title: '시작하기',
    description: 'How to begin',
    documentType: 'TEXT',
    content: '<h2>첫 호출</h2><p class="lead">A &amp; B</p>',
  },
  specification: {
    ...NO_API,
    title: '주문 연동',
    description: 'Orders for the ERP',
    documentType: 'INTERFACE',
    content: '{"sourceSystem":{"id":"row-7","name":"ERP "},"rows":[]}',
  },
} as const satisfies Record<string, DocumentBodyInput>

export const fullCategory: CategoryContent = {
  name: '결제',
  baseUrl: 'https://api.example.com',
  headers: [header('Common')],
  guideContent: '<p>공통 안내</p>',
}
