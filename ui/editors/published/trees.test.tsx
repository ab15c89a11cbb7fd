import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, describe, expect, it } from 'vitest'
import type { PublishedDocument } from '../../../contract/api/published.ts'
import { type Branch, findPublishedCategory, publishedSubtreeDocuments } from './branches.ts'
import { buildPublishedCategoryTree, filterPublishedTree } from './publishedCategories.ts'
import { ReceivedTree } from './ReceivedTree.tsx'
import {
  buildReceivedTree,
  filterReceivedTree,
  type ReceivedBranch,
  toReceivedDocument,
} from './receivedCategories.ts'
import { TreeSearchField } from './TreeSearchField.tsx'
import { aPublishedDocument } from './testing.ts'
import { useTreeSearch } from './useTreeSearch.ts'

afterEach(cleanup)

const day = (number: number) => `2026-03-0${number}T00:00:00Z`
const titles = (documents: readonly PublishedDocument[]) => documents.map(({ title }) => title)
const outline = (branches: readonly Branch[]): string =>
  branches
    .map(({ name, children, documents }) => {
      const inside = [outline(children), ...titles(documents)].filter(Boolean)
      return `${name}(${inside.join(' ')})`
    })
    .join(' ')

describe('the published tree', () => {
  const tree = buildPublishedCategoryTree([
    aPublishedDocument(1, { title: 'undated', categoryPath: ['주문', '환불'], updatedAt: '' }),
    aPublishedDocument(2, { title: 'old', categoryPath: ['주문', '환불'], updatedAt: day(1) }),
    aPublishedDocument(3, { title: 'same', categoryPath: ['주문', '환불'], updatedAt: day(1) }),
    aPublishedDocument(4, { title: 'new', categoryPath: ['주문', '결제'], updatedAt: day(2) }),
    aPublishedDocument(5, { title: 'loose', method: 'POST', endpoint: '/users' }),
    aPublishedDocument(6, { title: 'list', categoryPath: ['계정'], endpoint: '/users' }),
  ])

  it.each([
    [' ', '(계정(list) 주문(결제(new) 환불(old same undated)) loose)'],
    ['get USERS', '(계정(list))'],
    ['환불', '(주문(환불(old same undated)))'],
    ['same', '(주문(환불(same)))'],
    ['nothing', ''],
  ])('searched for "%s"', (search, expected) => {
    expect(outline(filterPublishedTree(tree, search))).toBe(expected)
  })

  it('gives all documents of a category, the newest first', () => {
    const category = findPublishedCategory(tree, '주문')
    expect(category && titles(publishedSubtreeDocuments(category))).toEqual([
      'new',
      'old',
      'same',
      'undated',
    ])
  })

  it('keeps names with colons apart from deeper paths', () => {
    const paths = [['A', 'B'], ['A::B'], ['A:', 'B'], ['A', ':B'], ['a:b']]
    const tree = buildPublishedCategoryTree(
      paths.map((categoryPath, id) => aPublishedDocument(id, { categoryPath })),
    )
    const keys = ['A::B', 'A%3A%3AB', 'A%3A::B', 'A::%3AB', 'a:b']
    expect(keys.map((key) => findPublishedCategory(tree, key)?.path)).toEqual(paths)
  })
})

describe('the received tree', () => {
  const received = (id: number, title: string, from: number, path: string[], sharedOn: number) =>
    toReceivedDocument({
      ...aPublishedDocument(id, { title, categoryPath: path, publishedAt: day(2) }),
      publishedDocumentId: id,
      latestSharedAt: day(sharedOn),
      deliveredAt: day(sharedOn),
      sourceWorkspaceId: from,
      sourceWorkspaceName: from === 7 ? 'Moa · Billing' : 'Dodam',
      sharedByUsername: `sender${id}@example.com`,
      sharedByDisplayName: '',
      receivedVia: [],
    })
  const tree = buildReceivedTree([
    received(1, 'unseen', 7, ['A/B'], 1),
    received(2, '환불', 7, ['주문'], 2),
    received(3, '결제', 7, ['주문'], 2),
    received(4, 'loose', 8, [], 3),
  ])

  it.each([
    ['', 'Dodam(loose) Moa · Billing(주문(결제 환불) A/B(unseen))', [1, 0, 3, 1]],
    ['billing', 'Moa · Billing(주문(결제 환불) A/B(unseen))', [3, 1]],
    ['sender2@', 'Moa · Billing(주문(환불))', [1, 0]],
  ])('searched for "%s"', (search, expected, counts) => {
    const found = filterReceivedTree(tree, search)
    expect(outline(found)).toBe(expected)
    expect(found.flatMap((root) => [root.documentCount, root.updateCount])).toEqual(counts)
  })

  it('finds categories by their key, and no workspace', () => {
    expect(findPublishedCategory(tree, 'workspace:7/category:A%2FB')?.name).toBe('A/B')
    expect(findPublishedCategory(tree, 'workspace:7')).toBeNull()
  })

  const rows = () => [...document.querySelectorAll('.app-tree-title')].map((row) => row.textContent)
  const type = (value: string) =>
    fireEvent.change(screen.getByRole('searchbox'), { target: { value } })

  it('opens what a search finds, and afterwards what was open before', () => {
    render(<Searchable tree={tree} />)
    fireEvent.click(screen.getByRole('button', { name: 'Dodam 1' }))
    type('unseen')
    expect(rows()).toEqual(['Moa', 'A/B', 'unseen'])
    expect(screen.getByTitle('unseen').textContent).toBe('GETv1갱신 필요unseen')
    type('')
    expect(rows()).toEqual(['Dodam', 'loose', 'Moa'])
  })

  it('keeps the last result while a syllable is being composed', () => {
    render(<Searchable tree={tree} />)
    fireEvent.compositionStart(screen.getByRole('searchbox'))
    type('주')
    type('줌')
    expect(screen.getByRole('status').textContent).toBe('검색된 문서 2건')
    fireEvent.compositionEnd(screen.getByRole('searchbox'))
    expect(screen.getByRole('status').textContent).toBe('검색 결과가 없습니다.')
  })
})

function Searchable({ tree }: { readonly tree: readonly ReceivedBranch[] }) {
  const search = useTreeSearch(tree, filterReceivedTree)
  const view = {
    openMap: search.openMap,
    selectedCategoryKey: null,
    selectedDocumentId: null,
    onToggle: search.toggle,
    onSelectCategory: () => {},
    onSelectDocument: () => {},
  }
  return (
    <>
      <TreeSearchField search={search} label="Search" />
      <ReceivedTree label="Tree" tree={search.found} view={view} />
    </>
  )
}
