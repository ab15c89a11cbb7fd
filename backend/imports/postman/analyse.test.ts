import { expect, test } from 'vitest'
import { analysePostman } from './analyse.ts'

const get = (url: unknown, more: object = {}) => ({
  name: '조회',
  request: { method: 'GET', url, ...more },
})

const collection = (item: object[], more: object = {}) => ({
  info: {
    name: '상점',
    schema: 'https://schema.getpostman.com/json/collection/v2.1.0/collection.json',
  },
  item,
  ...more,
})

test('a collection becomes documents in its folders', () => {
  const analysis = analysePostman(
    collection(
      [
        {
          name: '주문',
          description: { content: '주문 폴더' },
          item: [
            {
              name: '배송',
              item: [
                {
                  name: '배송 시작',
                  request: {
                    method: 'POST',
                    description: '시작합니다',
                    header: [
                      { key: 'X-Shop', value: '7' },
                      { key: 'X-Off', value: '1', disabled: true },
                      { key: 'X-Dry-Run', value: '1', disabled: true, description: '시험' },
                      { key: 'authorization', disabled: true, description: '로그인' },
                    ],
                    url: {
                      raw: '{{baseUrl}}/orders/:id/ships/{{shipId}}?fast=true&off=1',
                      query: [
                        { key: 'fast', value: 'true', description: '빠르게' },
                        { key: 'off', value: '1', disabled: true, description: { content: null } },
                        { key: 'size', value: '1', disabled: true, description: '개수' },
                      ],
                      variable: [{ key: 'id', value: '12' }],
                    },
                    body: { mode: 'raw', raw: '{"count": {{count}}, "memo": "문 앞"}' },
                  },
                  response: [
                    { name: '없음', code: 404, body: '{"code":"E404"}' },
                    { name: '성공', code: 201, body: '{"ok":true}' },
                    { name: '다른 성공', code: 200, body: '{"id":1}' },
                  ],
                },
              ],
            },
          ],
        },
        get('{{baseUrl}}/health'),
        { name: '묶음', request: { method: 'PROPFIND', url: '{{baseUrl}}/x' } },
      ],
      {
        variable: [
          { key: 'baseUrl', value: 'https://shop.example/v1/' },
          { key: 'shipId', value: '7', description: '배송 번호' },
          { key: 'shipId', value: '8', disabled: true },
        ],
        auth: { type: 'bearer' },
      },
    ),
  )
  expect({ ...analysis, warnings: analysis.warnings.texts() }).toMatchObject({
    detectedFormat: 'Postman Collection',
    version: '2.1.0',
    serverUrl: 'https://shop.example/v1',
    categories: [{ path: ['주문'], description: '주문 폴더' }, { path: ['주문', '배송'] }],
    warnings: [
      '지원하지 않는 메서드는 제외했습니다: PROPFIND /x',
      '성공 응답은 첫 번째만 가져왔습니다: POST /orders/{id}/ships/{shipId}',
    ],
  })
  const [ship, health] = analysis.operations
  expect(ship).toMatchObject({
    categoryPath: ['주문', '배송'],
    content: {
      title: '배송 시작',
      description: 'HTTP 201. 시작합니다',
      endpoint: '/orders/{id}/ships/{shipId}',
      pathParameters: [
        { keyName: 'id', exampleValue: '12' },
        { keyName: 'shipId', exampleValue: '7', description: '배송 번호' },
      ],
      queryParameters: [
        { keyName: 'fast', description: '빠르게' },
        { keyName: 'size', exampleValue: '', required: false, description: '개수' },
      ],
      headers: [
        { keyName: 'X-Shop' },
        { keyName: 'Authorization', valueExample: 'Bearer {token}' },
        { keyName: 'X-Dry-Run', valueExample: '', description: '시험' },
      ],
      requestFields: [{ fieldName: 'count', exampleValue: '{{count}}' }, { fieldName: 'memo' }],
      responseFields: [{ fieldName: 'ok', type: 'BOOLEAN' }],
      errorResponses: [{ statusCode: 404, title: '없음', fields: [{ exampleValue: 'E404' }] }],
    },
  })
  expect(health).toMatchObject({ categoryPath: [], content: { endpoint: '/health' } })
})

