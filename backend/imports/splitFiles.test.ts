import { beforeEach, expect, test } from 'vitest'
import { createEmptyTeam, type EmptyTeam } from '../testing/emptyTeam.ts'

let team: EmptyTeam

beforeEach(async () => {
  team = await createEmptyTeam()
  return () => team.server.close()
})

const json = (schema: object, more: object = {}) => ({
  content: { 'application/json': { schema, ...more } },
})
const number = { type: 'integer', example: 7, description: 'A number' }
const address = { type: 'object', properties: { city: { type: 'string', example: 'Seoul' } } }
const order = { type: 'object', properties: { id: number, address } }
const limit = { name: 'limit', in: 'query', schema: number }
const trace = { name: 'X-Trace', in: 'header', schema: number, description: 'For support' }
const conflict = { description: 'Already paid', ...json({ properties: { code: number } }) }
const unknown = { ...conflict, description: 'Default error' }

/** In another file. */
const out = { $ref: './others.yaml#/Something' }

const xml = (schema: object) => ({ content: { 'application/xml': { schema } } })
const form = { content: { 'multipart/form-data': { schema: order } } }

const WHOLE = {
  parameters: [limit, trace],
  requestBody: json(order),
  responses: {
    200: json({ type: 'array', items: order }),
    409: conflict,
    '4XX': conflict,
    default: unknown,
  },
}

const fileOf = (operation: object) =>
  JSON.stringify({
    openapi: '3.0.0',
    info: { title: 'Shop' },
    paths: { '/orders': { post: { summary: 'Orders', ...operation } } },
  })

async function send(operation: object) {
  const content = fileOf(operation)
  const { body } = await team.admin.post(`${team.workspace}/imports/openapi/commit`, { content })
  return body
}

const read = async () => (await team.admin.get('/api/documents/1')).body

/** Somebody describes every row by hand. */
async function describeAll() {
  const document = await read()
  const described = JSON.stringify(document).replaceAll(
    /"description":"[^"]*"/g,
    '"description":"By hand"',
  )
  const expectedLatestVersionNumber = document.latestVersionNumber
  await team.admin.put('/api/documents/1', {
    document: { ...JSON.parse(described), expectedLatestVersionNumber },
  })
}

test.each<[string, object, object?]>([
  ['its bodies', { requestBody: json(out), responses: { ...WHOLE.responses, 200: json(out) } }],
  [
    'all of its bodies',
    { requestBody: out, responses: { 200: out, 409: out, '4XX': out, default: out } },
  ],
  [
    'an answer that says more than 200',
    { responses: { 201: out } },
    { responses: { 201: json(order) } },
  ],
  ['all answers at once', { responses: out }, { responses: { 201: json(order), 409: conflict } }],
  ['its parameters', { parameters: [out, out] }],
  ['the list of its parameters', { parameters: out }],
  ['the schema of a parameter', { parameters: [{ ...limit, schema: out }, trace] }],
  [
    'the format of a parameter',
    { parameters: [{ ...limit, schema: undefined, content: out }, trace] },
    { parameters: [{ ...limit, schema: undefined, ...json(number) }, trace] },
  ],
  ['a field', { requestBody: json({ properties: { id: out, address } }) }],
  ['all fields at once', { requestBody: json({ properties: out }) }],
  ['what a schema extends', { requestBody: json({ allOf: [out] }) }],
  ['all that a schema extends', { requestBody: json({ allOf: out }) }],
  ['all schemas that a body may have', { requestBody: json({ oneOf: out }) }],
  [
    'the values of a field',
    { requestBody: json({ properties: { id: { ...number, enum: out }, address } }) },
    { requestBody: json({ properties: { id: { ...number, enum: [7, 8] }, address } }) },
  ],
  [
    'the names of the fields that it needs',
    { requestBody: json({ ...order, required: out }) },
    { requestBody: json({ ...order, required: ['id'] }) },
  ],
  ['an XML body', { requestBody: xml(out) }, { requestBody: xml(order) }],
  ['a form', { requestBody: out }, { requestBody: form }],
  ['the formats of a body', { requestBody: { content: out } }],
  ['one of these formats', { requestBody: { content: { 'application/json': out } } }],
  [
    'an example',
    { requestBody: json(order, { examples: { one: out } }) },
    {
      requestBody: json(order, {
        examples: { one: { value: { id: 1, address: { city: 'Ulsan' } } } },
      }),
    },
  ],
  [
    'the values of a map',
    { requestBody: json({ additionalProperties: out }) },
    { requestBody: json({ additionalProperties: order }) },
  ],
])(
  'a file that leaves %s in another one changes nothing, hand edits included',
  async (_, split, whole = {}) => {
    await send({ ...WHOLE, ...whole })
    await describeAll()
    const before = await read()
    expect(await send({ ...WHOLE, ...split })).toMatchObject({ updatedDocumentCount: 0 })
    expect(await send({ ...WHOLE, ...whole })).toMatchObject({ updatedDocumentCount: 0 })
    expect(await read()).toEqual(before)
  },
)

