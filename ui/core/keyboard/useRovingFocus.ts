import { type KeyboardEvent, useCallback } from 'react'
import { type KeyedList, moveFocusByKey } from './listKeys.ts'
import { keepPlacesIn, neighbourOf } from './listPlaces.ts'

/**
 * Makes a list, however long, one stop for the Tab key; arrow keys, Home, End and letters move inside
 * it. Spread the result on the element that holds the items, and give these no `tabIndex`.
 */
export function useRovingFocus(list: KeyedList) {
  const { items, chosen = CURRENT } = list
  const ref = useCallback(
    (holder: HTMLElement | null) => (holder ? keepOneStop(holder, items, chosen) : undefined),
    [items, chosen],
  )
  const onKeyDown = (event: KeyboardEvent<HTMLElement>) => void moveFocusByKey(event, list)
  return { ref, onKeyDown }
}

const CURRENT = '[aria-current]:not([aria-current="false"]), [aria-selected="true"]'

/** Watches the page, not React: items come and go without their holder being drawn again. */
function keepOneStop(holder: HTMLElement, selector: string, chosen: string): () => void {
  const enabled = `:is(${selector}):not(:disabled)`
  const unseen = `:is(${selector}):not([tabindex="-1"])`
  let stop: HTMLElement | null = null
  let lastFocused: Element | null = null
  let hasFocus = false
  const isItem = (element: Element | null): element is HTMLElement =>
    element !== null && holder.contains(element) && element.matches(enabled)
  const moveStop = (focused: Element | null) => {
    if (isItem(focused)) lastFocused = focused
    const next = isItem(focused)
      ? focused
      : (holder.querySelector<HTMLElement>(`${enabled}:is(${chosen})`) ??
        (isItem(lastFocused) ? lastFocused : holder.querySelector<HTMLElement>(enabled)))
    if (stop && stop !== next) stop.tabIndex = -1
    stop = next
    if (stop && stop.tabIndex !== 0) stop.tabIndex = 0
  }
  // This visits every item, and there may be thousands: a mere selection goes without it.
  const takeInNewItems = () => {
    for (const item of holder.querySelectorAll<HTMLElement>(unseen)) {
      if (item !== stop) item.tabIndex = -1
    }
  }
  const follow = ({ target }: FocusEvent) => {
    if (target instanceof Element && target.matches(selector)) moveStop(target)
    hasFocus = target === stop
  }
  // The browser tells of a removal as of a leaving; only afterwards do the two differ.
  const noteLeaving = () =>
    queueMicrotask(() => {
      if (stop?.isConnected) hasFocus = stop === document.activeElement
    })
  const read = () => [...holder.querySelectorAll<HTMLElement>(enabled)]
  // The keys are to go on from an item that was built anew, as under another parent, or from the next one.
  const replaceLostStop = (changes: readonly MutationRecord[]) => {
    const added = [...holder.querySelectorAll<HTMLElement>(unseen)]
    const rebuilt = added.find((item) => item.textContent === stop?.textContent)
    moveStop(rebuilt ?? neighbourOf(stop, changes, read()))
    stop?.focus({ preventScroll: true })
  }
  const observer = new MutationObserver((changes) => {
    const isLost = hasFocus && !stop?.isConnected
    if (isLost) hasFocus = false
    if (isLost && document.activeElement === document.body) replaceLostStop(changes)
    else moveStop(document.activeElement)
    if (changes.some(({ attributeName }) => !attributeName?.startsWith('aria-'))) takeInNewItems()
  })

  moveStop(document.activeElement)
  takeInNewItems()
  const unlist = keepPlacesIn({ list: holder, read })
  holder.addEventListener('focusin', follow)
  holder.addEventListener('focusout', noteLeaving)
  observer.observe(holder, {
    subtree: true,
    childList: true,
    attributeFilter: ['aria-current', 'aria-selected', 'aria-pressed', 'disabled'],
  })
  return () => {
    unlist()
    holder.removeEventListener('focusin', follow)
    holder.removeEventListener('focusout', noteLeaving)
    observer.disconnect()
  }
}
