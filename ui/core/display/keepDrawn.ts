/** For good: Chromium crashes when something can be skipped again in the middle of a press on it. */
export function keepDrawn(element: HTMLElement | null | undefined): void {
  if (element) element.style.contentVisibility = 'visible'
}
