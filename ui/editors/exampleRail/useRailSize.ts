import { type RefObject, useLayoutEffect, useState } from 'react'
import { paneOf } from '../pane/paneOf.ts'

/** As in the container query of `DocumentPane`. */
const COMPACT_WIDTH = 740
const SHORT_HEIGHT = 640
/** Also in the styles. */
const REQUEST_CODE_MIN_HEIGHT = 220
const MARGIN = 24

/** Whether the pane is so narrow that the rail lies on top of the sections. */
export function useIsRailCompact(rail: RefObject<HTMLElement | null>): boolean {
  const [isCompact, setCompact] = useState(false)
  useLayoutEffect(() => {
    const pane = paneOf(rail.current)
    if (!pane) return
    // A hidden page has no width, and keeps what it had.
    const follow = (width = 0) => width > 0 && setCompact(width <= COMPACT_WIDTH)
    const observer = new ResizeObserver(([entry]) => follow(entry?.contentRect.width))
    follow(pane.clientWidth)
    observer.observe(pane)
    return () => observer.disconnect()
  }, [rail])
  return isCompact
}

/** Keeps the rail as high as what is seen of its pane. Written to the element: scrolling draws nothing anew. */
export function useRailSize(rail: RefObject<HTMLElement | null>, isMeasured: boolean): void {
  useLayoutEffect(() => {
    const inner = rail.current
    const pane = paneOf(inner)
    const column = inner?.parentElement
    if (!isMeasured || !column || !pane) return
    const bar = pane.querySelector<HTMLElement>('.docs-section-strip')
    const surroundings = [
      ...inner.querySelectorAll<HTMLElement>('.docs-rail-request > :not(.docs-rail-code)'),
    ]

    // By the layout: on the screen, a pane that moves in has another place at each frame.
    const measure = () => {
      if (pane.clientHeight === 0) return
      const stickyTop = MARGIN + (bar && isSticky(bar) ? bar.offsetHeight : 0)
      // The column's top: that of the sticky block would follow its own height at the pane's end.
      const columnTop = column.offsetTop - pane.scrollTop
      const seenHeight = Math.min(pane.clientHeight, innerHeight)
      const available = Math.floor(seenHeight - Math.max(columnTop, stickyTop) - MARGIN)
      const aroundCode = surroundings.reduce((sum, { offsetHeight }) => sum + offsetHeight, 0)
      publish(inner, {
        'available-height': Math.max(0, available),
        'sticky-top': stickyTop,
        'request-min-height': REQUEST_CODE_MIN_HEIGHT + aroundCode,
      })
      const isShort = String(available < SHORT_HEIGHT)
      if (inner.dataset.short !== isShort) inner.dataset.short = isShort
    }

    let frame = 0
    const measureSoon = () => {
      cancelAnimationFrame(frame)
      frame = requestAnimationFrame(measure)
    }
    const observer = new ResizeObserver(measureSoon)
    for (const element of [pane, bar, ...surroundings]) if (element) observer.observe(element)
    pane.addEventListener('scroll', measureSoon, { passive: true })
    window.addEventListener('resize', measureSoon)
    measure()
    return () => {
      cancelAnimationFrame(frame)
      observer.disconnect()
      pane.removeEventListener('scroll', measureSoon)
      window.removeEventListener('resize', measureSoon)
      inner.removeAttribute('style')
      delete inner.dataset.short
    }
  }, [rail, isMeasured])
}

function publish(inner: HTMLElement, sizes: Readonly<Record<string, number>>): void {
  for (const [name, pixels] of Object.entries(sizes)) {
    inner.style.setProperty(`--reference-${name}`, `${pixels}px`)
  }
}

function isSticky(element: Element): boolean {
  return getComputedStyle(element).position === 'sticky'
}
