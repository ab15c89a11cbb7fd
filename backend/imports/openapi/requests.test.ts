import { expect, test } from 'vitest'
import type { DocumentBodyInput } from '../../../contract/api/documents.ts'
import { readJsonOrYaml } from '../source.ts'
import { analyseOpenApi } from './analyse.ts'

/** What becomes of `POST /a`, from an object or the text of one. */
function imported(operation: object | string, schemas: object = {}): DocumentBodyInput {
  const text = typeof operation === 'string' ? operation : JSON.stringify(operation)
  const rest = `"components": {"schemas": ${JSON.stringify(schemas)}}`
  const file = readJsonOrYaml(`{"openapi": "3.1.0", "paths": {"/a": {"post": ${text}}}, ${rest}}`)
  return analyseOpenApi(file).operations[0]?.content as DocumentBodyInput
}

const sent = (schema: object, type = 'application/json') => ({
  requestBody: { content: { [type]: { schema } } },
})
const namesOf = (fields: DocumentBodyInput['requestFields']) =>
  fields.map(({ fieldName, depth }) => '  '.repeat(depth) + fieldName)

test('requests and answers leave out what stands only on the other side', () => {
  const schemas = {
    Id: { type: 'integer', readOnly: true },
    User: {
      allOf: [{ properties: { id: { $ref: '#/components/schemas/Id' } } }],
      properties: {
        name: {},
        password: { allOf: [{ type: 'string' }, { writeOnly: true }] },
        homes: { items: { properties: { city: {}, since: { readOnly: true } } } },
      },
    },
  }
  const user = { $ref: '#/components/schemas/User' }
  const example = { id: 7, name: 'Kim' }
  const { requestFields, requestBodyRaw, responseFields } = imported(
    {
      requestBody: { content: { 'application/json': { schema: user, example } } },
      responses: { 200: { content: { 'application/json': { schema: user } } } },
    },
    schemas,
  )
  expect(namesOf(requestFields)).toEqual(['name', 'password', 'homes', '  city'])
  expect(JSON.parse(requestBodyRaw)).toEqual({ name: 'Kim', password: '', homes: [{ city: '' }] })
  expect(namesOf(responseFields)).toEqual(['id', 'name', 'homes', '  city', '  since'])
  const xml = imported(sent(user, 'application/xml'), schemas).requestBodyRaw
  expect(xml.match(/\w+(?= \/>)/g)).toEqual(['name', 'password', 'city'])
})

test.each([
  ['{"const": "card"}', { type: 'STRING', enumValues: 'card' }],
  ['{"const": true, "example": null, "default": null}', { type: 'BOOLEAN', exampleValue: '' }],
  ['{"type": "array", "items": {"const": 2}}', { exampleValue: '[2]', enumValues: '2' }],
  ['{"type": "array", "example": "[\\"x\\", \\"y\\"]"}', { exampleValue: '["x","y"]' }],
  ['{"deprecated": true, "description": "Old."}', { description: 'Deprecated. Old.' }],
  [
    '{"deprecated": true, "description": "Deprecation notice"}',
    { description: 'Deprecation notice' },
  ],
  ['{"maxLength": 20.0}', { length: '20' }],
])('a field with %s is shown as %j', (schema, row) => {
  const body = `{"schema": {"properties": {"a": ${schema}}}}`
  const { requestFields } = imported(`{"requestBody": {"content": {"application/json": ${body}}}}`)
  expect(requestFields).toEqual([expect.objectContaining(row)])
})

test('a list is a list, and null is null wherever a body can say so', () => {
  const example = [{ id: 1, until: null, tags: [null], of: { at: null } }]
  const schema = { items: { properties: { id: {}, until: { type: 'number' } } } }
  const described = imported({
    requestBody: { content: { 'application/json': { schema, example } } },
  })
  expect(JSON.parse(described.requestBodyRaw)).toEqual([{ id: '1', until: null }])
  const shown = imported({ requestBody: { content: { 'application/json': { example } } } })
  expect(JSON.parse(shown.requestBodyRaw)).toEqual(example)
  expect(namesOf(shown.requestFields)).toEqual([
    '[]',
    '  id',
    '  until',
    '  tags',
    '  of',
    '    at',
  ])
  const xml = imported({ requestBody: { content: { 'text/xml': { schema, example } } } })
  expect(xml.requestBodyRaw).toContain('<until />')
})

