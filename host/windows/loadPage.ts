import type { BrowserWindow } from 'electron'

/** Ends when the page has loaded, or when another load took its place: the user reloaded, for one. */
export async function loadPage(window: BrowserWindow, url: string): Promise<void> {
  try {
    await window.loadURL(url)
  } catch (error) {
    const wasReplaced = error instanceof Error && 'code' in error && error.code === 'ERR_ABORTED'
    if (!wasReplaced) throw error
  }
}
