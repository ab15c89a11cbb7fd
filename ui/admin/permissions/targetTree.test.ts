import { expect, it } from 'vitest'
import type { Category } from '../../../contract/api/categories.ts'
import type { DocumentSummary } from '../../../contract/api/documents.ts'
import { buildPermissionTargetTree, firstTargetKey, visibleTargets } from './targetTree.ts'

const category = (id: number, name: string, parentId: number | null, sortOrder = 0): Category => ({
  id,
  name,
  parentId,
  sortOrder,
  documentCount: 0,
})
const document = (id: number, title: string, categoryId: number | null, sortOrder = 0) =>
  ({
    id,
    title,
    categoryId,
    sortOrder,
    method: 'GET',
    endpoint: `/things/${id}`,
  }) as DocumentSummary

const categories = [
  category(1, 'Empty', null, 1),
  category(2, 'Orders', null),
  category(3, 'Items', 2),
  category(4, 'Orphan', 99),
]
const documents = [
  document(1, 'Health', null),
  document(2, 'Second', 3, 1),
  document(3, 'First', 3),
  document(4, 'List', 2),
  document(5, 'Lost', 4),
]
const rows = buildPermissionTargetTree(categories, documents)

it('counts the documents of a whole subtree', () => {
  expect(rows.filter((row) => row.targetType === 'CATEGORY')).toMatchObject([
    { label: 'Orders', documentCount: 3, hasChildren: true },
    { label: 'Items', documentCount: 2, hasChildren: true },
    { label: 'Empty', documentCount: 0, hasChildren: false },
  ])
})

it.each([
  { open: [], query: '', shown: 'Orders Empty Health' },
  { open: [3], query: ' ', shown: 'Orders Empty Health' },
  { open: [2], query: '', shown: 'Orders -Items -List Empty Health' },
  { open: [2, 3], query: '', shown: 'Orders -Items --First --Second -List Empty Health' },
  { open: [], query: ' get /THINGS/3 ', shown: '--First' },
  { open: [], query: 'st', shown: '--First -List' },
])('shows $shown with $open open and "$query" searched', ({ open, query, shown }) => {
  const visible = visibleTargets(rows, new Set(open.map((id) => `CATEGORY:${id}`)), query)
  expect(visible.map(({ depth, label }) => '-'.repeat(depth) + label).join(' ')).toBe(shown)
})

it('begins at the first category, else the first document', () => {
  expect(firstTargetKey(categories, documents)).toBe('CATEGORY:1')
  expect(firstTargetKey([], documents)).toBe('DOCUMENT:1')
  expect(firstTargetKey([], [])).toBeNull()
})
