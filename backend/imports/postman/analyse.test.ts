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
                    ],
                    url: {
                      raw: '{{baseUrl}}/orders/:id/ships/{{shipId}}?fast=true&off=1',
                      query: [
                        { key: 'fast', value: 'true', description: '빠르게' },
                        { key: 'off', value: '1', disabled: true },
                      ],
                      variable: [{ key: 'id', value: '12' }],
                    },
                    body: { mode: 'raw', raw: '{"count": {{count}}, "memo": "문 앞"}' },
                  },
                  response: [
                    { name: '없음', code: 404, body: '{"code":"E404"}' },
                    { name: '성공', code: 201, body: '{"ok":true}' },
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
        variable: [{ key: 'baseUrl', value: 'https://shop.example/v1/' }],
        auth: { type: 'bearer' },
      },
    ),
  )
  expect(analysis).toMatchObject({
    detectedFormat: 'Postman Collection',
    version: '2.1.0',
    serverUrl: 'https://shop.example/v1',
    categories: [{ path: ['주문'], description: '주문 폴더' }, { path: ['주문', '배송'] }],
    warnings: ['지원하지 않는 메서드는 제외했습니다: PROPFIND /x'],
  })
  const [ship, health] = analysis.operations
  expect(ship).toMatchObject({
    categoryPath: ['주문', '배송'],
    content: {
      title: '배송 시작',
      description: '시작합니다',
      endpoint: '/orders/{id}/ships/{shipId}',
      pathParameters: [{ keyName: 'id', exampleValue: '12' }, { keyName: 'shipId' }],
      queryParameters: [{ keyName: 'fast', description: '빠르게' }],
      headers: [
        { keyName: 'X-Shop' },
        { keyName: 'Authorization', valueExample: 'Bearer {token}' },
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
          body: { mode: 'urlencoded', urlencoded: [{ key: 'client_secret', value: 's-123' }] },
        },
      ),
      get('https://a.example', {
        auth: { type: 'apikey', apikey: [{ key: 'value', value: 'v-123' }] },
      }),
      {
        ...get('https://a.example'),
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

test('an XML body keeps all but its secrets', () => {
  const raw = (password: string, token: string, note: string) => `<?xml version="1.0"?>
    <s:Envelope xmlns:s="http://a.example/"><!-- <Pwd>${note}</Pwd> --><s:Header appKey="${note}">
      <wsse:Password Type="Text">${password}</wsse:Password><User>kim</User>
      <Next>https://a.example/?a=1&amp;pwd=${note}</Next>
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

test.each([
  [['https://a.example/x', 'https://a.example/y'], 'https://a.example'],
  [['https://a.example/x', 'https://b.example/y'], null],
  [['{{unknown}}/x'], null],
  [['{{own}}/x', 'https://kr.shop.example/y'], 'https://kr.shop.example'],
  [['/x'], null],
  [['localhost:3000/x'], 'http://localhost:3000'],
])('%j share the base URL %s', (urls, expected) => {
  const variable = [
    { key: 'own', value: 'https://{{region}}.shop.example' },
    { key: 'region', value: 'kr' },
  ]
  const requests = urls.map((url) => get(url))
  expect(analysePostman(collection(requests, { variable })).serverUrl).toBe(expected)
})
