import { expect, test } from 'vitest'
import type { DocumentBodyInput } from '../../../contract/api/documents.ts'
import type { BodyFieldRowBody } from '../../../contract/api/rows.ts'
import { readJsonOrYaml } from '../source.ts'
import { analyseOpenApi } from './analyse.ts'

const shop = `
openapi: 3.0.3
info: { title: 상점, version: 1.0 }
servers: [{ url: 'https://{region}.shop.example/v1/', variables: { region: { default: kr } } }]
tags: [{ name: 주문, description: 주문과 배송 }]
security: [{ login: [] }]
paths:
  /orders/{orderId}:
    parameters:
      - { name: orderId, in: path, required: true, schema: { type: integer }, example: 7 }
      - { name: lang, in: query, schema: { type: string, enum: [ko, en] }, description: 공통 }
    put:
      tags: [주문, 기타]
      operationId: updateOrder
      parameters:
        - { name: lang, in: query, schema: { type: string, default: ko }, description: 언어 }
        - { name: X-Trace, in: header, schema: { type: string, example: abc } }
        - { name: session, in: cookie, schema: { type: string } }
      requestBody: { content: { application/json: { schema: { $ref: '#/components/schemas/Order' } } } }
      responses:
        '201': { description: 만듦, content: { text/plain: {} } }
        '200': { description: 고침 }
        '409': { $ref: '#/components/responses/Conflict' }
        default: { description: 그 밖의 오류 }
    head: { responses: {} }
  /files:
    post:
      summary: 파일 올리기
      security: []
      requestBody:
        content:
          multipart/form-data:
            schema: { type: object, required: [file], properties: { file: { type: string, format: binary } } }
      responses: { '204': { description: 없음 } }
components:
  securitySchemes: { login: { type: http, scheme: bearer } }
  responses:
    Conflict:
      description: 이미 배송되었습니다.
      x-quorvane-title: 배송됨
      content: { application/json: { example: { code: E1 } } }
  schemas:
    Order:
      allOf:
        - { $ref: '#/components/schemas/Entity' }
        - type: object
          required: [items]
          properties:
            memo: { type: string, minLength: 2, maxLength: 20, nullable: true }
            items: { type: array, items: { $ref: '#/components/schemas/Item' } }
            tags: { type: array, items: { type: string, example: 선물 } }
            parent: { $ref: '#/components/schemas/Order' }
    Entity: { type: object, properties: { createdAt: { type: string, format: date-time } } }
    Item: { type: object, properties: { count: { type: integer, default: 1 }, free: { type: boolean } } }
`

const tree = (fields: readonly BodyFieldRowBody[]) =>
  fields.map((row) =>
    `${'  '.repeat(row.depth)}${row.fieldName}: ${row.type} ${row.exampleValue}`.trimEnd(),
  )

