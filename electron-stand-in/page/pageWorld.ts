import { INTRODUCTION } from './messages.ts'
import { openPort } from './port.ts'

/** Runs in the page's own world before the page's scripts, and lets the preload define globals there. */
window.addEventListener(
  INTRODUCTION,
  (event) => {
    event.stopImmediatePropagation()
    const node = (event as FocusEvent).relatedTarget as Node
    openPort({ node, own: 'page', other: 'preload', entrance: defineGlobal })
  },
  { once: true, capture: true },
)

/** A record of functions arrives as its keys and then its members, anything else as the only member. */
function defineGlobal(name: unknown, keys: unknown, ...members: unknown[]): void {
  const value = Array.isArray(keys)
    ? Object.freeze(Object.fromEntries(keys.map((key, index) => [key, members[index]])))
    : members[0]
  Object.defineProperty(window, name as string, { value, enumerable: true })
}
