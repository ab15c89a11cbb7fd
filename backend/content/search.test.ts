import { expect, test } from 'vitest'
import { EMPTY_API } from './content.ts'
import { findPlace, searchTerms, searchText } from './search.ts'

const payment = searchText({
  ...EMPTY_API,
  title: '결제 승인',
  description: 'Approves a payment',
  method: 'POST',
  endpoint: '/payments/{paymentId}/approve',
  headers: [{ keyName: 'X-Request-Id', valueExample: '', description: '', sortOrder: 0 }],
  errorResponses: [
    {
      statusCode: 409,
      title: '이미 승인됨',
      description: '',
      sortOrder: 0,
      fields: [],
      bodyRaw: '',
    },
  ],
})
const guide = searchText({
  ...EMPTY_API,
  documentType: 'TEXT',
  content: '<p class="lead">A &amp; B<br>시작하기</p>',
})
const mapping = searchText({
  ...EMPTY_API,
  documentType: 'INTERFACE',
  content: '{"sourceSystem":{"id":"row-7","name":"ERP"}}',
})

test.each([
  [payment, '승인', 'TITLE'],
  [payment, '정산', 'CATEGORY'],
  [payment, '정산 승인', 'TITLE'],
  [payment, 'post PAYMENTS', 'ENDPOINT'],
  [payment, 'approves', 'CONTENT'],
  [payment, ' x-request-id ', 'REQUEST'],
  [payment, '409', 'ERROR'],
  [payment, '승인 환불', null],
  [guide, 'a & b 시작하기', 'CONTENT'],
  [guide, 'lead', null],
  [mapping, 'erp', 'CONTENT'],
  [mapping, 'sourcesystem', null],
  [mapping, 'row-7', null],
])('%#: "%s" finds "%s" in %s', (text, query, place) => {
  const terms = searchTerms(query).map((term) => Buffer.from(term))
  expect(findPlace(Buffer.from(text), '정산', terms)).toBe(place)
})

test('of a long query, the first 32 different words within 1,000 characters count', () => {
  const words = Array.from({ length: 33 }, (_, index) => `word${index}`)
  expect(searchTerms([...words, ...words].join(' '))).toEqual(words.slice(0, 32))
  expect(searchTerms(`${'x'.repeat(998)} 승인`)).toEqual(['x'.repeat(998), '승'])
})

test('a text that never closes its tags is read in time', () => {
  const content = '<'.repeat(1_000_000)
  expect(searchText({ ...EMPTY_API, documentType: 'TEXT', content })).toContain('<<')
})