test('a file becomes documents as the editor would have made them', () => {
  const analysis = analyseOpenApi(readJsonOrYaml(shop))
  expect({ ...analysis, warnings: analysis.warnings.texts() }).toMatchObject({
    detectedFormat: 'OpenAPI 3.0.3',
    documentTitle: '상점',
    version: '1.0',
    serverUrl: 'https://kr.shop.example/v1',
    categories: [{ path: ['주문'], description: '주문과 배송' }],
    warnings: [
      '지원하지 않는 메서드는 제외했습니다: HEAD /orders/{orderId}',
      '쿠키 파라미터는 가져오지 않았습니다: PUT /orders/{orderId}',
      '폼 데이터 본문은 JSON 필드로 바꿨습니다: POST /files',
      '성공 응답은 첫 번째만 가져왔습니다: PUT /orders/{orderId}',
    ],
  })
  const [update, upload] = analysis.operations.map((operation) => operation.content)
  expect(update).toMatchObject({
    title: 'updateOrder',
    method: 'PUT',
    pathParameters: [{ keyName: 'orderId', dataType: 'NUMBER', required: true, exampleValue: '7' }],
    queryParameters: [{ keyName: 'lang', defaultValue: 'ko', enumValues: '', description: '언어' }],
    headers: [
      { keyName: 'X-Trace', valueExample: 'abc' },
      { keyName: 'Authorization', valueExample: 'Bearer {token}' },
    ],
    // Only an error has a body, and the editor keeps it in the format of the response.
    responseBodyFormat: 'JSON',
    responseFields: [],
    errorResponses: [
      {
        statusCode: 409,
        title: '배송됨',
        description: '이미 배송되었습니다.',
        fields: [{ fieldName: 'code', exampleValue: 'E1' }],
      },
      { statusCode: null, title: 'default: 그 밖의 오류', description: '' },
    ],
  })
  expect(tree(update?.requestFields ?? [])).toEqual([
    'createdAt: ISO8601',
    'memo: STRING',
    'items: ARRAY',
    '  count: NUMBER',
    '  free: BOOLEAN',
    'tags: ARRAY ["선물"]',
    'parent: OBJECT',
  ])
  expect(update?.requestFields[1]).toMatchObject({ length: '2~20', required: false })
  expect(JSON.parse(update?.requestBodyRaw ?? '')).toEqual({
    createdAt: '',
    memo: '',
    items: [{ count: 1, free: false }],
    tags: ['선물'],
    parent: {},
  })
  expect(upload).toMatchObject({
    title: '파일 올리기',
    headers: [{ keyName: 'Content-Type', valueExample: 'multipart/form-data' }],
    requestFields: [{ fieldName: 'file', required: true }],
  })
})

test('Swagger 2.0 says the same in other places', () => {
  const { detectedFormat, serverUrl, operations } = analyseOpenApi({
    swagger: '2.0',
    host: 'pay.example',
    basePath: '/api/',
    schemes: ['http', 'https'],
    consumes: ['application/json'],
    securityDefinitions: { key: { type: 'apiKey', in: 'query', name: 'api_key' } },
    paths: {
      '/cards': {
        post: {
          parameters: [
            { in: 'body', name: 'card', schema: { $ref: '#/definitions/Card' } },
            { in: 'query', name: 'page', type: 'integer', default: 1 },
          ],
          security: [{ key: [] }],
          responses: { 200: { schema: { type: 'array', items: { $ref: '#/definitions/Card' } } } },
        },
        put: { parameters: [{ in: 'formData', name: 'number', type: 'string', required: true }] },
      },
    },
    definitions: { Card: { properties: { number: { type: 'string', example: '4242' } } } },
  })
  expect([detectedFormat, serverUrl]).toEqual(['Swagger 2.0', 'http://pay.example/api'])
  const [post, put] = operations.map((operation) => operation.content)
  expect(post).toMatchObject({
    title: 'POST /cards',
    queryParameters: [
      { keyName: 'page', dataType: 'NUMBER', defaultValue: '1' },
      { keyName: 'api_key', exampleValue: '{apiKey}' },
    ],
    requestFields: [{ fieldName: 'number', exampleValue: '4242' }],
  })
  expect(tree(post?.responseFields ?? [])).toEqual(['[]: ARRAY', '  number: STRING 4242'])
  expect(put).toMatchObject({
    requestBodyFormat: 'JSON',
    requestFields: [{ fieldName: 'number', required: true }],
  })
})

/** A file whose only operation answers with the first of these schemas. */
function fileAnswering(schemas: object) {
  const schema = { $ref: `#/components/schemas/${Object.keys(schemas)[0]}` }
  const responses = { 200: { content: { 'application/json': { schema } } } }
  return { openapi: '3.1.0', paths: { '/a': { get: { responses } } }, components: { schemas } }
}

function answering(schemas: object) {
  const [operation] = analyseOpenApi(fileAnswering(schemas)).operations
  return operation?.content as DocumentBodyInput
}

const to = (name: string) => ({ $ref: `#/components/schemas/${name}` })

