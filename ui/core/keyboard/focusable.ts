const FOCUSABLE =
  ':is(button:enabled, input:enabled, select:enabled, textarea:enabled, a[href], [tabindex], [contenteditable="true"], summary)'

/** In tab order, without what is hidden or out of reach. */
export function listFocusable(container: HTMLElement): readonly HTMLElement[] {
  return [...container.querySelectorAll<HTMLElement>(FOCUSABLE)].filter(
    (element) =>
      element.tabIndex >= 0 &&
      !element.closest('[inert]') &&
      (element.checkVisibility?.({ visibilityProperty: true }) ?? true),
  )
}

const TEXT_FIELD =
  'input:not([type="checkbox"], [type="radio"]), textarea, [contenteditable="true"]'

/** Where Enter and Space belong to a text. */
export function isTextField(element: Element | null): boolean {
  return element?.matches(TEXT_FIELD) ?? false
}

/** Whether keys that are pressed now write into the element, or choose in it. */
export function takesText(element: Element | null): boolean {
  return element?.matches('input, textarea, select, [contenteditable="true"]') ?? false
}
