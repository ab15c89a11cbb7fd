import { type RefObject, useLayoutEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { useIsPrinting } from '../../core/display/useIsPrinting.ts'
import { scrollerOf } from '../pane/paneOf.ts'

/** How far out of sight rows are drawn, in heights of what scrolls them: nobody scrolls so far in a frame. */
const MARGIN = '300%'

export const DRAW_NOW = 'drawnow'

/** For whoever looks for something in a long table or tree before the next frame, which draws what has come near. */
export function drawNow(place: Element): void {
  place.dispatchEvent(new Event(DRAW_NOW, { bubbles: true }))
}

/** Whether to draw what is long: once the reader comes near, and from then on. `ahead` is what stands for it until then. */
export function useDrawnNearby<Ahead extends Element>(
  isDrawnAtOnce: boolean,
): readonly [ahead: RefObject<Ahead | null>, isDrawn: boolean] {
  const [isDrawn, setDrawn] = useState(isDrawnAtOnce)
  const isPrinting = useIsPrinting()
  const ahead = useRef<Ahead>(null)
  useLayoutEffect(() => {
    const element = ahead.current
    if (isDrawn || !element) return
    const observer = new IntersectionObserver(
      (entries) => entries.some(({ isIntersecting }) => isIntersecting) && setDrawn(true),
      { root: scrollerOf(element), rootMargin: MARGIN },
    )
    observer.observe(element)
    const draw = () => flushSync(() => setDrawn(true))
    element.addEventListener(DRAW_NOW, draw)
    return () => {
      observer.disconnect()
      element.removeEventListener(DRAW_NOW, draw)
    }
  }, [isDrawn])
  return [ahead, isDrawn || isPrinting]
}
