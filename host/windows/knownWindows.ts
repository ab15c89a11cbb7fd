import type { BrowserWindow, WebContents } from 'electron'
import type { EventChannel, EventChannels } from '../../contract/bridge.ts'

export type KnownWindows = ReturnType<typeof createKnownWindows>

/** The windows that the host opened itself, by the id of their page. Only these may use the bridge. */
export function createKnownWindows() {
  const windows = new Map<number, BrowserWindow>()
  return {
    add(window: BrowserWindow): void {
      const { id } = window.webContents
      windows.set(id, window)
      window.webContents.once('destroyed', () => windows.delete(id))
    },
    has: (pageId: number): boolean => windows.has(pageId),
    windowOf: (page: WebContents): BrowserWindow | undefined => windows.get(page.id),
    broadcast<Name extends EventChannel>(channel: Name, payload: EventChannels[Name]): void {
      for (const window of windows.values()) sendToPage(window.webContents, channel, payload)
    },
  }
}

export function sendToPage<Name extends EventChannel>(
  page: WebContents,
  channel: Name,
  payload: EventChannels[Name],
): void {
  if (!page.isDestroyed()) page.send(channel, payload)
}