test.each([
  [{ schema: { type: 'string', example: 'New name' } }, 'New name'],
  [{ schema: { type: 'integer' } }, 0],
  [{ example: 5 }, 5],
  [{ schema: { properties: { value: { type: 'integer' } } } }, { value: 0 }],
])('a body that is declared as %j is %j', (media, body) => {
  const { requestBodyRaw } = imported({ requestBody: { content: { 'application/json': media } } })
  expect(JSON.parse(requestBodyRaw)).toEqual(body)
})

test.each(['', '\n# no JSON'])('numbers keep all their digits, whatever follows: "%s"', (end) => {
  const example = '{"id": 1234567890123456789, "price": 1.10, "all": [12345678901234567.89]}'
  const file = `{"openapi": "3.0.0", "info": {"version": 1.10}, "paths": {"/a": {"post":
    {"requestBody": {"content": {"application/json": {"example": ${example}}}}}}}}${end}`
  const { version, operations } = analyseOpenApi(readJsonOrYaml(file))
  expect(version).toBe('1.10')
  const content = operations[0]?.content
  expect(content?.requestFields.map(({ type, exampleValue }) => [type, exampleValue])).toEqual([
    ['NUMBER', '1234567890123456789'],
    ['NUMBER', '1.10'],
    ['ARRAY', '[12345678901234567.89]'],
  ])
  expect(content?.requestBodyRaw.replace(/\s/g, '')).toBe(example.replace(/\s/g, ''))
})

test('YAML keeps the first digit of a postcode, and names that are numbers', () => {
  const content = '{ application/json: { example: { zip: 01234, 1.10: yes } } }'
  const file = `openapi: 3.0.0\npaths: { /a: { post: { requestBody: { content: ${content} } } } }`
  const [operation] = analyseOpenApi(readJsonOrYaml(file)).operations
  expect(operation?.content.requestFields).toMatchObject([
    { fieldName: 'zip', exampleValue: '01234' },
    { fieldName: '1.10' },
  ])
})

test.each([
  [['application/json'], []],
  [['application/merge-patch+json'], ['application/merge-patch+json']],
  [['application/json-patch+json', 'application/json; charset=utf-8'], []],
  [['application/*+json'], []],
  [['text/xml'], ['text/xml']],
  [['multipart/form-data'], ['multipart/form-data']],
  [['image/*', 'image/png', 'text/plain'], ['image/png']],
  [[''], []],
])('a body that may be %j has the header %j', (types, values) => {
  const schema = { properties: { a: {} } }
  const content = Object.fromEntries(types.map((type) => [type, { schema }]))
  const { headers } = imported({ requestBody: { content } })
  expect(headers.map(({ valueExample }) => valueExample)).toEqual(values)
})

test('a header that is declared without a value gets the type of the body', () => {
  const parameters = [{ in: 'header', name: 'content-type' }]
  const { headers } = imported({ ...sent({}, 'text/xml'), parameters })
  expect(headers).toMatchObject([{ keyName: 'content-type', valueExample: 'text/xml' }])
})

test('a header that a call needs shows its place, unless the file has an example', () => {
  const header = (name: string, more: object = {}) => ({ in: 'header', name, ...more })
  const { headers } = imported({
    parameters: [
      header('X-Token', { required: true }),
      header('X-Shop', { required: true, schema: { enum: ['KR', 'JP'] } }),
      header('X-Trace'),
      header('Accept', { required: true }),
    ],
  })
  expect(headers.map(({ valueExample }) => valueExample)).toEqual(['{X-Token}', 'KR', '', ''])
})

test('a form that is described by the line that is sent arrives as one', () => {
  const media = { schema: { type: 'string' }, example: 'title=Roast pork&count=3' }
  const { headers, requestBodyRaw } = imported({
    parameters: [{ in: 'header', name: 'Content-Type', example: 'application/json' }],
    requestBody: { content: { 'application/x-www-form-urlencoded': media } },
  })
  expect(headers).toMatchObject([{ valueExample: 'application/x-www-form-urlencoded' }])
  expect(JSON.parse(requestBodyRaw)).toEqual({ title: 'Roast pork', count: '3' })
})

test('the list that a form needs is sent with a blank, as it can not be empty', () => {
  const properties = { tags: { type: 'array', items: { type: 'string' } }, more: { items: {} } }
  const bodyAs = (type: string) =>
    JSON.parse(imported(sent({ required: ['tags'], properties }, type)).requestBodyRaw)
  expect(bodyAs('application/x-www-form-urlencoded')).toEqual({ tags: [''], more: [] })
  expect(bodyAs('multipart/form-data')).toEqual({ tags: [''], more: [] })
  expect(bodyAs('application/json')).toEqual({ tags: [], more: [] })
})

