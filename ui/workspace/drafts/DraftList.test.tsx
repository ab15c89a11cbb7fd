import { cleanup, fireEvent, screen } from '@testing-library/react'
import { afterEach, expect, it } from 'vitest'
import {
  aCategoryDetail,
  aCategoryDraftDetail,
  aDocumentDraftDetail,
} from '../../model/testing/details.ts'
import { aNavigation, rowTitles, searchField, typeSearch } from '../testing/aNavigation.tsx'

const drafts = (
  [
    [1, 7, 'old order', 'MERGED', 1, 2],
    [2, 7, 'order', 'REVIEW_REQUESTED', 3, 2],
    [3, null, 'refund', 'WORKING', 2, null],
    [4, null, 'coupon', 'MERGED', 2, 1],
  ] as const
).map(([id, sourceDocumentId, sourceDocumentTitle, status, day, categoryId]) =>
  aDocumentDraftDetail(id, {
    ...{ sourceDocumentId, sourceDocumentTitle, status, categoryId },
    actorName: `user${id}@team.example`,
    endpoint: '/',
    updatedAt: `2026-03-0${day}T00:00:00Z`,
  }),
)

const ALL = ['order', 'coupon', 'refund', 'Store']

const aDraftList = (answers: Record<string, unknown> = {}) =>
  aNavigation(
    {
      ...answers,
      'GET /api/workspaces/1/drafts': drafts,
      'GET /api/workspaces/1/category-drafts': [
        aCategoryDraftDetail(1, { name: 'Store', sourceCategoryName: 'Shop', status: 'REJECTED' }),
      ],
      'GET /api/workspaces/1/categories': [
        aCategoryDetail(1, { name: 'Shop' }),
        aCategoryDetail(2, { name: 'Carts', parentId: 1 }),
      ],
    },
    { scope: 'TEAM' },
    { mode: 'drafts' },
  )

const filterField = () => screen.getByRole<HTMLSelectElement>('combobox', { name: '수정본 상태' })
const filterBy = (value: string) => fireEvent.change(filterField(), { target: { value } })
const current = () => screen.getByRole('button', { current: 'page' })

afterEach(cleanup)

it('has one entry for a document, which shows and opens its newest draft', async () => {
  const { open, opened } = await aDraftList()
  expect(rowTitles()).toEqual(ALL)
  await open({ kind: 'document-draft', id: 1 })
  expect(current().getAttribute('aria-label')).toMatch(/^order [A-Z]+ user2@team.example 검토요청$/)
  fireEvent.click(current())
  expect(opened()).toEqual({ kind: 'document-draft', id: 2 })
})

it('marks the entry of a document for an approved draft that gave way to a newer one', async () => {
  const older = aDocumentDraftDetail(9, { sourceDocumentId: 7, status: 'MERGED' })
  const { open, reload, backend } = await aDraftList({ 'GET /api/drafts/9': older })
  filterBy('WORKING')
  await open({ kind: 'document-draft', id: 9 })
  expect(filterField().value).toBe('all')
  expect(current().getAttribute('aria-label')).toMatch(/^order /)

  // Another one that gives way is no occasion to change what the user has chosen.
  filterBy('WORKING')
  backend.answers['GET /api/workspaces/1/drafts'] = [{ ...older, id: 10 }, ...drafts.slice(1)]
  await reload()
  expect(filterField().value).toBe('WORKING')
})

it("shows one's own open draft before a colleague's later one, which its status finds", async () => {
  const own = { sourceDocumentId: 7, actorName: 'seoyun@example.com' }
  const { open, opened } = await aNavigation(
    {
      'GET /api/workspaces/1/drafts': [
        aDocumentDraftDetail(5, { ...own, status: 'MERGED', updatedAt: '2026-03-04T00:00:00Z' }),
        drafts[1],
        aDocumentDraftDetail(6, { ...own, sourceDocumentTitle: 'mine' }),
        aDocumentDraftDetail(8, { sourceDocumentId: 7, updatedAt: '2026-03-05T00:00:00Z' }),
      ],
    },
    { scope: 'TEAM' },
    { mode: 'drafts' },
  )
  expect(rowTitles()).toEqual(['mine'])
  await open({ kind: 'document-draft', id: 2 })
  fireEvent.click(current())
  expect(opened()).toEqual({ kind: 'document-draft', id: 6 })
  expect(current().getAttribute('aria-label')).toMatch(/^mine [A-Z]+ 작업중$/)

  filterBy('WORKING')
  expect(rowTitles()).toEqual(['mine'])
  filterBy('REVIEW_REQUESTED')
  expect([filterField().selectedOptions[0]?.text, ...rowTitles()]).toEqual([
    '검토요청 · 1',
    'order',
  ])
  fireEvent.click(screen.getByRole('button', { name: /^order/ }))
  expect(opened()).toEqual({ kind: 'document-draft', id: 2 })
})

it.each([
  ['all', 'shop', ['order', 'coupon', 'Store']],
  ['all', '미분류', ['refund']],
  ['all', 'user2 carts', ['order']],
  ['all', 'user1', ['old order']],
  ['all', '반려', ['Store']],
  ['MERGED', '', ['coupon', 'old order']],
  ['WORKING', 'shop', []],
])('shows under the filter %s and the search "%s": %j', async (filter, search, titles) => {
  await aDraftList()
  filterBy(filter)
  typeSearch(search)
  expect(rowTitles()).toEqual(titles)
  expect(document.querySelector('.docs-draft-status') !== null).toBe(filter === 'all')
  expect([...filterField().options].map(({ text }) => text).join()).toBe(
    '전체 · 4,검토요청 · 1,작업중 · 1,반려 · 1,승인 · 2',
  )
})

it('lets filter, search and a closed section give way to an opened draft, once', async () => {
  const { open, reload, backend } = await aDraftList()
  filterBy('MERGED')
  typeSearch('coupon')
  fireEvent.click(screen.getByRole('button', { name: '카테고리 수정본 0개' }))
  await open({ kind: 'category-draft', id: 1 })
  expect([filterField().value, searchField().value]).toEqual(['all', ''])
  expect(current().textContent).toBe('Store반려')

  filterBy('MERGED')
  backend.answers['GET /api/workspaces/1/drafts'] = drafts.slice(1)
  await reload()
  expect(rowTitles()).toEqual(['coupon'])
})
