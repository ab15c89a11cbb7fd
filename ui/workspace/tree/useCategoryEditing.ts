import { useCallback, useMemo, useState } from 'react'
import type { Id } from '../../../contract/api/common.ts'
import { isTypingOutside } from '../../core/keyboard/focusRegion.ts'
import { addCategory } from '../operations/categories.ts'
import { holdTurn, type Page } from '../page/page.ts'
import type { NavigationState } from '../page/pageState.ts'
import { showUnasked } from '../page/show.ts'
import { mayDiscardEdits } from '../page/unsaved.ts'
import { tellNavigation } from '../page/write.ts'

export interface CategoryEditing {
  readonly renamingId: Id | null
  readonly beginRename: (id: Id) => void
  readonly endRename: (id: Id) => void
  /** Creates a category, opens it, and offers its name for typing. */
  readonly create: (parentId: Id | null) => Promise<void>
}

export function useCategoryEditing(
  page: Page,
  canRename: boolean,
  bringIntoSight: (categoryId: Id | null) => void,
): CategoryEditing {
  const [renamingId, setRenamingId] = useState<Id | null>(null)
  const beginRename = useCallback((id: Id) => setRenamingId(canRename ? id : null), [canRename])
  const endRename = useCallback(
    (id: Id) => {
      // A slow rename may end after the next has begun.
      setRenamingId((now) => (now === id ? null : now))
      // Why a name was refused is of no interest once it is given up.
      tellNavigation(page, '')
    },
    [page],
  )

  const create = useCallback(
    async (parentId: Id | null) => {
      const turn = holdTurn(page)
      bringIntoSight(parentId)
      const created = await addCategory(page, parentId)
      // Whoever has opened something else meanwhile keeps it, and the caret.
      if (!created || !turn.isCurrent()) return
      bringIntoSight(created.id)
      // So does whoever has gone on in what is open, or in a dialog or menu of it.
      if (document.activeElement?.closest('.docs-work-area, [aria-modal], [role=menu]')) return
      if (!(await mayDiscardEdits(page))) return
      if (!isTypingOutside(null)) beginRename(created.id)
      await showUnasked(page, { kind: 'category', id: created.id })
    },
    [page, bringIntoSight, beginRename],
  )

  return useMemo(
    () => ({ renamingId, beginRename, endRename, create }),
    [renamingId, beginRename, endRename, create],
  )
}

export function isEditingCategories(running: NavigationState['running']): boolean {
  return running.includes('create-category') || running.includes('rename')
}
