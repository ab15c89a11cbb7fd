import { itemOfKey, type TreeItemRef } from '../treeView.ts'
import { type Destination, type DropPlacement, type DropRules, placementOn } from './dropRules.ts'
import type { Box } from './flight.ts'

/** What a drop would do now, and the element that shows it. */
export interface Aim {
  readonly element: HTMLElement
  readonly placement: DropPlacement
  readonly destination: Destination
}

export interface Aiming {
  /** Answers with the aim of the pointer, which is then shown. */
  readonly follow: (over: Element, pointerY: number) => Aim | null
  /** The pointer has left this element, and may have entered another already. */
  readonly leave: (element: Element) => void
  readonly clear: () => void
}

/** As in `drag.css`. */
const SLOT_HEIGHT = 32
/** A slot that opens under the pointer must not make the aim flip. */
const SLOT_REACH = 6

/**
 * Follows the pointer of one drag. It marks elements itself, so that a drag draws no row again:
 * `data-drop` on what is aimed at, `data-gap` on what makes room for the one slot.
 */
export function startAiming(dragged: TreeItemRef, rules: DropRules): Aiming {
  let aim: Aim | null = null
  let gap: Aim | null = null

  function show(next: Aim | null, nextGap: Aim | null): void {
    if (next?.element !== aim?.element || next?.placement !== aim?.placement) {
      aim?.element.removeAttribute('data-drop')
      next?.element.setAttribute('data-drop', next.placement)
    }
    if (nextGap !== gap) {
      gap?.element.removeAttribute('data-gap')
      nextGap?.element.setAttribute('data-gap', nextGap.placement)
    }
    aim = next
    gap = nextGap
  }

  function aimAt(over: Element, pointerY: number): Aim | null {
    const area = over.closest<HTMLElement>('[data-drop-area]')
    if (area?.dataset.dropArea === 'footer') return aimAtArea(area)
    if (gap && isNear(boxOf(gap), pointerY)) return gap
    const row = over.closest<HTMLElement>('[data-drag-key]')
    if (row) return aimAtRow(row, pointerY)
    if (area) return dragged.kind === 'document' ? aimAtArea(area) : null
    return aim
  }

  function aimAtArea(element: HTMLElement): Aim | null {
    const destination = rules({ kind: 'top' })
    return destination && { element, placement: 'inside', destination }
  }

  function aimAtRow(row: HTMLElement, pointerY: number): Aim | null {
    const item = itemOfKey(row.dataset.dragKey)
    if (!item) return null
    const { top, height } = row.getBoundingClientRect()
    const placement = placementOn(item, dragged, (pointerY - top) / height)
    const destination = rules({ ...item, placement })
    if (!destination) return null
    if (placement === 'inside') return { element: row, placement, destination }
    // After one row and before the next is the same slot.
    if (gap && isSamePlace(gap.destination, destination)) return gap
    const element = item.kind === 'category' ? (row.parentElement ?? row) : row
    return { element, placement, destination }
  }

  return {
    follow(over, pointerY) {
      const next = aimAt(over, pointerY)
      const hasSlot = next !== null && next.placement !== 'inside'
      // Closing a gap above the pointer would pull away the row that it points at.
      const isGapNeeded = gap !== null && boxOf(gap).top < pointerY
      show(next, hasSlot ? next : isGapNeeded ? gap : null)
      return next
    },
    leave(element) {
      if (aim === null || element.contains(aim.element)) show(null, null)
    },
    clear: () => show(null, null),
  }
}

/** Of the slot, or of what the item would fall into. */
export function boxOf({ element, placement }: Aim): Box {
  const { left, top, bottom, width, height } = element.getBoundingClientRect()
  if (placement === 'inside') return { left, top, width, height }
  return {
    left,
    top: placement === 'after' ? bottom : top - SLOT_HEIGHT,
    width,
    height: SLOT_HEIGHT,
  }
}

function isNear({ top, height }: Box, y: number): boolean {
  return y >= top - SLOT_REACH && y <= top + height + SLOT_REACH
}

function isSamePlace(a: Destination, b: Destination): boolean {
  return a.categoryId === b.categoryId && a.index === b.index
}
