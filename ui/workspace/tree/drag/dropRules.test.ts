import { expect, it } from 'vitest'
import { aCategoryDetail, aDocumentDetail } from '../../../model/testing/details.ts'
import { itemOfKey, type TreeItemRef } from '../treeView.ts'
import { dropRulesFor, placementOn } from './dropRules.ts'

// 1 ─ 3 ─ 4, 2, and -1, which is still being created. Documents 12, 11, 13 lie in 1, 14 in none.
const lists = {
  categories: [
    aCategoryDetail(2, { sortOrder: 1 }),
    aCategoryDetail(1, { sortOrder: 0 }),
    aCategoryDetail(3, { parentId: 1 }),
    aCategoryDetail(4, { parentId: 3 }),
    aCategoryDetail(-1, { sortOrder: 2 }),
  ],
  documents: [
    aDocumentDetail(11, { categoryId: 1, sortOrder: 5 }),
    aDocumentDetail(12, { categoryId: 1, sortOrder: 0 }),
    aDocumentDetail(13, { categoryId: 1, sortOrder: 5 }),
    aDocumentDetail(14, { categoryId: null }),
  ],
}

it.each([
  ['category:2', 'category:1', 0.29, [null, 0]],
  ['category:2', 'category:1', 0.3, [1, 1]],
  ['category:1', 'category:2', 0.71, [null, 1]],
  ['category:4', 'category:3', 1, [1, 1]],
  ['category:3', 'category:1', 0.5, [1, 0]],
  ['category:4', 'top', 0, [null, 2]],
  ['category:1', 'top', 0, [null, 1]],
  ['category:1', 'category:1', 0, null],
  ['category:1', 'category:1', 0.5, null],
  ['category:1', 'category:3', 0, null],
  ['category:1', 'category:4', 0.5, null],
  ['category:2', 'document:14', 0, null],
  ['category:2', 'category:-1', 0.5, null],
  ['document:14', 'category:1', 0, [1, 3]],
  ['document:12', 'category:1', 1, [1, 2]],
  ['document:14', 'document:12', 0.49, [1, 0]],
  ['document:14', 'document:13', 0.5, [1, 3]],
  ['document:12', 'document:11', 1, [1, 1]],
  ['document:12', 'top', 0, [null, 1]],
  ['document:12', 'document:12', 1, null],
  ['document:12', 'category:-1', 0.5, null],
] as const)('%s over %s at %d of its height lands at %j', (draggedKey, rowKey, height, place) => {
  const dragged = itemOfKey(draggedKey) as TreeItemRef
  const row = itemOfKey(rowKey)
  const destination = dropRulesFor(
    dragged,
    lists,
  )(row ? { ...row, placement: placementOn(row, dragged, height) } : { kind: 'top' })
  expect(destination && [destination.categoryId, destination.index]).toEqual(place)
})
