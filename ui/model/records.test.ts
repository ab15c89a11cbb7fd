import { describe, expect, it } from 'vitest'
import type { DocumentSummary } from '../../contract/api/documents.ts'
import { buildCategoryTree, categoryPathNames, categorySubtreeIds } from './categoryTree.ts'
import { nextCategoryName, nextDocumentTitle } from './newNames.ts'
import { upsertDocumentSummary } from './records.ts'
import { makeRowId } from './rowId.ts'

const category = (id: number, parentId: number | null, sortOrder = 0) => ({
  id,
  parentId,
  sortOrder,
  name: `c${id}`,
  documentCount: 0,
})

const summary = (id: number, sortOrder: number, categoryId: number | null = null) =>
  ({ id, sortOrder, categoryId, title: `d${id}` }) as DocumentSummary

describe('categories', () => {
  const categories = [
    category(5, 2),
    category(1, null, 1),
    category(2, 1),
    category(3, 99),
    category(4, 1),
  ]

  it('form a tree in which siblings and documents have their order', () => {
    const documents = [summary(2, 0, 1), summary(1, 0, 1), summary(3, 0, 98), summary(4, 0)]
    const [orphan, root, ...others] = buildCategoryTree(categories, documents)
    expect(others).toEqual([])
    expect(orphan).toMatchObject({ id: 3, children: [], documents: [] })
    expect(root).toMatchObject({
      id: 1,
      documents: [{ id: 1 }, { id: 2 }],
      children: [{ id: 2, children: [{ id: 5 }] }, { id: 4 }],
    })
  })

  it('have a path and a subtree, also when two are inside each other', () => {
    expect(categoryPathNames(categories, 5)).toEqual(['c1', 'c2', 'c5'])
    expect(categorySubtreeIds(categories, 1)).toEqual([1, 2, 5, 4])
    const circle = [category(1, 2), category(2, 1)]
    expect(categoryPathNames(circle, 1)).toEqual(['c2', 'c1'])
    expect(categorySubtreeIds(circle, 1)).toEqual([1, 2])
  })
})

it('a changed summary takes the place of the old one', () => {
  const summaries = upsertDocumentSummary(
    [summary(1, 0), summary(2, 1), summary(3, 2)],
    summary(1, 1),
  )
  expect(summaries.map(({ id, sortOrder }) => [id, sortOrder])).toEqual([
    [1, 1],
    [2, 1],
    [3, 2],
  ])
})

it('new documents and categories have the first free name', () => {
  const titles = ['새 API 문서 1', '새 API 문서 3', '새 일반 문서 2'].map((title) => ({ title }))
  expect(nextDocumentTitle(titles)).toBe('새 API 문서 2')
  expect(nextDocumentTitle(titles, 'TEXT')).toBe('새 일반 문서 1')
  expect(nextCategoryName([{ name: '새 카테고리 1' }])).toBe('새 카테고리 2')
})

it('row ids never repeat, however many are made at once', () => {
  const ids = Array.from({ length: 100_000 }, () => makeRowId('xml-text'))
  expect(new Set(ids).size).toBe(ids.length)
  expect(ids[0]).toMatch(/^xml-text-\d{13}-[\da-z]{6}$/)
})
