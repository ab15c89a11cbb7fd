/** The scrolling pane that holds the element. */
export function paneOf(element: Element | null): HTMLElement | null {
  return element?.closest<HTMLElement>('.docs-content-area') ?? null
}

/**
 * What scrolls the element: its pane, or for a page on a phone the window, for which observers say `null`.
 * Only a page is asked for its style: that would lay out all of a document before its time.
 */
export function scrollerOf(element: Element): HTMLElement | null {
  const pane = paneOf(element)
  const isScrolledByWindow =
    pane?.classList.contains('is-page') && getComputedStyle(pane).overflowY !== 'auto'
  return isScrolledByWindow ? null : pane
}
