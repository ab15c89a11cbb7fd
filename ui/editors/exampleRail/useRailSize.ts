import { type RefObject, useLayoutEffect, useState } from 'react'
import {
  REQUEST_CODE_MIN_HEIGHT,
  RESPONSE_CODE_MIN_HEIGHT,
} from '../../core/display/exampleHeights.ts'
import { paneOf } from '../pane/paneOf.ts'

/** As in the container query of `DocumentPane`. */
const COMPACT_WIDTH = 740
const SHORT_HEIGHT = 640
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
    if (!isMeasured || !inner || !pane) return
    const bar = pane.querySelector('.docs-section-strip')
    const surroundings = [...inner.querySelectorAll('.docs-rail-request > :not(.docs-rail-code)')]

    const measure = () => {
      if (pane.clientHeight === 0) return
      const stickyTop = MARGIN + (bar && isSticky(bar) ? heightOf(bar) : 0)
      const seen = pane.getBoundingClientRect()
      // The column's top: that of the sticky block would follow its own height at the pane's end.
      const columnTop = inner.parentElement?.getBoundingClientRect().top ?? seen.top
      const top = Math.max(columnTop, seen.top + stickyTop)
      const available = Math.max(0, Math.floor(Math.min(seen.bottom, innerHeight) - top - MARGIN))
      const aroundCode = surroundings.reduce((sum, element) => sum + heightOf(element), 0)
      publish(inner, {
        'available-height': available,
        'sticky-top': stickyTop,
        'request-min-height': Math.ceil(REQUEST_CODE_MIN_HEIGHT + aroundCode),
        'request-code-min-height': REQUEST_CODE_MIN_HEIGHT,
        'response-code-min-height': RESPONSE_CODE_MIN_HEIGHT,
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

function heightOf(element: Element): number {
  return element.getBoundingClientRect().height
}
