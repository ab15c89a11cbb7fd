import type { App } from 'electron'

interface QuitSequenceOptions {
  readonly app: Pick<App, 'on' | 'quit'>
  /** What has to be done first. */
  readonly finish: () => Promise<void>
}

/** Holds a quit back until the session is saved and the AI tools have ended. */
export function createQuitSequence({ app, finish }: QuitSequenceOptions) {
  let isQuitting = false

  return {
    /** Called once there is a session to save: before, a quit would replace the saved one. */
    start(): void {
      app.on('before-quit', (event) => {
        if (isQuitting) return
        event.preventDefault()
        isQuitting = true
        const quit = () => app.quit()
        finish().then(quit, quit)
      })
    },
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
