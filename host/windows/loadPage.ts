import type { BrowserWindow } from 'electron'

/**
 * Ends when the page has loaded. That another load took its place, as when the user reloads, or that
 * the window was closed meanwhile is no failure.
 */
export async function loadPage(window: BrowserWindow, url: string): Promise<void> {
  const page = window.webContents
  try {
    await window.loadURL(url)
  } catch (error) {
    const wasReplaced = error instanceof Error && 'code' in error && error.code === 'ERR_ABORTED'
    const wasClosed = window.isDestroyed() || page.isDestroyed()
    if (!wasReplaced && !wasClosed) throw error
  }
}
