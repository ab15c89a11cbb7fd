import type { BrowserWindow, Dialog } from 'electron'
import { nativeText } from '../texts.ts'
import { isAppPage, parseWebUrl } from '../urls.ts'
import type { ExternalLinks } from './externalLinks.ts'

interface WindowGuardOptions {
  readonly appOrigin: string
  readonly apiOrigin: string
  readonly links: ExternalLinks
  readonly dialog: Pick<Dialog, 'showMessageBoxSync'>
  /** Takes the URLs of the application's own scheme. */
  readonly consumeProtocolUrl: (url: string) => boolean
  /** The user keeps a page that has unsaved changes. */
  readonly onStay: () => void
}

/** Keeps a window on pages of the application; every other address opens in the user's browser. */
export function guardWindow(window: BrowserWindow, options: WindowGuardOptions): void {
  const { appOrigin, apiOrigin, links, dialog, consumeProtocolUrl, onStay } = options
  const page = window.webContents

  page.setWindowOpenHandler(({ url }) => {
    // A generated file, not a page: it is saved.
    if (url.startsWith(`blob:${appOrigin}/`)) page.session.downloadURL(url)
    else links.openExternalOrTell(url)
    return { action: 'deny' }
  })

  page.on('will-navigate', (event) => {
    if (consumeProtocolUrl(event.url)) {
      event.preventDefault()
    } else if (isSocialAuthStart(event.url, apiOrigin) || !isAppPage(event.url, appOrigin)) {
      event.preventDefault()
      links.openExternalOrTell(event.url)
    }
  })

  page.on('will-redirect', (event) => {
    if (!event.isMainFrame || isAppPage(event.url, appOrigin)) return
    event.preventDefault()
    links.openExternal(event.url).catch(() => {})
  })

  page.on('will-attach-webview', (event) => event.preventDefault())

  // Without an answer here the page would silently refuse to close, to reload and to let the application quit.
  page.on('will-prevent-unload', (event) => {
    const buttons = [nativeText('머무르기'), nativeText('저장하지 않고 이동')]
    const choice = dialog.showMessageBoxSync(window, {
      type: 'question',
      message: nativeText('저장하지 않은 변경사항이 있습니다.\n저장하지 않고 이동할까요?'),
      buttons,
      defaultId: 0,
      cancelId: 0,
      noLink: true,
    })
    if (choice === 1) event.preventDefault()
    else onStay()
  })
}

/** Signing in with a social account belongs in the user's browser, though it starts on the API's origin. */
function isSocialAuthStart(value: unknown, apiOrigin: string): boolean {
  const url = parseWebUrl(value, { allowHttp: true })
  return url?.origin === apiOrigin && url.pathname === '/api/auth/naver/start'
}
