import type { Id } from '../../../../contract/api/common.ts'
import { categorySubtreeIds } from '../../../model/categoryTree.ts'
import { byListPosition } from '../../../model/records.ts'
import { isBeingCreated } from '../../lists/listIndexes.ts'
import type { ListRows } from '../../lists/rows.ts'
import type { TreeItemRef } from '../treeView.ts'

export type DropPlacement = 'before' | 'inside' | 'after'

export type TreeDropTarget =
  | (TreeItemRef & { readonly placement: DropPlacement })
  /** Outside all categories, last. */
  | { readonly kind: 'top' }

/** Where an item lands. */
export interface Destination {
  readonly categoryId: Id | null
  /** Among its new siblings, counted without itself. */
  readonly index: number
}

/** Answers null for a target that refuses the item. */
export type DropRules = (target: TreeDropTarget) => Destination | null

/** Worked out once, when the drag begins; the pointer then only looks things up. */
export function dropRulesFor(
  dragged: TreeItemRef,
  { categories, documents }: Pick<ListRows, 'categories' | 'documents'>,
): DropRules {
  const isCategory = dragged.kind === 'category'
  const peers = isCategory
    ? categories.map((row) => ({ ...row, categoryId: row.parentId }))
    : documents
  const ownSubtree = new Set<Id | null>(
    isCategory ? categorySubtreeIds(categories, dragged.id) : [],
  )

  const places = new Map<Id, Destination>()
  const counts = new Map<Id | null, number>()
  for (const { id, categoryId } of peers.toSorted(byListPosition)) {
    if (id === dragged.id || isBeingCreated({ id })) continue
    const index = counts.get(categoryId) ?? 0
    places.set(id, { categoryId, index })
    counts.set(categoryId, index + 1)
  }

  const endOf = (categoryId: Id | null) => ({ categoryId, index: counts.get(categoryId) ?? 0 })
  const destinationOf: DropRules = (target) => {
    if (target.kind === 'top') return endOf(null)
    if (isBeingCreated(target)) return null
    if (target.kind === 'category' && target.placement === 'inside') return endOf(target.id)
    const place = target.kind === dragged.kind ? places.get(target.id) : undefined
    if (!place) return null
    return target.placement === 'after' ? { ...place, index: place.index + 1 } : place
  }
  return (target) => {
    const destination = destinationOf(target)
    return destination && !ownSubtree.has(destination.categoryId) ? destination : null
  }
}

/** `height` says where the pointer is on the row: 0 at its top, 1 at its bottom. */
export function placementOn(row: TreeItemRef, dragged: TreeItemRef, height: number): DropPlacement {
  if (row.kind === 'document') return height < 0.5 ? 'before' : 'after'
  if (dragged.kind === 'document') return 'inside'
  if (height < 0.3) return 'before'
  return height > 0.7 ? 'after' : 'inside'
}
