import type { EventEmitter } from 'node:events'

/** Emits an event that listeners may veto. Returns whether none did. */
export function isAllowed(
  emitter: EventEmitter,
  name: string,
  details: Readonly<Record<string, unknown>> = {},
): boolean {
  let isPrevented = false
  const preventDefault = () => {
    isPrevented = true
  }
  emitter.emit(name, { ...details, preventDefault })
  return !isPrevented
}
