import type { QuorvaneDesktop } from '../../contract/bridge.ts'

declare global {
  interface Window {
    /** Only in a window of the desktop application. */
    readonly quorvaneDesktop?: QuorvaneDesktop
  }
}

/** The way to the desktop host, or nothing in a plain browser. */
export function desktopBridge(): QuorvaneDesktop | undefined {
  return typeof window === 'undefined' ? undefined : window.quorvaneDesktop
}
