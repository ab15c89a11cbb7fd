import { type RefObject, useEffect, useEffectEvent } from 'react'
import { isComposing } from '../keyboard/isComposing.ts'

/** Dialogs, popovers and menus on screen, in the order they opened. The last one gets the keys. */
interface KeyLayer {
  readonly element: HTMLElement
  readonly onKeyDown: (event: KeyboardEvent) => void
}

const layers: KeyLayer[] = []

/** While active, `onKeyDown` gets every key before the page does, unless something newer lies on top. */
export function useKeyLayer(
  ref: RefObject<HTMLElement | null>,
  isActive: boolean,
  onKeyDown: (event: KeyboardEvent) => void,
): void {
  const handleKeyDown = useEffectEvent(onKeyDown)
  useEffect(() => {
    const element = ref.current
    if (!isActive || !element) return
    const layer: KeyLayer = { element, onKeyDown: (event) => handleKeyDown(event) }
    if (layers.length === 0) window.addEventListener('keydown', passToTop, true)
    layers.push(layer)
    return () => {
      layers.splice(layers.indexOf(layer), 1)
      if (layers.length === 0) window.removeEventListener('keydown', passToTop, true)
    }
  }, [ref, isActive])
}

/** Keeps the key from the page and from every other listener. */
export function consumeKey(event: KeyboardEvent): void {
  event.preventDefault()
  event.stopImmediatePropagation()
}

function passToTop(event: KeyboardEvent): void {
  // A key that only ends an input composition (Korean, for one) belongs to the text.
  if (isComposing(event)) return
  // A screen that waits behind another keeps its dialogs, hidden.
  layers.findLast(({ element }) => !element.closest('.hidden, [hidden]'))?.onKeyDown(event)
}
