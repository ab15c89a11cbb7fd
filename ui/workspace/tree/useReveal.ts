import { type RefObject, useEffect } from 'react'
import type { Id } from '../../../contract/api/common.ts'
import { useScrollToCurrent } from '../../core/display/useScrollToCurrent.ts'
import type { Lists } from '../lists/listsStore.ts'
import type { Target } from '../page/pageState.ts'

interface RevealInputs {
  readonly body: RefObject<HTMLElement | null>
  readonly lists: Lists
  readonly selection: Target | null
  readonly revealKey: number
  readonly isSearching: boolean
  readonly openPath: (categoryId: Id | null) => void
}

/**
 * Opens the way to the selected row and scrolls to it when it is selected, restored or moved. Other
 * changes of lists and folds leave the tree where the user has scrolled it.
 */
export function useReveal(inputs: RevealInputs): void {
  const { body, lists, selection, revealKey, isSearching, openPath } = inputs
  const holderId = holderOf(lists, selection)
  const row = `${selection?.kind}:${selection?.id}`
  const occasion = holderId === undefined ? null : `${row}:${holderId}:${revealKey}`

  // biome-ignore lint/correctness/useExhaustiveDependencies: the occasion names the holder
  useEffect(() => openPath(holderId ?? null), [occasion, openPath])
  useScrollToCurrent(body, occasion, isSearching)
}

/** The category that holds the row: null at the top, undefined while the lists have no such row. */
function holderOf(lists: Lists, selection: Target | null): Id | null | undefined {
  if (selection?.kind === 'document') return lists.documentsById.get(selection.id)?.categoryId
  if (selection?.kind === 'category') return lists.categoriesById.get(selection.id)?.parentId
  return undefined
}
