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
  const enabled = `:is(${selector}):not(:disabled)`
  let stop: HTMLElement | null = null
  const moveStop = (focused: Element | null) => {
    const next =
      focused instanceof HTMLElement && holder.contains(focused) && focused.matches(enabled)
        ? focused
        : (holder.querySelector<HTMLElement>(`${enabled}:is(${CURRENT})`) ??
          holder.querySelector<HTMLElement>(enabled))
    if (stop && stop !== next) stop.tabIndex = -1
    stop = next
    if (stop && stop.tabIndex !== 0) stop.tabIndex = 0
  }
  // This visits every item, and there may be thousands: a mere selection goes without it.
  const takeInNewItems = () => {
    for (const item of holder.querySelectorAll<HTMLElement>(
      `:is(${selector}):not([tabindex="-1"])`,
    )) {
      if (item !== stop) item.tabIndex = -1
    }
  }
  const follow = ({ target }: FocusEvent) => {
    if (target instanceof Element && target.matches(selector)) moveStop(target)
  }
  const observer = new MutationObserver((changes) => {
    moveStop(document.activeElement)
    if (changes.some(({ attributeName }) => !attributeName?.startsWith('aria-'))) takeInNewItems()
  })

  moveStop(document.activeElement)
  takeInNewItems()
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
