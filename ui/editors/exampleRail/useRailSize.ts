import { type CSSProperties, type RefObject, useLayoutEffect, useState } from 'react'
import {
  REQUEST_CODE_MIN_HEIGHT,
  RESPONSE_CODE_MIN_HEIGHT,
} from '../../core/display/exampleHeights.ts'
import { paneOf } from '../pane/paneOf.ts'

/** As in the container query of `DocumentPane`. */
const COMPACT_WIDTH = 740
const SHORT_HEIGHT = 640
const MARGIN = 24
/** A pane that enters begins this much lower, which is no reason to resize the rail at each frame. */
const ENTRANCE_RISE = 6
/** Of the boxes of something that moves. */
const ROUNDING = 0.01

/** The next document most likely opens in the same pane: a wrong guess lays it out twice. */
let wasCompact = false

/** Whether the pane is so narrow that the rail lies on top of the sections. */
export function useIsRailCompact(rail: RefObject<HTMLElement | null>): boolean {
  const [isCompact, setCompact] = useState(wasCompact)
  useLayoutEffect(() => {
    const pane = paneOf(rail.current)
    if (!pane) return
    const follow = (width = 0) => {
      // A hidden page has no width, and keeps what it had.
      if (width === 0) return
      wasCompact = width <= COMPACT_WIDTH
      setCompact(wasCompact)
    }
    const observer = new ResizeObserver(([entry]) => follow(entry?.contentRect.width))
    follow(pane.clientWidth)
    observer.observe(pane)
    return () => observer.disconnect()
  }, [rail])
  return isCompact
}

/** There from the first drawing: written afterwards, they would restyle every line of code. */
export const CODE_MIN_HEIGHTS = {
  '--reference-request-code-min-height': `${REQUEST_CODE_MIN_HEIGHT}px`,
  '--reference-response-code-min-height': `${RESPONSE_CODE_MIN_HEIGHT}px`,
} as CSSProperties

/** Keeps the rail as high as what is seen of its pane. Written to the element: scrolling draws nothing anew. */
export function useRailSize(rail: RefObject<HTMLElement | null>, isMeasured: boolean): void {
  useLayoutEffect(() => {
    const inner = rail.current
    const pane = paneOf(inner)
    if (!isMeasured || !inner || !pane) return
    const bar = pane.querySelector('.docs-section-strip')
    const surroundings = [...inner.querySelectorAll('.docs-rail-request > :not(.docs-rail-code)')]

    const measure = (): Sizes | null => {
      if (pane.clientHeight === 0) return null
      const stickyTop = MARGIN + (bar && isSticky(bar) ? heightOf(bar) : 0)
      const seen = pane.getBoundingClientRect()
      // The column's top: that of the sticky block would follow its own height at the pane's end.
      const columnTop = inner.parentElement?.getBoundingClientRect().top ?? seen.top
      const top = Math.max(columnTop, seen.top + stickyTop)
      const bottom = seen.bottom > innerHeight + ENTRANCE_RISE ? innerHeight : seen.bottom
      const available = Math.max(0, Math.floor(bottom - top - MARGIN + ROUNDING))
      const aroundCode = surroundings.reduce((sum, element) => sum + heightOf(element), 0)
      return {
        'available-height': available,
        'sticky-top': stickyTop,
        'request-min-height': Math.ceil(REQUEST_CODE_MIN_HEIGHT + aroundCode),
      }
    }
    const follow = () => {
      const sizes = measure()
      if (sizes) publish(inner, sizes)
    }

    let frame = 0
    const followSoon = () => {
      cancelAnimationFrame(frame)
      frame = requestAnimationFrame(follow)
    }
    const observer = new ResizeObserver(() => {
      // It also tells of what it has just been given, which is not worth a frame.
      const sizes = measure()
      if (sizes && !isPublished(inner, sizes)) followSoon()
    })
    for (const element of [pane, bar, ...surroundings]) if (element) observer.observe(element)
    pane.addEventListener('scroll', followSoon, { passive: true })
    window.addEventListener('resize', followSoon)
    follow()
    return () => {
      cancelAnimationFrame(frame)
      observer.disconnect()
      pane.removeEventListener('scroll', followSoon)
      window.removeEventListener('resize', followSoon)
      for (const name of MEASURED) inner.style.removeProperty(`--reference-${name}`)
      if (inner.style.length === 0) inner.removeAttribute('style')
      delete inner.dataset.short
    }
  }, [rail, isMeasured])
}

const MEASURED = ['available-height', 'sticky-top', 'request-min-height'] as const

type Sizes = Readonly<Record<(typeof MEASURED)[number], number>>

function publish(inner: HTMLElement, sizes: Sizes): void {
  for (const name of MEASURED) inner.style.setProperty(`--reference-${name}`, `${sizes[name]}px`)
  const isShort = String(sizes['available-height'] < SHORT_HEIGHT)
  if (inner.dataset.short !== isShort) inner.dataset.short = isShort
}

function isPublished({ style }: HTMLElement, sizes: Sizes): boolean {
  return MEASURED.every(
    (name) => style.getPropertyValue(`--reference-${name}`) === `${sizes[name]}px`,
  )
}

function isSticky(element: Element): boolean {
  return getComputedStyle(element).position === 'sticky'
}

function heightOf(element: Element): number {
  return element.getBoundingClientRect().height
}
