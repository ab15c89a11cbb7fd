import { refuseBrowserOffers } from './browserOffers.ts'
import type { PageMessage } from './messages.ts'

type Tell = (message: PageMessage) => void

/**
 * Tells the host what the debugging protocol does not: pressed shortcuts, changes of the window, and
 * links that leave the page. Returns the page's `window.open`.
 */
export function watchPage(tell: Tell): (url?: unknown) => null {
  const openWindow = (url: string) => tell({ kind: 'open-window', url })
  watchWindow(tell)
  watchShortcuts(tell)
  watchLinks(openWindow)
  watchOtherSchemes(tell)
  // After the shortcuts, so that the host hears of these keys all the same.
  refuseBrowserOffers()
  return (url) => {
    openWindow(new URL(String(url ?? ''), document.baseURI).href)
    return null
  }
}

function watchWindow(tell: Tell): void {
  const report = () => tell({ kind: 'window', isFocused: document.hasFocus() })
  for (const name of ['focus', 'blur', 'resize']) window.addEventListener(name, report)
}

function watchShortcuts(tell: Tell): void {
  window.addEventListener('keydown', (event) => {
    const { key, ctrlKey, metaKey, altKey, shiftKey } = event
    const isShortcut = ctrlKey || metaKey || /^F\d+$/.test(key)
    if (!isShortcut || event.repeat || event.defaultPrevented) return
    tell({ kind: 'key', key, control: ctrlKey, command: metaKey, alt: altKey, shift: shiftKey })
  })
}

/** Links that would open another window or tab. */
function watchLinks(openWindow: (url: string) => void): void {
  const open = (event: MouseEvent) => {
    const link = event.composedPath().find(isLink)
    if (!link || event.defaultPrevented || link.hasAttribute('download')) return
    const asksForWindow =
      event.button === 1 || event.ctrlKey || event.metaKey || event.shiftKey || opensWindow(link)
    if (!asksForWindow || event.button > 1) return
    event.preventDefault()
    openWindow(link.href)
  }
  window.addEventListener('click', open)
  window.addEventListener('auxclick', open)
}

function isLink(target: EventTarget): target is HTMLAnchorElement {
  return target instanceof HTMLAnchorElement && target.hasAttribute('href')
}

function opensWindow({ target }: HTMLAnchorElement): boolean {
  return target !== '' && !['_self', '_top', '_parent'].includes(target)
}

/** Addresses such as `mailto:` make no request that the host could see. */
function watchOtherSchemes(tell: Tell): void {
  window.navigation.addEventListener('navigate', (event) => {
    const { url } = event.destination
    if (/^(https?|blob|data|about|javascript):/.test(url)) return
    event.preventDefault()
    tell({ kind: 'navigate', url })
  })
}
