/**
 * The text of a file, which names its encoding nowhere: UTF-8, UTF-16 with its mark, or the older one of Korean programs.
 */
export function fileText(bytes: Uint8Array): string {
  const [first, second] = bytes
  if (first === 0xff && second === 0xfe) return new TextDecoder('utf-16le').decode(bytes)
  if (first === 0xfe && second === 0xff) return new TextDecoder('utf-16be').decode(bytes)
  const text = new TextDecoder().decode(bytes)
  return isMostlyUnreadable(text) ? new TextDecoder('euc-kr').decode(bytes) : text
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
