import type { App } from 'electron'

interface QuitSequenceOptions {
  readonly app: Pick<App, 'on' | 'quit' | 'isReady'>
  /** What has to be done first. */
  readonly finish: () => Promise<void>
}

export type QuitSequence = ReturnType<typeof createQuitSequence>

/** Holds a quit back until the session is saved. */
export function createQuitSequence({ app, finish }: QuitSequenceOptions) {
  let isQuitting = false

  app.on('before-quit', (event) => {
    if (isQuitting || !app.isReady()) return
    event.preventDefault()
    isQuitting = true
    const quit = () => app.quit()
    finish().then(quit, quit)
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
