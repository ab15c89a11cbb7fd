import type { BrowserWindow, Dialog } from 'electron'
import { nativeText } from '../texts.ts'

/** A page that crashes again so soon would do so without end. */
const CALM_MS = 60_000

/** Loads a page anew that has crashed. After the second crash in a short time the user decides. */
export function reviveAfterCrash(
  window: BrowserWindow,
  dialog: Pick<Dialog, 'showMessageBox'>,
): void {
  const page = window.webContents
  let lastCrash = Number.NEGATIVE_INFINITY
  page.on('render-process-gone', (_event, { reason }) => {
    if (reason === 'clean-exit' || window.isDestroyed()) return
    const isRepeated = Date.now() - lastCrash < CALM_MS
    lastCrash = Date.now()
    console.error('A page has crashed:', reason)
    if (isRepeated) void askToReload()
    else {
      page.reload()
      void tell()
    }
  })

  async function tell(): Promise<void> {
    await dialog.showMessageBox(window, {
      type: 'info',
      message: nativeText('화면이 갑자기 종료되어 다시 불러왔습니다.'),
      detail: nativeText('저장하지 않은 내용이 있었다면 확인해 주세요.'),
    })
  }

  async function askToReload(): Promise<void> {
    const { response } = await dialog.showMessageBox(window, {
      type: 'error',
      message: nativeText('화면이 반복해서 종료되고 있습니다.'),
      detail: nativeText('다시 불러와도 계속되면 창을 닫고 앱을 다시 실행해 주세요.'),
      buttons: [nativeText('다시 불러오기'), nativeText('창 닫기')],
      defaultId: 0,
      cancelId: 0,
      noLink: true,
    })
    // Meanwhile the window may have been asked for again, and be alive.
    if (window.isDestroyed() || !page.isCrashed()) return
    if (response === 0) page.reload()
    else window.destroy()
  }
}
