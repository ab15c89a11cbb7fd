import { startBackend } from './backend.ts'
import { test as base } from './browserTest.ts'
import { type Desktop, type DesktopOptions, startDesktop } from './desktop.ts'
import { signUp } from './users.ts'

/** A press may miss what another one has just set in motion. What is about motion asks for it. */
const STILL = { isStill: true }

/**
 * Tests of the whole application. What a test names in its arguments is made for it:
 * `backend` and `desktop` once for each file, `user` anew for each test, signed in on `desktop`.
 */
export const test = base
  // biome-ignore lint/correctness/noEmptyPattern: Vitest reads from the pattern what a fixture needs.
  .extend('backend', { scope: 'file' }, async ({}, { onCleanup }) => {
    const backend = await startBackend()
    onCleanup(backend.end)
    return backend
  })
  .extend('desktop', { scope: 'file' }, async ({ backend }, { onCleanup }) => {
    const desktop = await startDesktop(backend.url, STILL)
    onCleanup(desktop.end)
    return desktop
  })
  .extend('user', ({ backend, desktop }) => signUp(backend, desktop.page))
  /** A second application, for stories that need nothing of its start: sign somebody up on it. */
  .extend('secondDesktop', { scope: 'file' }, async ({ backend }, { onCleanup }) => {
    const desktop = await startDesktop(backend.url, STILL)
    onCleanup(desktop.end)
    return desktop
  })
  /** Starts one more application on the same backend, for another user or another start. */
  .extend('openDesktop', async ({ backend }, { onCleanup }) => {
    const opened: Desktop[] = []
    onCleanup(async () => {
      // The last first: it may run on the profile that an earlier one removes at its end.
      for (const desktop of opened.toReversed()) await desktop.end()
    })
    return async (options?: DesktopOptions) => {
      const desktop = await startDesktop(backend.url, { ...STILL, ...options })
      opened.push(desktop)
      return desktop
    }
  })
