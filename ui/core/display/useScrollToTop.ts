import { type RefObject, useLayoutEffect, useRef } from 'react'

/** For the element in which a list scrolls: what another search finds is shown from its first row. */
export function useScrollToTop(searched: string): RefObject<HTMLDivElement | null> {
  const scroller = useRef<HTMLDivElement>(null)
  const shown = useRef(searched)
  useLayoutEffect(() => {
    if (scroller.current && searched !== shown.current) scroller.current.scrollTop = 0
    shown.current = searched
  }, [searched])
  return scroller
}
