import { type RefObject, type UIEvent, useEffect, useLayoutEffect, useRef } from 'react'
import { focusRegion } from '../../core/keyboard/focusRegion.ts'

type Area = RefObject<HTMLElement | null>

/** A button that brings another view goes with the old one; the keyboard then goes on from the area. */
export function useFocusKeeper(area: Area, view: string | null): void {
  const viewBefore = useRef(view)
  useEffect(() => {
    const isReplaced = viewBefore.current !== null && viewBefore.current !== view
    viewBefore.current = view
    if (isReplaced && document.activeElement === document.body) focusRegion(area.current)
  }, [area, view])
}

/**
 * An editor is built anew for a colleague's change, and is to stand where the old one stood.
 * Gives the area's listener for scrolling.
 */
export function useScrollKeeper(area: Area, turn: number, formKey: number) {
  const last = useRef({ turn, top: 0 })
  useLayoutEffect(() => {
    const pane = area.current?.firstElementChild
    if (pane && formKey > 0 && last.current.turn === turn) pane.scrollTop = last.current.top
  }, [area, turn, formKey])
  return ({ target, currentTarget }: UIEvent<HTMLElement>) => {
    const pane = currentTarget.firstElementChild
    if (pane && target === pane) last.current = { turn, top: pane.scrollTop }
  }
}
