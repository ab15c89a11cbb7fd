import type { BrowserWindow, WebContents } from 'electron'
import type { DesktopWindowState } from '../../contract/desktop.ts'
import { sendToPage } from './knownWindows.ts'

interface WindowControllerOptions {
  readonly windowFromSender: (sender: WebContents) => BrowserWindow | null | undefined
}

/** Serves the title bar that pages draw themselves. */
export function createDesktopWindowController({ windowFromSender }: WindowControllerOptions) {
  return { getState, command, watch }

  function getState(sender: WebContents): DesktopWindowState {
    return stateOf(requireWindow(sender))
  }

  function command(sender: WebContents, action: unknown): true {
    const window = requireWindow(sender)
    switch (action) {
      case 'minimize':
        window.minimize()
        return true
      case 'toggle-maximize':
        if (window.isFullScreen()) window.setFullScreen(false)
        else if (window.isMaximized()) window.unmaximize()
        else window.maximize()
        return true
      case 'close':
        window.close()
        return true
      default:
        throw new TypeError('Unsupported window action')
    }
  }

  function watch(window: BrowserWindow): void {
    const page = window.webContents
    const report = () => {
      if (!window.isDestroyed()) sendToPage(page, 'quorvane:window-state-changed', stateOf(window))
    }
    window
      .on('maximize', report)
      .on('unmaximize', report)
      .on('enter-full-screen', report)
      .on('leave-full-screen', report)
      .on('focus', report)
      .on('blur', report)
      .on('restore', report)
  }

  function requireWindow(sender: WebContents): BrowserWindow {
    const window = windowFromSender(sender)
    if (!window || window.isDestroyed()) throw new Error('Window is no longer available')
    return window
  }
}

function stateOf(window: BrowserWindow): DesktopWindowState {
  return {
    maximized: window.isMaximized(),
    fullscreen: window.isFullScreen(),
    focused: window.isFocused(),
  }
}
