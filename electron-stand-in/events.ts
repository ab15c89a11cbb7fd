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

/** What the user has answered, while a listener hears of its event again. */
export let givenAnswer: number | undefined

/**
 * For a listener that asks with `showMessageBoxSync`. The host must not stand still until the answer, so the
 * question breaks the listener off. It then hears of the event again, and is answered at once.
 */
export async function isAllowedByUser(emitter: EventEmitter, name: string): Promise<boolean> {
  try {
    return isAllowed(emitter, name)
  } catch (question) {
    if (!(question instanceof Promise)) throw question
    givenAnswer = await question
  }
  try {
    return isAllowed(emitter, name)
  } finally {
    givenAnswer = undefined
  }
}
