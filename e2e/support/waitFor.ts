import { vi } from 'vitest'
import { WAIT_LIMIT_MS } from './browser.ts'

/** Tries until the check no longer throws, and answers its result. */
export function waitFor<Result>(check: () => Result | Promise<Result>): Promise<Result> {
  return vi.waitFor(check, WAIT_LIMIT_MS)
}
