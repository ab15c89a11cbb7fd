/** The scrolling pane that holds the element. */
export function paneOf(element: Element | null): HTMLElement | null {
  return element?.closest<HTMLElement>('.docs-content-area') ?? null
}
