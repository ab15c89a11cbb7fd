/** A `ref` for what appears at the top of the page, while its cause may lie far below. */
export function bringIntoView(element: HTMLElement | null): void {
  element?.scrollIntoView({ block: 'nearest' })
}
