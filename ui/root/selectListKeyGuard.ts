const SELECT_LIST_KEYS: ReadonlySet<string> = new Set([
  'Escape',
  'Enter',
  ' ',
  'ArrowDown',
  'ArrowUp',
  'Home',
  'End',
  'PageDown',
  'PageUp',
  'Tab',
])

let isInstalled = false

/** Keys meant for an open native select list reach nothing else: no shortcut, no dialog's Escape. */
export function installSelectListKeyGuard(): void {
  if (isInstalled) return
  isInstalled = true
  window.addEventListener(
    'keydown',
    (event) => {
      if (SELECT_LIST_KEYS.has(event.key) && hasOpenSelectList()) event.stopImmediatePropagation()
    },
    true,
  )
}

function hasOpenSelectList(): boolean {
  return CSS.supports('selector(:open)') && document.querySelector('select:open') !== null
}
