import { type RefCallback, useCallback, useState } from 'react'
import { flushSync } from 'react-dom'
import { paneOf } from '../pane/paneOf.ts'
import { NO_ROWS, type RowSpan, rowsInView } from './rowsInView.ts'
import { DRAW_NOW } from './useDrawnNearby.ts'

/**
 * For a virtualised table: which rows can be seen in its pane, and a few around them; none while the pane is hidden.
 * `holder` belongs on the element that is as high as all rows together.
 */
export function useRowsInView(): readonly [holder: RefCallback<HTMLElement>, span: RowSpan] {
  const [span, setSpan] = useState(NO_ROWS)
  const holder = useCallback((rows: HTMLElement | null) => {
    const pane = paneOf(rows)
    if (!rows || !pane) return
    let last = NO_ROWS
    const follow = (draw: (span: RowSpan) => void) => {
      const top = pane.getBoundingClientRect().top - rows.getBoundingClientRect().top
      const next = rowsInView(top, pane.clientHeight)
      if (next.start === last.start && next.end === last.end) return
      last = next
      draw(next)
    }
    const followNow = () =>
      follow((next) => {
        // What comes into view has to be there in this very frame; what was hidden can go later.
        if (next === NO_ROWS) setSpan(next)
        else flushSync(() => setSpan(next))
      })

    follow(setSpan)
    const observer = new ResizeObserver(followNow)
    // The content, too: whatever grows above the table moves it.
    for (const element of [pane, ...pane.children]) observer.observe(element)
    pane.addEventListener('scroll', followNow, { passive: true })
    pane.addEventListener(DRAW_NOW, followNow)
    return () => {
      observer.disconnect()
      pane.removeEventListener('scroll', followNow)
      pane.removeEventListener(DRAW_NOW, followNow)
    }
  }, [])
  return [holder, span]
}
