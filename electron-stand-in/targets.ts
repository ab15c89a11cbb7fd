import { EMPTY_WINDOW, type PageReceiver, runningBrowser, type WindowSize } from './browser.ts'
import type { DevToolsSession } from './devtools.ts'
import type { WebContents } from './webContents.ts'

const pages = new Map<string, WebContents>()
/** Pages that nobody asked for, with the one that opened them. */
const strangers = new Map<string, WebContents>()
/** Gives the next new page to the window that waits for it. */
let takeOver: PageReceiver | undefined
let lastOpening: Promise<unknown> = Promise.resolve()

/** Gives every page that the browser opens to the window it was opened for. */
export async function watchTargets(): Promise<void> {
  const { devtools } = runningBrowser()
  devtools.browser.on('Target.attachedToTarget', ({ sessionId, targetInfo }) => {
    const { targetId, openerId } = targetInfo
    if (targetInfo.url === EMPTY_WINDOW) return
    if (takeOver) {
      void takeOver(targetId, devtools.session(sessionId)).catch(() => {})
      return
    }
    const opener = pages.get(openerId ?? '')
    if (opener) {
      // Its first request tells where it wanted to go.
      strangers.set(targetId, opener)
      devtools.session(sessionId).tell('Runtime.runIfWaitingForDebugger')
    } else {
      devtools.browser.tell('Target.closeTarget', { targetId })
    }
  })
  devtools.browser.on('Target.detachedFromTarget', ({ targetId = '' }) => {
    strangers.delete(targetId)
    const page = pages.get(targetId)
    pages.delete(targetId)
    page?.destroy()
  })
  await devtools.browser.send('Target.setAutoAttach', {
    autoAttach: true,
    waitForDebuggerOnStart: true,
    flatten: true,
    filter: [{ type: 'page' }],
  })
}

interface Opened {
  readonly targetId: string
  readonly session: DevToolsSession
}

/** Opens the address in a window of the application. */
export function openTarget(page: WebContents, url: string, size: WindowSize): Promise<Opened> {
  return openInTurn(
    (receive) => runningBrowser().openWindow(url, size, receive),
    async (targetId, session) => {
      pages.set(targetId, page)
      await page.attach(targetId, session)
    },
  )
}

/** Windows open one after the other, so that each page finds its own. */
export function openInTurn(
  open: (receive?: PageReceiver) => Promise<unknown>,
  attach: PageReceiver,
): Promise<Opened> {
  const opening = lastOpening.then(async () => {
    const isTaken = new Promise<Opened>((resolve) => {
      takeOver = async (targetId, session) => {
        takeOver = undefined
        resolve({ targetId, session })
        await attach(targetId, session)
      }
    })
    await open(takeOver)
    return await isTaken
  })
  lastOpening = opening.catch(() => {})
  return opening
}

export function pageOf(targetId: string): WebContents | undefined {
  return pages.get(targetId)
}

export function anyPage(): WebContents | undefined {
  return pages.values().next().value
}

/** Whether a page may load the address into its main frame. */
export function isNavigationAllowed(targetId: string, url: string, isRedirect: boolean): boolean {
  const opener = strangers.get(targetId)
  if (opener) {
    runningBrowser().devtools.browser.tell('Target.closeTarget', { targetId })
    opener.openWindow(url)
    return false
  }
  return pages.get(targetId)?.isNavigationAllowed(url, isRedirect) ?? true
}