test('schemas that refer to themselves end where they begin again', () => {
  const wrapped = { A: { properties: { next: { allOf: [to('A')], description: '다음' } } } }
  expect(tree(answering(wrapped).responseFields)).toEqual(['next: OBJECT'])
  const listed = {
    A: { properties: { b: to('B') } },
    B: { properties: { all: { items: to('A') } } },
  }
  expect(tree(answering(listed).responseFields)).toEqual(['b: OBJECT', '  all: ARRAY'])
  expect(answering({ A: { allOf: [to('A')] }, B: to('B') }).responseFields).toEqual([])
  expect(answering({ A: to('B'), B: to('A') }).responseFields).toEqual([])
  const { paths } = fileAnswering({ A: {} })
  for (const $ref of ['#/components', '#/components/schemas', '#/components/schemas/A']) {
    const file = { openapi: '3.1.0', paths, components: { $ref } }
    expect(analyseOpenApi(file).operations).toMatchObject([{ content: { responseFields: [] } }])
  }
})

const many = (count: number, value: (index: number) => unknown) =>
  Object.fromEntries(Array.from({ length: count }, (_, index) => [`p${index}`, value(index)]))

test('a body that is too large keeps what fits of each branch, and says so', () => {
  const levels = Array.from({ length: 30 }, (_, level) => [
    `A${level}`,
    { properties: many(10, () => ({ $ref: `#/components/schemas/A${level + 1}` })) },
  ])
  const file = fileAnswering(Object.fromEntries(levels))
  const { operations, warnings } = analyseOpenApi(file)
  const fields = operations[0]?.content.responseFields ?? []
  const counts = [0, 1, 2, 3].map((depth) => fields.filter((row) => row.depth === depth).length)
  expect(counts).toEqual([10, 100, 390, 0])
  // Each of the hundred has three or four of its ten members.
  const second = fields.flatMap((row, index) => (row.depth === 1 ? [index] : []))
  expect(second.every((index) => fields[index + 3]?.depth === 2)).toBe(true)
  expect(warnings.texts()).toEqual(['큰 본문은 일부 필드만 가져왔습니다: GET /a'])
})

test('a file that would be too large with all its rows is read with fewer', () => {
  const schema = { properties: many(20, () => ({ properties: many(30, () => ({})) })) }
  const responses = many(25, () => ({ content: { 'application/json': { schema } } }))
  const statuses = Object.fromEntries(
    Object.values(responses).map((one, index) => [400 + index, one]),
  )
  const paths = many(300, () => ({ get: { responses: statuses } }))
  const { operations, warnings } = analyseOpenApi({
    openapi: '3.0.0',
    paths: Object.fromEntries(Object.entries(paths).map(([name, item]) => [`/${name}`, item])),
  })
  expect(operations).toHaveLength(300)
  expect(operations[0]?.content.errorResponses[24]?.fields.length).toBeGreaterThanOrEqual(50)
  expect(warnings.texts()).toEqual([
    '큰 본문은 일부 필드만 가져왔습니다: GET /p0, GET /p1, GET /p2 외 297건',
  ])
})

const wide = { properties: many(5000, () => ({})) }
/** Each of A0, A1, … leads to the next, the last one to B. */
const chain = (length: number, link: (next: object) => object) =>
  Object.fromEntries(
    Array.from({ length }, (_, index) => [
      `A${index}`,
      link(to(index + 1 < length ? `A${index + 1}` : 'B')),
    ]),
  )

test.each<[string, (times: number) => object]>([
  ['from link to link', (times) => ({ ...chain(times, (next) => ({ allOf: [next] })), B: wide })],
  ['into one schema', (times) => ({ A: { allOf: Array(times).fill(to('B')) }, B: wide })],
  [
    'from reference to reference',
    (times) => ({
      ...chain(times, (next) => ({ ...next, title: '' })),
      B: { ...to('C'), ...wide.properties },
      C: {},
    }),
  ],
])('the same thousands of members may be copied %s, but not without end', (_, schemasOf) => {
  const analyse = (times: number) => analyseOpenApi(fileAnswering(schemasOf(times)))
  expect(analyse(3).operations).toHaveLength(1)
  expect(() => analyse(300)).toThrow(expect.objectContaining({ code: 'TOO_LARGE' }))
})

