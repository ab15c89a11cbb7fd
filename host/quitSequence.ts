import type { App } from 'electron'

interface QuitSequenceOptions {
  readonly app: Pick<App, 'on' | 'quit' | 'exit'>
  /** What has to be done first. The user may still stay after it. */
  readonly finish: () => Promise<void>
  /** What cannot be taken back, and so waits until every window has closed. */
  readonly endWork: () => Promise<void>
}

/** Holds a quit back until the session is saved and the AI tools have ended. */
export function createQuitSequence({ app, finish, endWork }: QuitSequenceOptions) {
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
      app.on('will-quit', (event) => {
        event.preventDefault()
        const exit = () => app.exit()
        endWork().then(exit, exit)
      })
    },
    isQuitting: () => isQuitting,
    /** For an installation, which quits by itself: windows may really close from then on. */
    async begin(): Promise<void> {
      await finish()
      isQuitting = true
    },
    /** The user stays, or an installation has failed. */
    cancel(): void {
      isQuitting = false
    },
  }
}
