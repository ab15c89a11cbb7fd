import { useCallback } from 'react'
import { usePassingMessage } from '../../core/state/usePassingMessage.ts'
import { isGivenUp } from '../../model/guide/parseGuideHtml.ts'

const NO_PICTURES = '본문에는 그림을 넣을 수 없습니다.'
const TOO_LONG = '내용이 너무 길어 붙여넣을 수 없습니다. 나누어 붙여넣어 주세요.'
const SHOWN_MS = 10_000
/** Icons are hidden from screen readers, or drawn on a small grid. */
const PICTURE =
  /<(?:img|picture|svg(?![^>]*(?:aria-hidden="true"|viewBox="0 0 \d\d \d\d"))|v:imagedata)[\s/>]/i

/** For markup that names a picture; else nothing. */
export function pictureNoticeFor(html: string): string {
  return PICTURE.test(html) ? NO_PICTURES : ''
}

/** A sentence, still to be translated, for a while after something was pasted that doesn't arrive. */
export function usePasteNotice(): readonly [
  notice: string,
  notePaste: (pasted: DataTransfer | null, isEmpty?: boolean) => void,
] {
  const [{ text }, show] = usePassingMessage(SHOWN_MS)
  const notePaste = useCallback(
    (pasted: DataTransfer | null, isEmpty = false) => {
      const text = pasted && noticeFor(pasted, isEmpty)
      if (text) show({ text, tone: 'muted' })
    },
    [show],
  )
  return [text, notePaste]
}

function noticeFor(pasted: DataTransfer, isEmpty: boolean): string {
  const html = pasted.getData('text/html')
  // As plain text it may still have arrived.
  if (html) return isEmpty && isGivenUp(html) ? TOO_LONG : pictureNoticeFor(html)
  // Spreadsheets add a picture of the cells to their text.
  if (pasted.getData('text/plain')) return ''
  return Array.from(pasted.files).some(({ type }) => type.startsWith('image/')) ? NO_PICTURES : ''
}
