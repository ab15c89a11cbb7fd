import { type DragEvent, type RefObject, useEffect, useRef, useState } from 'react'
import type { Id } from '../../../../contract/api/common.ts'
import type { Lists } from '../../lists/listsStore.ts'
import { moveCategoryTo } from '../../operations/categories.ts'
import { moveDocumentTo } from '../../operations/documents.ts'
import type { Page } from '../../page/page.ts'
import { itemKey, itemOfKey, type TreeItemRef } from '../treeView.ts'
import { type Aiming, boxOf, startAiming } from './aiming.ts'
import { dropRulesFor } from './dropRules.ts'
import { addDragImage, fly, HOLD } from './flight.ts'
import '../drag.css'

interface TreeDragInputs {
  readonly page: Page
  readonly lists: Lists
  /** Holds the rows. */
  readonly body: RefObject<HTMLElement | null>
  readonly isAllowed: boolean
  readonly openPath: (categoryId: Id | null) => void
}

interface Drag {
  readonly item: TreeItemRef
  readonly row: HTMLElement
  readonly image: HTMLElement
  readonly aiming: Aiming
}

export type TreeDrag = ReturnType<typeof useTreeDrag>

const SETTLE_MS = 520

/** Moving rows by pointer. Spread `handlers` on what holds the rows, and on a drop area outside it. */
export function useTreeDrag({ page, lists, body, isAllowed, openPath }: TreeDragInputs) {
  const { categories, documents } = lists
  const [drag, setDrag] = useState<Drag | null>(null)
  const settle = useSettling(body)
  const endFlight = useRef(() => {})

  useEffect(() => {
    if (!drag) return
    drag.row.toggleAttribute('data-dragged', true)
    return () => {
      drag.row.removeAttribute('data-dragged')
      drag.image.remove()
      drag.aiming.clear()
    }
  }, [drag])
  // biome-ignore lint/correctness/useExhaustiveDependencies: the rules of a drag hold for the lists it began with
  useEffect(() => setDrag(null), [isAllowed, categories, documents])
  useEffect(() => () => endFlight.current(), [])

  const onDragStart = (event: DragEvent) => {
    const row = event.target
    if (!(row instanceof HTMLElement)) return
    const item = itemOfKey(row.dataset.dragKey)
    if (!item) return
    if (!isAllowed) return event.preventDefault()
    const image = addDragImage(row)
    event.dataTransfer.effectAllowed = 'move'
    // Not as plain text, which a guide that it is dropped on would take.
    event.dataTransfer.setData('application/x-quorvane-tree-item', itemKey(item))
    event.dataTransfer.setDragImage(image, HOLD.x, HOLD.y)
    setDrag({ item, row, image, aiming: startAiming(item, dropRulesFor(item, lists)) })
  }

  const follow = (event: DragEvent) => {
    const aim = drag?.aiming.follow(event.target as Element, event.clientY)
    if (aim) event.preventDefault()
    return aim
  }

  const onDragLeave = ({ currentTarget, clientX, clientY }: DragEvent) => {
    const { left, right, top, bottom } = currentTarget.getBoundingClientRect()
    const isInside = clientX > left && clientX < right && clientY > top && clientY < bottom
    if (!isInside) drag?.aiming.leave(currentTarget)
  }

  const onDrop = async (event: DragEvent) => {
    const aim = follow(event)
    setDrag(null)
    if (!drag || !aim) return
    const { item, image } = drag
    const { categoryId, index } = aim.destination
    endFlight.current()
    endFlight.current = fly(image, { x: event.clientX, y: event.clientY }, boxOf(aim))
    const move = item.kind === 'category' ? moveCategoryTo : moveDocumentTo
    await move(page, item.id, categoryId, index)
    openPath(categoryId)
    settle(item)
  }

  return {
    draggedKind: drag?.item.kind ?? null,
    handlers: {
      onDragStart,
      onDragEnter: follow,
      onDragOver: follow,
      onDragLeave,
      onDrop,
      onDragEnd: () => setDrag(null),
    },
  }
}

/** Answers with what marks a dropped row for a moment, wherever it stands by then. */
function useSettling(body: RefObject<HTMLElement | null>) {
  const [item, setItem] = useState<TreeItemRef | null>(null)
  useEffect(() => {
    const row = item && body.current?.querySelector(`[data-drag-key="${itemKey(item)}"]`)
    if (!row) return
    row.toggleAttribute('data-settling', true)
    const timer = setTimeout(() => setItem(null), SETTLE_MS)
    return () => {
      clearTimeout(timer)
      row.removeAttribute('data-settling')
    }
  }, [item, body])
  return setItem
}
