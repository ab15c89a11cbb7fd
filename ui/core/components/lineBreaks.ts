const SIGN = '↵'

/** For a field of one line, which would lose all line breaks at the first key: each is a letter there. */
export function withBreakSigns(text: string): string {
  return text.replace(/\r\n?|\n/g, SIGN)
}

export function withLineBreaks(text: string): string {
  return text.replaceAll(SIGN, '\n')
}
