import { useCallback } from 'react'
import { usePassingMessage } from '../../core/state/usePassingMessage.ts'

const NO_PICTURES = '본문에는 그림을 넣을 수 없습니다.'
const SHOWN_MS = 10_000
/** Icons are hidden from screen readers, or drawn on a small grid. */
const PICTURE =
  /<(?:img|picture|svg(?![^>]*(?:aria-hidden="true"|viewBox="0 0 \d\d \d\d"))|v:imagedata)[\s/>]/i

/** For markup that names a picture; else nothing. */
export function pictureNoticeFor(html: string): string {
  return PICTURE.test(html) ? NO_PICTURES : ''
}

/** A sentence, still to be translated, for a while after something with a picture was pasted. */
export function usePictureNotice(): readonly [
  notice: string,
  notePaste: (pasted: DataTransfer | null) => void,
] {
  const [{ text }, show] = usePassingMessage(SHOWN_MS)
  const notePaste = useCallback(
    (pasted: DataTransfer | null) => {
      if (pasted && holdsPicture(pasted)) show({ text: NO_PICTURES, tone: 'muted' })
    },
    [show],
  )
  return [text, notePaste]
}

function holdsPicture(pasted: DataTransfer): boolean {
  const html = pasted.getData('text/html')
  if (html) return pictureNoticeFor(html) !== ''
  // Spreadsheets add a picture of the cells to their text.
  if (pasted.getData('text/plain')) return false
  return Array.from(pasted.files).some(({ type }) => type.startsWith('image/'))
}
