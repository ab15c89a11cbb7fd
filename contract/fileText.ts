/** The text of a file, which names its encoding nowhere. */
export function fileText(bytes: Uint8Array): string {
  return new TextDecoder(fileEncoding(bytes)).decode(bytes)
}

/** UTF-8, UTF-16 with its mark, or the older one of Korean programs. */
export function fileEncoding(bytes: Uint8Array): string {
  const [first, second] = bytes
  if (first === 0xff && second === 0xfe) return 'utf-16le'
  if (first === 0xfe && second === 0xff) return 'utf-16be'
  return isMostlyUnreadable(new TextDecoder().decode(bytes)) ? 'euc-kr' : 'utf-8'
}

/** What a decoder writes in place of bytes that mean nothing to it. */
const UNREADABLE = '\uFFFD'

/** Beyond ASCII. A single mistake that stands alone says nothing: the older encoding has two bytes for each letter. */
function isMostlyUnreadable(text: string): boolean {
  if (!text.includes(UNREADABLE)) return false
  let [letters, unreadable] = [0, 0]
  const isLetter = (index: number) => text.charCodeAt(index) > 0x7f
  for (let index = 0; index < text.length; index += 1) {
    if (!isLetter(index)) continue
    letters += 1
    const isAlone = !isLetter(index - 1) && !isLetter(index + 1)
    if (text[index] === UNREADABLE && !isAlone) unreadable += 1
  }
  return unreadable > letters / 2
}
