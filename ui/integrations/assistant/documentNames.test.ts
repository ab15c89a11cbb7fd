import { expect, it } from 'vitest'
import { matchDocumentInMessage, replaceDocumentIdsWithTitles } from './documentNames.ts'

const DOCUMENTS = [
  { id: 1, title: '주문 조회', endpoint: '/orders' },
  { id: 2, title: '주문 취소', endpoint: '/orders/{id}/cancel' },
  { id: 3, title: 'Refund (Partner) status', endpoint: null },
]

it.each([
  ['‘주문-조회’가 바뀌었어?', 1],
  ['POST /orders/{id}/cancel 이 실패해', 2],
  ['/orders/{id}/cancel 말고 주문 조회', 1],
  ['REFUND is broken', 3],
  ['주문 조회와 주문 취소', undefined],
  ['주문 조회, 주문 취소, refund partner status', 3],
  ['취소', undefined],
  ['?!', undefined],
])('finds the document of "%s"', async (text, id) => {
  expect((await matchDocumentInMessage(text, DOCUMENTS))?.id).toBe(id)
})

it.each([
  ['`문서 ID 12`와 문서id123', '‘주문’ 문서와 ‘문서 12번 $& 안내’ 문서'],
  ['문서 #12, 문서 12번, documentId: 12', '‘주문’ 문서, ‘주문’ 문서, ‘주문’ 문서'],
  ['documentId=9, 문서 9번, documentId 12a', '해당 문서, 문서 9번, documentId 12a'],
  ['categoryId: 12 / workspaceId=1', '해당 카테고리 / 현재 워크스페이스'],
])('puts names in the place of the ids in "%s"', (text, expected) => {
  const titles = new Map([
    [123, '문서 12번 $& 안내'],
    [12, '주문'],
  ])
  expect(replaceDocumentIdsWithTitles(text, titles)).toBe(expected)
})
