/** One argument of a shell command, whatever the text holds. */
export function shellQuote(text: string): string {
  // A terminal obeys control characters even between quotes: behind a pasted Ctrl+C begins another command, and a tab
  // may complete a file's name with the closing quote.
  const harmless = text.replaceAll('\r\n', '\n').replace(/[^\P{Cc}\n]/gu, ' ')
  // In fish, two backslashes are one, and a single one keeps the quote behind it from closing the text.
  const inside = harmless.replace(/\\\\|\\?'|\\$/g, (signs) =>
    signs === '\\\\' ? signs : `'${signs.replace(/./g, '\\$&')}'`,
  )
  return `'${inside}'`
}