test('real credentials stay behind, placeholders come along', () => {
  const { operations } = analysePostman(
    collection([
      get(
        {
          raw: 'https://kim:p-123@a.example/:token?api_key=k-123&serviceKey=k%2F123',
          variable: [{ key: 'token', value: 't-123' }],
        },
        {
          header: [
            { key: 'Authorization', value: 'Bearer real-123' },
            { key: 'Cookie', value: 'sid=123' },
            { key: 'X-Api-Key', value: '{{key}}' },
            { key: 'Ocp-Apim-Subscription-Key', value: 'k-123' },
            { key: 'X-User', value: 'Bearer real-123' },
          ],
          body: {
            mode: 'urlencoded',
            urlencoded: [
              { key: 'client_secret', value: 's-123' },
              { key: 'user', value: '{"name":"kim","pwd":"p-123"}' },
              { key: 'typed', value: "{'id': {{id}}, 'pwd': 'p-123'}" },
              { key: 'xml', value: '<User><Pwd>p-123</Pwd></User>' },
              { key: 'line', value: 'name=kim&pwd=p-123' },
              { key: 'text', value: 'Open "https://kim:p-123@a.example/?token=t-123" now' },
              { key: 'pair', value: '{"name":"password","value":"p-123"}' },
              { key: 'jwt', value: 'eyJhbGciOiJub25lIn0.eyJpZCI6Ijc3In0.s-123' },
              { key: 'query', value: '# 5" wide\nmutation { setPassword(to: "p-123") }' },
            ],
          },
        },
      ),
      get('https://a.example/verify/eyJhbGciOiJub25lIn0.eyJpZCI6Ijc3In0.s-123', {
        auth: { type: 'apikey', apikey: [{ key: 'value', value: 'v-123' }] },
        body: { mode: 'raw', raw: 'grant_type=password&password=p-123' },
      }),
      get('https://a.example', {
        body: {
          mode: 'graphql',
          graphql: {
            query: '{ a(by: {password: "p-\\"123", token : """t-"123""", pwd: 123}) }',
            variables: '{"pwd": "p-123"}',
          },
        },
      }),
      {
        ...get('https://a.example'),
        name: 'https://a.example?token=t-123',
        response: [
          {
            code: 200,
            body: `{"accessToken":"a-123","user":{"pwd":123},"tokens":["t-123"],
              "credentials":{"id":"i-123"},"next":"https://kim:p-123@a.example/?page=2&apiKey=k-123"}`,
          },
        ],
      },
    ]),
  )
  expect(JSON.stringify(operations)).not.toContain('123')
  expect(operations[0]?.content.headers).toMatchObject([
    { valueExample: 'Bearer {token}' },
    { valueExample: '{Cookie}' },
    { valueExample: '{{key}}' },
    { valueExample: '{Ocp-Apim-Subscription-Key}' },
    { valueExample: 'Bearer {token}' },
    { keyName: 'Content-Type' },
  ])
})

test('a variable brings no secret', () => {
  const variable = [
    { key: 'user', value: 'kim' },
    { key: 'pwd', value: 'p#123' },
    { key: 'token', value: 't-123' },
    { key: 'key', value: 'k-123' },
    { key: 'host', value: 'kim:p-123@a.example' },
    { key: 'hidden', value: 'h-123', type: 'secret' },
  ]
  const requests = [
    get('https://{{user}}:{{pwd}}@a.example/{{token}}/{{key}}/{{hidden}}'),
    get('{{host}}/x'),
  ]
  const { operations } = analysePostman(collection(requests, { variable }))
  expect(JSON.stringify(operations)).not.toContain('123')
})

test.each([
  '{"id": {{id}},  "token": "{{token}}"}',
  '{ token(of: "{{token}}") }',
  '<b>Bold</b><br>and <i>"token"</i>',
  '<1 of 2>',
  'kim@a.example',
  'YWJjdG9rZW5hYg==',
  'Unknown "page": the token {id} is {1}',
  'Dear "{{name}}", your token: "{{code}}" is valid for "5 minutes"',
  'ssh://git@a.example/b.git',
])('the value %s has no secret and stays as it is', (value) => {
  const body = { mode: 'formdata', formdata: [{ key: 'a', value }] }
  const { operations } = analysePostman(collection([get('https://a.example', { body })]))
  expect(operations[0]?.content.requestFields).toMatchObject([{ exampleValue: value }])
})