test('maps, lists of lists and the first of several schemas show their members', () => {
  const price = { properties: { amount: { type: 'number', example: 3 } } }
  const { operations, warnings } = analyseOpenApi(
    fileAnswering({
      A: {
        properties: {
          prices: { type: 'object', additionalProperties: { $ref: '#/components/schemas/Price' } },
          labels: { type: 'object', additionalProperties: { type: 'string' } },
          grid: { type: 'array', items: { type: 'array', items: price } },
          line: { type: 'array', items: { type: 'array', items: { type: 'number' } } },
          nested: { $ref: '#/components/schemas/Lists' },
          either: { oneOf: [price, { properties: { free: {} } }] },
        },
      },
      Price: { ...price, additionalProperties: { $ref: '#/components/schemas/Price' } },
      Lists: { type: 'array', items: { $ref: '#/components/schemas/Lists' } },
    }),
  )
  expect(tree(operations[0]?.content.responseFields ?? [])).toEqual([
    'prices: OBJECT',
    '  {key}: OBJECT',
    '    amount: NUMBER 3',
    '    {key}: OBJECT',
    'labels: OBJECT',
    'grid: ARRAY',
    '  []: ARRAY',
    '    amount: NUMBER 3',
    'line: ARRAY []',
    'nested: ARRAY []',
    'either: OBJECT',
    '  amount: NUMBER 3',
  ])
  expect(warnings.texts()).toEqual(['표현할 수 없는 구조는 제외했습니다: GET /a'])
})

test('a member that is declared again is still what it was, as far as it says nothing else', () => {
  const code = { type: 'integer', enum: [404, 409], example: 409, description: '상태 코드' }
  const causes = { type: 'array', items: { properties: { at: { format: 'date-time' } } } }
  const { responseFields } = answering({
    A: {
      allOf: [to('Problem')],
      properties: {
        code: { enum: [404] },
        causes: { description: '원인' },
        discount: { type: 'integer' },
      },
    },
    Problem: { properties: { code, causes, discount: { properties: { percent: {} } } } },
  })
  expect(responseFields).toMatchObject([
    { type: 'NUMBER', enumValues: '404', exampleValue: '', description: '상태 코드' },
    { type: 'ARRAY', description: '원인' },
    { fieldName: 'at', depth: 1 },
    { fieldName: 'discount', type: 'NUMBER' },
  ])
})

test('a member that is declared again as a whole may lie in another file', () => {
  const whole = { type: 'string', description: '한 줄' }
  const schemas = {
    A: { allOf: [to('Base')], properties: { address: whole } },
    Base: { properties: { address: { $ref: './address.yaml' } } },
  }
  expect(analyseOpenApi(fileAnswering(schemas)).warnings.texts()).toEqual([])
})

test('an XML body without an example gets one from its schema', () => {
  const xml = (schema: object) => ({ content: { 'application/xml': { schema } } })
  const text = { type: 'string' }
  const { operations } = analyseOpenApi({
    openapi: '3.0.0',
    paths: {
      '/pets': { post: { responses: { 200: xml({ $ref: '#/components/schemas/Pet' }) } } },
    },
    components: {
      schemas: {
        Pet: {
          properties: {
            id: { type: 'integer', example: 7, xml: { attribute: true } },
            name: { ...text, example: 'Tom & "Co"', xml: { name: 'petName' } },
            tags: {
              type: 'array',
              items: { ...text, example: 'small', xml: { name: 'tag' } },
              xml: { wrapped: true },
            },
            photos: { type: 'array', items: { properties: { 'a b': text } } },
          },
        },
      },
    },
  })
  expect(operations[0]?.content.responseBodyRaw).toBe(`<Pet id="7">
  <petName>Tom &amp; "Co"</petName>
  <tags>
    <tag>small</tag>
  </tags>
  <photos>
    <a_b />
  </photos>
</Pet>`)
})

