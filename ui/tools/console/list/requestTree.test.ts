import { expect, test } from 'vitest'
import { aRequest } from '../testing.ts'
import { filterChips, matchesEndpointTestSearch } from './filters.ts'
import { buildEndpointRequestTree, openGroupKeys, type RequestGroup } from './requestTree.ts'

const linked = (id: string, categoryPath: string[], updatedAt = '2026-01-01T00:00:00.000Z') =>
  aRequest({ id, linkedDocumentId: 1, categoryPath, updatedAt })

const REQUESTS = [
  linked('old', ['주문', 'B']),
  linked('new', ['주문', 'B'], '2026-02-01T00:00:00.000Z'),
  linked('own', ['주문']),
  linked('top', ['결제']),
  // From the draft of a new document, which has no id yet.
  aRequest({ id: 'loose', linkedDocumentLabel: '환불 수정본' }),
  aRequest({ id: 'm1', baseUrl: 'https://a.test:443', lastRunAt: 'x', lastStatusCode: 404 }),
  aRequest({ id: 'm2', baseUrl: 'https://a.test:8443', lastRunAt: 'x', lastStatusCode: 302 }),
  aRequest({ id: 'm3', baseUrl: 'localhost:8080', method: 'POST' }),
]
const tree = buildEndpointRequestTree(REQUESTS)

const outline = ({ label, allRequests, groups, requests }: RequestGroup): string =>
  `${label} ${allRequests.length} (${[...groups.map(outline), ...requests.map(({ id }) => id)]})`

test('requests lie under their categories or their host, the newest first', () => {
  expect(tree.categories.map(outline)).toEqual(['결제 1 (top)', '주문 3 (B 2 (new,old),own)'])
  expect(tree.uncategorized.map(({ id }) => id)).toEqual(['loose'])
  expect(tree.hosts.map(outline)).toEqual([
    '호스트 미정 1 (m3)',
    'a.test 1 (m1)',
    'a.test:8443 1 (m2)',
  ])
})

test('the way to the selected request opens, and a search opens all for good', () => {
  expect(openGroupKeys(tree, new Set(['gone']), 'old', false).size).toBe(2)
  const all = openGroupKeys(tree, new Set(), null, true)
  expect(openGroupKeys(tree, all, null, false).size).toBe(6)
})

test('the chips count, and every term of a search must occur', () => {
  expect(
    filterChips(REQUESTS)
      .map(({ label }) => label)
      .join(', '),
  ).toBe('전체 8, 문서 5, 수동 3, 최근 실행 2, 실패 1, GET 7, POST 1, PATCH 0, PUT 0, DELETE 0')
  const found = (search: string) =>
    REQUESTS.filter((one) => matchesEndpointTestSearch(one, search)).map(({ id }) => id)
  expect(['404', '수동 post', '결제 404'].map(found)).toEqual([['m1'], ['m3'], []])
})
