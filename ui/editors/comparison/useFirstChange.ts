import { type RefObject, useLayoutEffect, useRef } from 'react'
import { isInSight, scrollBoxOf } from '../../core/display/scrollBoxTo.ts'
import { useIsScreenShown } from '../../core/screens/screenContext.ts'
import { holdInPane } from '../pane/holdInPane.ts'

/** A changed number of rows is told again by the rows themselves. */
const CHANGE = ':is(.review-diff-added, .review-diff-removed, .review-order):not(.is-count *)'

const ROOM_ABOVE_TITLE = 16

/**
 * For the element that holds a comparison, which opens at its first change, with the title over it. What
 * it is compared with may come later: whoever has scrolled by then stays where they are.
 */
export function useFirstChange(): RefObject<HTMLDivElement | null> {
  const comparison = useRef<HTMLDivElement>(null)
  const isShown = useIsScreenShown()
  const opening = useRef<{ readonly box: Element; readonly top: number } | 'done'>(null)
  useLayoutEffect(() => {
    // Nothing scrolls while it is hidden; the effect runs again when it is shown.
    if (!isShown || !comparison.current || opening.current === 'done') return
    const box = opening.current?.box ?? scrollBoxOf(comparison.current)
    if (!box) return
    opening.current ??= { box, top: box.scrollTop }
    const change = comparison.current.querySelector(CHANGE)
    if (!change) return
    if (box.scrollTop === opening.current.top && !isInSight(box, change)) {
      const title = titleOver(change, comparison.current)
      // Any lower, too little of the change would show under its title.
      if (title && topOf(change) - topOf(title) < box.clientHeight * 0.75) {
        holdInPane(box, title, ROOM_ABOVE_TITLE)
      } else {
        holdInPane(box, change, box.clientHeight / 4)
      }
    }
    opening.current = 'done'
  })
  return comparison
}

function titleOver(change: Element, comparison: Element): Element | undefined {
  return [...comparison.querySelectorAll('h2, h3, h4')].findLast(
    (title) => title.compareDocumentPosition(change) & Node.DOCUMENT_POSITION_FOLLOWING,
  )
}

function topOf(element: Element): number {
  return element.getBoundingClientRect().top
}