test.each([
  [{ default: { description: 'Found' } }, []],
  [{ 404: { description: 'Gone' }, default: { description: 'Found' } }, ['404 Gone']],
  [{ 204: {}, default: { description: 'Failed' } }, ['null default: Failed']],
  [{ '2XX': {}, default: { description: 'Default error' } }, ['null Default error']],
  [
    { 200: {}, '4xx': { description: 'Refused' }, '5XX': { description: '5xx errors' } },
    ['null 4XX: Refused', 'null 5xx errors'],
  ],
])('of the responses %j, %j are errors', (responses, errors) => {
  const file = { openapi: '3.0.0', paths: { '/a': { get: { responses } } } }
  const { errorResponses = [] } = analyseOpenApi(file).operations[0]?.content ?? {}
  expect(errorResponses.map((one) => `${one.statusCode} ${one.title}`)).toEqual(errors)
})

test.each([
  ['201', 'Adds.', 'HTTP 201. Adds.'],
  ['201', 'Answers 201.', 'Answers 201.'],
  ['200', 'Adds.', 'Adds.'],
  ['2XX', 'Adds.', 'Adds.'],
])('with a body under %s, "%s" becomes "%s"', (code, description, described) => {
  const body = { content: { 'application/json': { example: { id: 1 } } } }
  const read = (responses: object) =>
    analyseOpenApi({ openapi: '3.0.0', paths: { '/a': { post: { description, responses } } } })
      .operations[0]?.content.description
  expect(read({ 204: {}, [code]: body })).toBe(described)
  // Nothing is called 200 where there is nothing.
  expect(read({ [code]: {} })).toBe(description)
})

test('titles are one line without markup, and descriptions have the whole text', () => {
  const responses = {
    204: {},
    409: { description: '**Paid** already, see [states](/states)' },
    410: { description: 'Gone:\n* `A`\n* `B`' },
    423: { description: '`locked`' },
  }
  const summary = 'Pay an\n[order](https://a.example)\n\nIn parts.'
  const description = 'Only *once*.'
  const { operations } = analyseOpenApi({
    openapi: '3.0.0',
    paths: { '/a': { get: { summary, description, responses } } },
  })
  expect(operations[0]?.content).toMatchObject({
    title: 'Pay an order',
    description: 'Pay an order (https://a.example)\n\nIn parts.\n\nOnly once.',
    errorResponses: [
      { title: 'Paid already, see states', description: 'Paid already, see states (/states)' },
      { title: 'Gone:', description: 'Gone:\n\n- A\n- B' },
      { title: 'locked', description: '' },
    ],
  })
})

test('nothing outside the file is read', () => {
  const { operations, warnings } = analyseOpenApi({
    openapi: '3.0.0',
    paths: {
      '/a': { get: { requestBody: { $ref: 'file:///etc/passwd' } } },
      '/b': { $ref: 'https://example.com/b.yaml' },
      '/c': { get: { requestBody: { $ref: '#/constructor/name' } } },
    },
  })
  expect(operations.map((operation) => operation.content.requestBodyFormat)).toEqual([
    'NONE',
    'NONE',
  ])
  expect(warnings.texts()).toEqual(['외부 파일 참조는 가져오지 않았습니다: /b, GET /a'])
})

test('what an XML response and webhooks leave out is told', () => {
  const error = (type: string) => ({ description: '', content: { [type]: { example: '<a/>' } } })
  const responses = { 200: error('application/xml'), 400: error('application/json') }
  const root = {
    openapi: '3.1.0',
    'x-webhooks': { created: {} },
    webhooks: { paid: { post: {} } },
    paths: {
      '/xml': { get: { responses } },
      '/same': { get: { responses: { 200: responses[200] }, callbacks: { paid: {} } } },
    },
  }
  expect(analyseOpenApi(root).warnings.texts()).toEqual([
    '지원하지 않는 본문 형식은 제외했습니다: GET /xml',
    '웹훅은 가져오지 않았습니다: created, paid, GET /same',
  ])
})
