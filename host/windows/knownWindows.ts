import type { BrowserWindow, WebContents } from 'electron'
import type { EventChannel, EventChannels } from '../../contract/bridge.ts'

interface KnownWindow {
  readonly window: BrowserWindow
  /** Held here, since a window that has just closed no longer names its page. */
  readonly page: WebContents
}

/** The windows that the host opened itself, by the id of their page. Only these may use the bridge. */
export function createKnownWindows() {
  const known = new Map<number, KnownWindow>()
  return {
    add(window: BrowserWindow): void {
      const page = window.webContents
      const { id } = page
      known.set(id, { window, page })
      page.once('destroyed', () => known.delete(id))
    },
    has: (pageId: number): boolean => known.has(pageId),
    windowOf: (page: WebContents): BrowserWindow | undefined => known.get(page.id)?.window,
    broadcast<Name extends EventChannel>(channel: Name, payload: EventChannels[Name]): void {
      for (const { page } of known.values()) sendToPage(page, channel, payload)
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