const typed = (type: string, name: string) => ({
  properties: { type: { enum: [type] }, [name]: { type: 'string' } },
})
const [bank, card] = [typed('bank', 'iban'), typed('card', 'number')]
const [byBank, byCard] = [
  { type: 'bank', iban: 'DE12' },
  { type: 'card', number: '4242' },
]
const ways = { oneOf: [{ type: 'null' }, bank, card] }
const shared = { properties: { id: {}, type: { type: 'string' } } }

test.each<[string, object, unknown, unknown]>([
  ['the example', ways, byCard, byCard],
  ['no example', ways, undefined, { type: 'bank', iban: '' }],
  ['an example of none', ways, { iban: 'DE12', number: '4242' }, { type: 'bank', iban: 'DE12' }],
  ['that of a list', { items: ways }, [byCard, byBank], [byCard]],
  ['that of a member', { properties: { way: ways } }, { way: byCard }, { way: byCard }],
  [
    "a member's own example",
    { properties: { way: { ...ways, example: byBank } } },
    { way: byCard },
    { way: byBank },
  ],
  [
    "a member's example beside its reference",
    { properties: { way: { $ref: '#/components/schemas/Choice', example: byCard } } },
    undefined,
    { way: byCard },
  ],
  [
    'an example with members from beside the choice',
    { ...shared, ...ways },
    { id: '7', ...byCard },
    { id: '7', ...byCard },
  ],
  [
    'an example of schemas that extend another',
    { anyOf: [bank, card].map((one) => ({ allOf: [shared, one] })) },
    { id: '7', ...byCard },
    { id: '7', ...byCard },
  ],
])('of several possible schemas, %s decides which is shown', (_, schema, example, body) => {
  const media = { schema: { $ref: '#/components/schemas/Way' }, example }
  const { requestBodyRaw } = imported(
    { requestBody: { content: { 'application/json': media } } },
    { Way: schema, Choice: ways },
  )
  expect(JSON.parse(requestBodyRaw)).toEqual(body)
})

const WAY = { $ref: '#/components/schemas/Way' }

test('each of many requests shows the schema of its own example', () => {
  const names = Array.from({ length: 1000 }, (_, index) => [`member${index}`, {}])
  const wide = { properties: { ...card.properties, ...Object.fromEntries(names) } }
  const paths = Array.from({ length: 150 }, (_, index) => {
    const content = { 'application/json': { schema: WAY, example: index % 2 ? byCard : byBank } }
    return [`/${index}`, { post: { requestBody: { content } } }]
  })
  const { operations } = analyseOpenApi({
    openapi: '3.0.0',
    paths: Object.fromEntries(paths),
    components: { schemas: { Way: { oneOf: [bank, wide] } } },
  })
  const second = operations.map(({ content }) => content.requestFields[1]?.fieldName)
  expect(second).toEqual(paths.map((_, index) => (index % 2 ? 'number' : 'iban')))
})

test('only requests that show a schema of another file leave something out', () => {
  const outer = { ...card, allOf: [{ $ref: 'people.json' }] }
  const content = (example: object) => ({ 'application/json': { schema: WAY, example } })
  const { operations } = analyseOpenApi({
    openapi: '3.0.0',
    paths: {
      '/card': { post: { requestBody: { content: content(byCard) } } },
      '/bank': { post: { requestBody: { content: content(byBank) } } },
    },
    components: { schemas: { Way: { oneOf: [bank, outer] } } },
  })
  expect(operations.map(({ unread }) => [...(unread?.parts ?? [])])).toEqual([['request'], []])
})

test('the files of a form have the example that is sent as one', () => {
  const binary = { type: 'string', format: 'binary' }
  const properties = {
    scan: { ...binary, example: 'scan.png' },
    pages: { type: 'array', items: binary },
    file: { type: 'string' },
    note: { type: 'string' },
  }
  const examplesIn = (type: string) =>
    imported(sent({ properties }, type)).requestFields.map(({ exampleValue }) => exampleValue)
  expect(examplesIn('multipart/form-data')).toEqual(['@file', '["@file"]', '@file', ''])
  expect(examplesIn('application/json')).toEqual(['scan.png', '[]', '', ''])
})

