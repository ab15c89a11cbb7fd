import { expect, it } from 'vitest'
import { aCategoryDraftDetail, aDocumentDraftDetail } from '../model/testing/details.ts'
import { filterEntries, toEntries } from './entries.ts'
import { isGitAutoSyncMerge } from './gitApproval.ts'
import { defaultProcessedReviewFilter } from './history/historyFilter.ts'

const ENTRIES = toEntries(
  [
    aDocumentDraftDetail(3, { updatedAt: '' }),
    aDocumentDraftDetail(1, { actorName: 'Doyun@team.example' }),
  ],
  [aCategoryDraftDetail(1), aCategoryDraftDetail(2, { updatedAt: '2026-03-30T00:00:00Z' })],
)

it.each([
  ['all', ' ', ['categories:2', 'documents:1', 'categories:1', 'documents:3']],
  ['documents', '', ['documents:1', 'documents:3']],
  ['all', ' DOYUN ', ['documents:1']],
  ['categories', 'draft 1', ['categories:1']],
] as const)('lists %s with the search "%s", newest first', (type, search, keys) => {
  expect(filterEntries(ENTRIES, type, search).map(({ key }) => key)).toEqual(keys)
})

it.each([
  ['MERGED', 'Git 자동 동기화', 'Git 자동 승인 · 4f2c91a', true],
  ['MERGED', 'Git 자동 동기화', 'Git에서 삭제된 API · 4f2c91a', true],
  ['MERGED', 'Git 자동 동기화', 'Git 자동 승인을 부탁합니다', false],
  ['MERGED', 'doyun', 'Git 자동 승인 · 4f2c91a', false],
  ['REJECTED', 'Git 자동 동기화', 'Git 자동 승인 · 4f2c91a', false],
] as const)('%s by %s with "%s" is approved by Git: %s', (status, actorName, memo, expected) => {
  expect(isGitAutoSyncMerge({ status, actorName, reviewComment: memo })).toBe(expected)
})

it('counts the last three days in Seoul', () => {
  expect(defaultProcessedReviewFilter(Date.parse('2026-03-01T15:30:00Z'))).toMatchObject({
    dateFrom: '2026-02-27',
    dateTo: '2026-03-02',
  })
})