test('an XML body keeps all but its secrets', () => {
  const raw = (password: string, token: string, note: string) => `<?xml version="1.0"?>
    <s:Envelope xmlns:s="http://a.example/"><!-- <Pwd>${note}</Pwd> --><s:Header appKey="${note}"
        next="https://a.example/?a=1&amp;pwd=${note}">
      <wsse:Password Type="Text">${password}</wsse:Password><User>kim</User>
      <Next>https://a.example/?a=1&amp;pwd=${note}</Next>
      <Json><![CDATA[{"pwd":"${note}","b":"<i>&"}]]></Json><Xml><![CDATA[<Pwd>${note}</Pwd>]]></Xml>
      <Token value="${note}"><Id>${token}</Id></Token><Key>{{key}}</Key><Pwd>{{pwd}}</Pwd>
    </s:Header></s:Envelope>`
  const body = { mode: 'raw', raw: raw('p&amp;123', '<![CDATA[<123>]]>', '123') }
  const { operations } = analysePostman(collection([get('https://a.example', { body })]))
  expect(operations[0]?.content.requestBodyRaw).toBe(raw('', '', ''))
})

test('an encoded value is read as it was meant', () => {
  const { operations } = analysePostman(
    collection([get('https://a.example/a?at%5Bgte%5D=2024-01-01T00%3A00%2B09:00&rate=100%')]),
  )
  expect(operations[0]?.content.queryParameters).toMatchObject([
    { keyName: 'at[gte]', exampleValue: '2024-01-01T00:00+09:00' },
    { keyName: 'rate', exampleValue: '100%' },
  ])
})

test.each([
  [{ mode: 'raw', raw: '{"id": 1234567890123456789}' }, 'NUMBER', '1234567890123456789'],
  [{ mode: 'raw', raw: "// new\n{id: 'a', /* or {{id}} */}" }, 'STRING', 'a'],
  [{ mode: 'raw', raw: '{"max_tokens": 256}' }, 'NUMBER', '256'],
  [{ mode: 'raw', raw: 'user={{name}}-A+B C' }, 'STRING', '{{name}}-A B C'],
  [{ mode: 'raw', raw: 'broken={"id":"7","pwd":"p' }, 'STRING', '{"id":"","pwd":""'],
  [
    { mode: 'formdata', formdata: [{ key: 'scan', type: 'file', src: '/home/kim/scan.png' }] },
    'STRING',
    '@file',
  ],
])(
  'of the body %j comes a field of the type %s with the example %s',
  (body, type, exampleValue) => {
    const { operations } = analysePostman(collection([get('https://a.example', { body })]))
    expect(operations[0]?.content.requestFields).toMatchObject([{ type, exampleValue }])
  },
)

test('a GraphQL request is described as it is sent', () => {
  const graphql = {
    query: 'query a { a(token: "{{token}}") }',
    operationName: 'a',
    variables: '{"id": {{id}}, "text": "Hello, {{name}}"}',
  }
  const { operations } = analysePostman(
    collection([get('https://a.example', { body: { mode: 'graphql', graphql } })]),
  )
  const sent = JSON.parse(operations[0]?.content.requestBodyRaw ?? '')
  expect(sent).toEqual({ ...graphql, variables: { id: '{{id}}', text: 'Hello, {{name}}' } })
})

test.each([
  [[{ name: '저장한 요청' }, { code: null, body: '{"id":1}' }], 1, []],
  [[{ code: 204 }, { code: 200, body: '{"id":1}' }], 1, []],
  [[{ status: 'Bad Gateway', body: '{"id":1}' }], 0, [null]],
  [[{ code: 404 }, { body: '{"id":1}' }], 0, [404, null]],
])('of the saved answers %j, %d is the success', (response, successes, errors) => {
  const { operations } = analysePostman(collection([{ ...get('https://a.example'), response }]))
  const content = operations[0]?.content
  expect(content?.responseFields).toHaveLength(successes)
  expect(content?.errorResponses.map(({ statusCode }) => statusCode)).toEqual(errors)
})

test.each([
  [['https://a.example/x', 'https://a.example/y'], 'https://a.example'],
  [['https://a.example/x', 'https://b.example/y'], null],
  [['{{unknown}}/x'], null],
  [['{{own}}/x', 'https://kr.shop.example/y'], 'https://kr.shop.example'],
  [['/x'], null],
  [['localhost:3000/x'], 'http://localhost:3000'],
  [['{{many}}/x'], null],
])('%j share the base URL %s', (urls, expected) => {
  const variable = [
    { key: 'own', value: 'https://{{region}}.shop.example' },
    { key: 'region', value: 'kr' },
    { key: 'many', value: '{{region}}'.repeat(1001) },
  ]
  const requests = urls.map((url) => get(url))
  expect(analysePostman(collection(requests, { variable })).serverUrl).toBe(expected)
})