test.each([
  [{ style: 'deepObject' }, ['created[gte]: NUMBER 5', 'created[by][name]: STRING ']],
  [{}, ['gte: NUMBER 5', 'by: STRING ']],
  [{ explode: false }, ['created: STRING {"gte":5}']],
])('an object in the query with %j has the rows %j', (way, rows) => {
  const schema = {
    properties: { gte: { type: 'integer' }, by: { properties: { name: {} } } },
  }
  const parameter = { in: 'query', name: 'created', ...way, schema, example: { gte: 5 } }
  const { queryParameters } = imported({ parameters: [parameter] })
  expect(
    queryParameters.map((row) => `${row.keyName}: ${row.dataType} ${row.exampleValue}`),
  ).toEqual(rows)
})

const list = { type: 'array', items: { type: 'integer' } }
const standard = { ...list, default: [1, 2] }

test.each<[object, example: string, byDefault: string]>([
  [{ schema: standard }, '1', '1,2'],
  [{ schema: list, example: [3, 4] }, '3', ''],
  [{ schema: list, example: '[3, 4]' }, '3', ''],
  [{ schema: { ...list, default: [1] } }, '', '1'],
  [{ schema: standard, example: [3, 4], explode: false }, '3,4', '1,2'],
  [{ schema: standard, style: 'spaceDelimited' }, '', '1 2'],
  [{ schema: standard, style: 'pipeDelimited', explode: true }, '1', '1|2'],
  [{ content: { 'application/json': { schema: list } }, example: [3, 4] }, '[3,4]', ''],
  [{ ...standard, collectionFormat: 'multi' }, '1', '1,2'],
  [{ ...standard, collectionFormat: 'tsv' }, '', '1\t2'],
  [standard, '', '1,2'],
])('a list in the query that is declared as %j has the example "%s"', (parameter, example, all) => {
  const { queryParameters } = imported({ parameters: [{ in: 'query', name: 'ids', ...parameter }] })
  expect(queryParameters).toMatchObject([{ exampleValue: example, defaultValue: all }])
})

test('how to get a key stands where it is sent, unless the operation says so itself', () => {
  const key = { type: 'apiKey', description: 'Ask *us*.' }
  const { operations } = analyseOpenApi({
    openapi: '3.0.0',
    paths: {
      '/a': {
        get: {
          security: [{ key: [], token: [], shop: [] }],
          parameters: [
            { in: 'header', name: 'X-Token' },
            { in: 'header', name: 'X-Shop', description: 'Your shop' },
          ],
        },
      },
    },
    components: {
      securitySchemes: {
        key: { ...key, in: 'query', name: 'key' },
        token: { ...key, in: 'header', name: 'X-Token' },
        shop: { ...key, in: 'header', name: 'X-Shop' },
      },
    },
  })
  expect(operations[0]?.content).toMatchObject({
    queryParameters: [{ keyName: 'key', description: 'Ask us.' }],
    headers: [{ description: 'Ask us.' }, { description: 'Your shop' }],
  })
})

test('the first way to sign in has a row, which names the others', () => {
  const token = { type: 'http', scheme: 'bearer' }
  const { operations } = analyseOpenApi({
    openapi: '3.0.0',
    security: [
      { user: [] },
      {},
      { key: [], shop: [] },
      { token: [] },
      { login: [] },
      { session: [] },
    ],
    paths: { '/a': { get: {} } },
    components: {
      securitySchemes: {
        user: { type: 'http', scheme: 'basic', description: 'Ask us.' },
        key: { type: 'apiKey', in: 'header', name: 'X-Key' },
        shop: { type: 'apiKey', in: 'query', name: 'shop' },
        token,
        login: token,
        session: { type: 'apiKey', in: 'cookie', name: 'session' },
      },
    },
  })
  expect(operations[0]?.content.headers).toMatchObject([
    {
      valueExample: 'Basic {credentials}',
      description: 'Ask us.\n\nOr X-Key: {apiKey}, shop={apiKey}\nOr Authorization: Bearer {token}',
    },
  ])
})

test('a path that names a parameter twice has a row for each place', () => {
  const parameters = [{ in: 'path', name: 'id', example: 7 }]
  const paths = { '/a/{id}/b/{id}': { get: { parameters } } }
  const [operation] = analyseOpenApi({ openapi: '3.0.0', paths }).operations
  expect(operation?.content.pathParameters).toMatchObject(
    Array(2).fill({ keyName: 'id', exampleValue: '7' }),
  )
})
