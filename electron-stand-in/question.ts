import { readFileSync } from 'node:fs'
import { setTimeout as wait } from 'node:timers/promises'
import type { MessageBoxOptions } from 'electron'
import { isBrowserRunning, type PageReceiver, runningBrowser, type WindowSize } from './browser.ts'
import { type BrowserWindow, fitWindow, windowEvents } from './browserWindow.ts'
import type { DevToolsSession } from './devtools.ts'
import { isObserved, nextAnswer, report } from './observer.ts'
import type { Answer, Question } from './page/messages.ts'
import { anyPage, openInTurn } from './targets.ts'
import type { WebContents } from './webContents.ts'

/** Two at once would lie on top of each other, and a double click answer both. */
const DOUBLE_CLICK_MS = 500
/** Keys that reach a window before its question would stop that, or load the empty page anew. */
const DEAF = `addEventListener('keydown', (event) => {
  if (!('questionPage' in window)) event.preventDefault()
})`
let lastAnswer: Promise<unknown> = Promise.resolve()

interface QuestionOptions extends MessageBoxOptions {
  /** Lets the user name a folder too, and proposes this one. */
  readonly path?: string
}

/** Asks in a small window of its own, over the page that it is about, while the host goes on. */
export async function ask(
  { title = '', message, detail = '', path, ...more }: QuestionOptions,
  about?: WebContents,
): Promise<Answer> {
  const { buttons = [], defaultId = 0, cancelId = 0 } = more
  const question = {
    title,
    message,
    detail,
    buttons: buttons.length > 0 ? buttons : ['OK'],
    defaultId,
    cancelId,
    path,
  }
  if (isObserved) return answerOfTest(question)
  // Something has kept the application from starting, and the terminal tells what.
  if (!isBrowserRunning()) return { button: cancelId }
  // Another that is open must be answered first.
  windowEvents.emit('question')
  const answer = lastAnswer.then(() => askInWindow(question, about))
  lastAnswer = answer.then(() => wait(DOUBLE_CLICK_MS))
  return await answer
}

function answerOfTest({ title, message, path, defaultId, cancelId }: Question): Answer {
  report({ kind: path === undefined ? 'question' : 'folder', title, message })
  const answer = nextAnswer()
  if (typeof answer === 'string') return { button: defaultId, path: answer }
  return { button: answer ?? cancelId }
}

/** A question that is closed counts as cancelled, and so does one whose page has closed. */
function askInWindow(question: Question, about: WebContents | undefined): Promise<Answer> {
  const size = sizeOf(question)
  const url = toAddress(question)
  const over = about ?? anyPage()
  // Neither a crashed page nor the browser's own about a failed load opens any.
  const canOpen = over && !over.isCrashed() && !over.mainFrame.url.startsWith('chrome-error:')
  const opener = canOpen ? over : null
  const open = (receive?: PageReceiver) =>
    opener ? opener.openEmptyWindow(size) : runningBrowser().openWindow(url, size, receive)
  return new Promise((resolve) => {
    const cancel = () => resolve({ button: question.cancelId })
    if (about?.isDestroyed()) return cancel()
    const attach: PageReceiver = async (targetId, page) => {
      const close = () => runningBrowser().devtools.browser.tell('Target.closeTarget', { targetId })
      page.on('Inspector.detached', cancel)
      const comeForward = () => page.tell('Page.bringToFront')
      const show = () => {
        over?.bringToFront()
        comeForward()
      }
      whileOpen(page, 'question', show)
      whileOpen(page, 'focus', ({ webContents }: BrowserWindow) => {
        if (webContents === over) comeForward()
      })
      whileOpen(page, 'closed', () => {
        if (about?.isDestroyed()) close()
      })
      page.on('Runtime.bindingCalled', ({ payload }) => {
        resolve(JSON.parse(payload))
        close()
      })
      // "Back" would lead to the empty window, where nobody could answer.
      page.on('Page.domContentEventFired', () => page.tell('Page.resetNavigationHistory'))
      page.tell('Page.enable')
      page.tell('Runtime.enable')
      page.tell('Runtime.addBinding', { name: 'answerQuestion' })
      page.tell('Page.addScriptToEvaluateOnNewDocument', { source: DEAF, runImmediately: true })
      await page.send('Runtime.runIfWaitingForDebugger')
      if (!opener) await fitWindow(targetId, page, size, { mayBeMaximised: false })
      page.tell('Page.navigate', { url })
      // Another window may have come between, to ask the same.
      show()
    }
    openInTurn(open, attach).catch(cancel)
  })
}

/** Listens to what happens to the windows until the question has closed. */
function whileOpen<Values extends readonly unknown[]>(
  question: DevToolsSession,
  name: string,
  react: (...values: Values) => void,
): void {
  windowEvents.on(name, react)
  question.on('Inspector.detached', () => windowEvents.off(name, react))
}

function sizeOf({ path }: Question): WindowSize {
  return { width: 480, height: path === undefined ? 230 : 270 }
}

function toAddress(question: Question): string {
  const script = readFileSync(new URL('questionPage.js', import.meta.url), 'utf8')
  const data = JSON.stringify(question).replaceAll('<', '\\u003c')
  const html = `<meta charset="utf-8"><body><script>${script}\nquestionPage.ask(${data})</script>`
  return `data:text/html,${encodeURIComponent(html)}`
}
