import type { App } from 'electron'

interface QuitSequenceOptions {
  readonly app: Pick<App, 'on' | 'quit'>
  /** What has to be finished first; null while there is nothing to finish. */
  readonly finish: () => Promise<void> | null
}

export type QuitSequence = ReturnType<typeof createQuitSequence>

/** Holds a quit back until the session is saved. */
export function createQuitSequence({ app, finish }: QuitSequenceOptions) {
  let isQuitting = false

  app.on('before-quit', (event) => {
    const finished = isQuitting ? null : finish()
    if (!finished) return
    event.preventDefault()
    isQuitting = true
    const quit = () => app.quit()
    finished.then(quit, quit)
  })

  return {
    isQuitting: () => isQuitting,
    /** Windows may really close from now on. */
    begin(): void {
      isQuitting = true
    },
    /** The user stays, or an installation has failed. */
    cancel(): void {
      isQuitting = false
    },
  }
}
