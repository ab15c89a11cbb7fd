import { vi } from 'vitest'

/** Several programs stand between an action and its effect: on a busy machine a second is too short. */
const LIMIT_MS = 20_000

/** Tries until the check no longer throws, and answers its result. */
export function waitFor<Result>(check: () => Result | Promise<Result>): Promise<Result> {
  return vi.waitFor(check, LIMIT_MS)
}
