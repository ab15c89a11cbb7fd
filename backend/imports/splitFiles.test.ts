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

/** In another file. */
const out = { $ref: './others.yaml#/Something' }

const bare = { properties: { id: { type: 'integer' }, tags: { type: 'array', items: {} } } }
const xml = (schema: object) => ({ content: { 'application/xml': { schema } } })

const WHOLE = {
  parameters: [limit, trace],
  requestBody: json(order),
  responses: { 200: json({ type: 'array', items: order }), 409: conflict, default: conflict },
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

const namesOf = (fields: readonly { readonly fieldName: string }[]) =>
  fields.map(({ fieldName }) => fieldName)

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
  ['all of its bodies', { requestBody: out, responses: { 200: out, 409: out, default: out } }],
  [
    'its parameters',
    { parameters: [out, out] },
    { parameters: [{ name: 'Content-Type', in: 'header', example: 'text/json' }, limit, trace] },
  ],
  [
    'the schemas of its parameters',
    {
      parameters: [
        { ...limit, schema: out },
        { ...trace, schema: out },
      ],
    },
  ],
  ['a field', { requestBody: json({ properties: { id: number, address: out } }) }],
  ['what a schema extends', { requestBody: json({ allOf: [out] }) }],
  [
    'what a field extends',
    {
      requestBody: json({
        properties: { id: { allOf: [out] }, address: { allOf: [out], properties: {} } },
      }),
    },
  ],
  [
    'the items of a list',
    { responses: { ...WHOLE.responses, 200: json({ type: 'array', items: out }) } },
  ],
  [
    'the example of a body',
    { requestBody: json(bare, { examples: { a: out } }) },
    { requestBody: json(bare, { examples: { a: { value: { id: 5, tags: ['a'] } } } }) },
  ],
  [
    'the example of what a schema extends',
    { requestBody: json({ allOf: [out, bare] }) },
    { requestBody: json({ allOf: [{ example: { id: 5, tags: ['a'], at: 'now' } }, bare] }) },
  ],
  ['an XML body', { requestBody: xml(out) }, { requestBody: xml(order) }],
  [
    'a form',
    { requestBody: out },
    { requestBody: { content: { 'multipart/form-data': { schema: order } } } },
  ],
  ['one of several schemas', { requestBody: json({ oneOf: [out, out] }) }],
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

test('what a split file says itself arrives, and what it says no longer goes', async () => {
  await send(WHOLE)
  await describeAll()
  await send({
    summary: 'All orders',
    parameters: [{ ...limit, name: 'page' }, trace, { name: 'lang', in: 'query', schema: out }],
    requestBody: json({ properties: { address: out, memo: number } }),
    responses: {
      200: json({ type: 'array', items: { allOf: [out, { properties: { memo: number } }] } }),
      409: { description: 'Paid', ...json(out) },
      410: out,
    },
  })
  const document = await read()
  expect(document).toMatchObject({
    title: 'All orders',
    requestFields: [
      { fieldName: 'address', description: 'By hand' },
      { fieldName: 'city', description: 'By hand', exampleValue: 'Seoul' },
      { fieldName: 'memo', description: 'A number' },
    ],
  })
  expect(document.queryParameters).toMatchObject([{ keyName: 'page' }, { keyName: 'lang' }])
  expect(namesOf(document.responseFields)).toEqual(['[]', 'id', 'address', 'city', 'memo'])
  expect(document.errorResponses).toMatchObject([
    { statusCode: 409, title: 'Paid', fields: [{ fieldName: 'code', description: 'By hand' }] },
    { statusCode: 410 },
  ])
})

test('every operation keeps the fields that it shares with others', async () => {
  const file = (base: object) =>
    JSON.stringify({
      openapi: '3.0.0',
      info: { title: 'Shop' },
      paths: Object.fromEntries(
        ['/a', '/b', '/c'].map((path) => [
          path,
          { put: { requestBody: json({ $ref: '#/components/schemas/Order' }) } },
        ]),
      ),
      components: { schemas: { Order: { allOf: [base] } } },
    })
  const commit = async (content: string) =>
    (await team.admin.post(`${team.workspace}/imports/openapi/commit`, { content })).body
  await commit(file(order))
  expect(await commit(file(out))).toMatchObject({ updatedDocumentCount: 0 })
  const preview = await team.admin.post(`${team.workspace}/imports/openapi/preview`, {
    content: file(out),
  })
  expect(preview.body.warnings).toEqual([
    '외부 파일 참조는 가져오지 않았습니다: PUT /a, PUT /b, PUT /c',
  ])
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

test('a document whose path lies in another file is not called gone', async () => {
  await send(WHOLE)
  const paths = { '/orders': out, '/new': { get: {} } }
  const content = JSON.stringify({ openapi: '3.0.0', info: { title: 'Shop' }, paths })
  const { body } = await team.admin.post(`${team.workspace}/imports/openapi/preview`, { content })
  expect(body.warnings).toEqual(['외부 파일 참조는 가져오지 않았습니다: /orders'])
})
