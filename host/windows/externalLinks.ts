import type { Dialog, Shell } from 'electron'
import { nativeText } from '../texts.ts'
import { parseWebUrl } from '../urls.ts'

export type ExternalLinks = ReturnType<typeof createExternalLinks>

/** Opens links in the user's default browser. */
export function createExternalLinks(
  shell: Pick<Shell, 'openExternal'>,
  dialog: Pick<Dialog, 'showErrorBox'>,
) {
  return { openExternal, openExternalOrTell }

  /** False, and nothing opens, for anything but a web address. */
  async function openExternal(value: unknown): Promise<boolean> {
    const url = parseWebUrl(value, { allowHttp: true })
    if (!url) return false
    await shell.openExternal(url.href)
    return true
  }

  function openExternalOrTell(value: string): void {
    openExternal(value).catch(() => {
      dialog.showErrorBox(
        nativeText('링크 열기 실패'),
        nativeText('기본 브라우저에서 링크를 열지 못했습니다.'),
      )
    })
  }
}