test.each<[string, object, object?]>([
  ['a sample', { requestBody: json(out, { example: { id: 1, more: 2 } }) }],
  ['another schema', { requestBody: json({ oneOf: [out, { properties: { no: number } }] }) }],
  [
    'the whole parameter',
    { parameters: [{ name: 'by', in: 'query', style: 'deepObject', schema: out }] },
    { parameters: [{ name: 'by', in: 'query', style: 'deepObject', schema: order }] },
  ],
])(
  'where %s is shown in place of what lies in another file, hand edits stay',
  async (_, split, whole = {}) => {
    await send({ ...WHOLE, ...whole })
    await describeAll()
    const { requestFields, queryParameters } = await read()
    await send({ ...WHOLE, ...split })
    await send({ ...WHOLE, ...whole })
    expect(await read()).toMatchObject({ requestFields, queryParameters })
  },
)

test('a new title, parameter, error or body in a split file arrives, and a whole part loses what is gone', async () => {
  await send({ ...WHOLE, requestBody: undefined })
  await describeAll()
  await send({
    summary: 'All orders',
    parameters: [out, { ...limit, name: 'page' }],
    requestBody: json({ properties: { address: out, memo: number } }),
    responses: { 200: json({ properties: { memo: number } }), 409: out, 410: out },
  })
  expect(await read()).toMatchObject({
    title: 'All orders',
    queryParameters: [{ keyName: 'limit', description: 'By hand' }, { keyName: 'page' }],
    headers: [{ keyName: 'X-Trace', description: 'By hand' }],
    requestFields: [{ fieldName: 'address' }, { fieldName: 'memo' }],
    responseFields: [{ fieldName: 'memo' }],
    errorResponses: [
      { statusCode: 409, fields: [{ fieldName: 'code', description: 'By hand' }] },
      { statusCode: 410 },
    ],
  })
})

test('of a file that always leaves parts in another one, each version brings all that it says itself', async () => {
  const split = (name: string, description: string) => {
    const memo = { ...number, description }
    return {
      parameters: [{ ...limit, description, schema: out }],
      requestBody: json({
        properties: { address: { ...out, description }, [name]: memo },
      }),
      responses: {
        200: json({ type: 'array', items: { properties: { address: out, [name]: memo } } }),
        409: { description, ...json({ allOf: [out], properties: { code: memo } }) },
      },
    }
  }
  await send(split('memo', 'Old'))
  for (const [name, description] of [
    ['note', 'Newer'],
    ['remark', 'Newest'],
  ] as const) {
    await send(split(name, description))
    const document = await read()
    expect(document).toMatchObject({
      queryParameters: [{ description }],
      requestFields: [
        { fieldName: 'address', description },
        { fieldName: name, description },
      ],
      responseFields: [{ fieldName: '[]' }, { fieldName: 'address' }, { fieldName: name }],
      errorResponses: [{ title: description, fields: [{ fieldName: 'code', description }] }],
    })
    expect(document.requestFields).toHaveLength(2)
  }
})

test('the members of a parameter stay, however often the file without its schema comes', async () => {
  const pageable = { name: 'pageable', in: 'query' }
  await send({ parameters: [{ ...pageable, schema: order }] })
  await describeAll()
  for (const _ of ['once', 'again']) await send({ parameters: [{ ...pageable, schema: out }] })
  expect((await read()).queryParameters).toMatchObject([
    { keyName: 'id', description: 'By hand' },
    { keyName: 'address', description: 'By hand' },
    { keyName: 'pageable' },
  ])
})

