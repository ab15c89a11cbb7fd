import { drop } from './pressGuard.ts'

/** For what moves a text under the pointer: however slow, the second press of two meant what lay there before. */
export function skipSecondPress(): void {
  const next = new AbortController()
  const skip = (event: MouseEvent) => (event.detail < 2 ? next.abort() : drop(event))
  for (const press of ['mousedown', 'click'] as const) {
    window.addEventListener(press, skip, { capture: true, signal: next.signal })
  }
}
