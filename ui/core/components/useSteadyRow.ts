import { type RefObject, useLayoutEffect, useRef } from 'react'
import { isPartlyInSight, scrollBoxOf } from '../display/scrollBoxTo.ts'

/**
 * All titles of a tree grow or shrink at once when it becomes longer or shorter than it lays out whole.
 * The row that was pressed keeps its place then.
 */
export function useSteadyRow(tree: RefObject<HTMLElement | null>, isLong: boolean): void {
  const wasLong = useRef(isLong)
  // While the new rows are drawn, the old ones are still there.
  const seat = isLong === wasLong.current ? null : seatIn(tree.current)
  useLayoutEffect(() => {
    wasLong.current = isLong
    if (!seat) return
    const { box, row, top } = seat
    // The browser would hold another row, and both together scroll too far.
    box.style.overflowAnchor = 'none'
    box.scrollTop += row.getBoundingClientRect().top - top
    box.style.overflowAnchor = ''
  })
}

function seatIn(tree: HTMLElement | null) {
  const row = document.activeElement
  const box = tree?.contains(row) && row ? scrollBoxOf(row) : null
  if (!row || !box || !isPartlyInSight(box, row)) return null
  return { row, box, top: row.getBoundingClientRect().top }
}
