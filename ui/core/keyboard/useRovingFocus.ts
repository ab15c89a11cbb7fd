import { type KeyboardEvent, useCallback } from 'react'
import { type KeyedList, moveFocusByKey } from './listKeys.ts'

/**
 * Makes a list, however long, one stop for the Tab key; arrow keys, Home, End and letters move inside
 * it. Spread the result on the element that holds the items, and give these no `tabIndex`.
 */
export function useRovingFocus(list: KeyedList) {
  const { items } = list
  const ref = useCallback(
    (holder: HTMLElement | null) => (holder ? keepOneStop(holder, items) : undefined),
    [items],
  )
  const onKeyDown = (event: KeyboardEvent<HTMLElement>) => void moveFocusByKey(event, list)
  return { ref, onKeyDown }
}

const CURRENT = '[aria-current]:not([aria-current="false"]), [aria-selected="true"]'

/** Watches the page, not React: items come and go without their holder being drawn again. */
function keepOneStop(holder: HTMLElement, selector: string): () => void {
  const update = (focused: EventTarget | null) => {
    const items = [...holder.querySelectorAll<HTMLElement>(selector)]
    const enabled = items.filter((item) => !item.matches(':disabled'))
    const stop =
      enabled.find((item) => item === focused) ??
      enabled.find((item) => item.matches(CURRENT)) ??
      enabled[0]
    for (const item of items) {
      const tabIndex = item === stop ? 0 : -1
      if (item.tabIndex !== tabIndex) item.tabIndex = tabIndex
    }
  }
  const follow = ({ target }: FocusEvent) => {
    if (target instanceof Element && target.matches(selector)) update(target)
  }
  const observer = new MutationObserver(() => update(document.activeElement))

  update(document.activeElement)
  holder.addEventListener('focusin', follow)
  observer.observe(holder, {
    subtree: true,
    childList: true,
    attributeFilter: ['aria-current', 'aria-selected', 'disabled'],
  })
  return () => {
    holder.removeEventListener('focusin', follow)
    observer.disconnect()
  }
}