test('every operation keeps the fields that it shares with others', async () => {
  const file = (base: object, items: object) =>
    JSON.stringify({
      openapi: '3.0.0',
      info: { title: 'Shop' },
      paths: Object.fromEntries(
        ['/a', '/b', '/c'].map((path) => [
          path,
          {
            put: {
              parameters: [
                { name: 'ids', in: 'query', schema: { $ref: '#/components/schemas/Ids' } },
              ],
              requestBody: json({ $ref: '#/components/schemas/Order' }),
            },
          },
        ]),
      ),
      components: { schemas: { Order: { allOf: [base] }, Ids: { type: 'array', items } } },
    })
  const commit = async (content: string) =>
    (await team.admin.post(`${team.workspace}/imports/openapi/commit`, { content })).body
  await commit(file(order, { enum: [1, 2] }))
  expect(await commit(file(out, out))).toMatchObject({ updatedDocumentCount: 0 })
  const preview = await team.admin.post(`${team.workspace}/imports/openapi/preview`, {
    content: file(out, out),
  })
  expect(preview.body.warnings).toEqual([
    '외부 파일 참조는 가져오지 않았습니다: PUT /a, PUT /b, PUT /c',
  ])
})

test.each([
  ['another code', { responses: { 202: out } }, 'HTTP 202. Adds.'],
  ['the usual code', { responses: { 200: out } }, 'Adds.'],
  ['another text', { description: 'Adds one.', responses: { 201: out } }, 'HTTP 201. Adds one.'],
])('a file that says %s of an answer in another file is believed', async (_, next, description) => {
  await send({ description: 'Adds.', responses: { 201: json(order) } })
  await send({ description: 'Adds.', ...next })
  expect((await read()).description).toBe(description)
})

test.each<[string, readonly object[], number]>([
  [
    'a part of a form',
    [
      { in: 'formData', name: 'a' },
      { in: 'formData', name: 'b' },
    ],
    1,
  ],
  ['the whole body', [{ in: 'body', schema: order }], 0],
])('Swagger 2.0 keeps %s that is declared in another file', async (_, parameters, index) => {
  const commit = async (some: readonly object[]) => {
    const paths = { '/orders': { post: { parameters: some } } }
    const content = JSON.stringify({ swagger: '2.0', info: { title: 'Shop' }, paths })
    return (await team.admin.post(`${team.workspace}/imports/openapi/commit`, { content })).body
  }
  expect(await commit(parameters)).toMatchObject({ createdDocumentCount: 1 })
  expect((await read()).requestFields).not.toEqual([])
  expect(await commit(parameters.with(index, out))).toMatchObject({ updatedDocumentCount: 0 })
})

test.each([
  ['path', out],
  ['operation', { post: out }],
])('a document whose %s lies in another file stays, and is not called gone', async (_, path) => {
  await send(WHOLE)
  const before = await read()
  const paths = { '/orders': path, '/new': { get: {} } }
  const content = JSON.stringify({ openapi: '3.0.0', info: { title: 'Shop' }, paths })
  const address = `${team.workspace}/imports/openapi`
  const { body } = await team.admin.post(`${address}/preview`, { content })
  expect(body.warnings).toEqual(['외부 파일 참조는 가져오지 않았습니다: /orders'])
  await team.admin.post(`${address}/commit`, { content })
  expect(await read()).toEqual(before)
})

const key = { type: 'apiKey', in: 'header', name: 'X-Key' }
const schemas = { Order: order }
const components = { schemas, securitySchemes: { key } }
const own = { $ref: '#/x-own' }

test.each([
  ['schemas into another one', { components: { ...components, schemas: out } }],
  ['ways to sign in into another one', { components: { ...components, securitySchemes: out } }],
  ['components into another one', { components: out }],
  ['calls for a sign-in into another one', { security: out }],
  ['schemas below another name', { components: { ...components, schemas: own }, 'x-own': schemas }],
  ['components below another name', { components: own, 'x-own': components }],
  ['calls for a sign-in below another name', { security: own, 'x-own': [{ key: [] }] }],
  ['ways to sign in to its top', { components: { schemas }, securityDefinitions: { key } }],
])('a file that moves all of its %s changes nothing', async (_, split) => {
  const send = async (parts: object) => {
    const put = { requestBody: json({ $ref: '#/components/schemas/Order' }) }
    const whole = { components, security: [{ key: [] }], paths: { '/orders': { put } } }
    const content = JSON.stringify({
      openapi: '3.0.0',
      info: { title: 'Shop' },
      ...whole,
      ...parts,
    })
    return (await team.admin.post(`${team.workspace}/imports/openapi/commit`, { content })).body
  }
  await send({})
  expect(await read()).toMatchObject({ headers: [{}], requestFields: [{}, {}, {}] })
  expect(await send(split)).toMatchObject({ updatedDocumentCount: 0 })
})
