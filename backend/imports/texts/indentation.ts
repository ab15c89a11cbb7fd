/**
 * A text from a comment in code often begins at the margin and goes on further in. Four blanks would else make code
 * of its later paragraphs.
 */
export function withoutSharedIndent(text: string): string {
  const indent = INDENT.exec(text)?.[1]
  if (indent === undefined) return text
  const [first = '', ...others] = text.split('\n')
  if (others.some((line) => line.trim() && !line.startsWith(indent))) return text
  return [first, ...others.map((line) => line.slice(indent.length))].join('\n')
}

/** Behind a blank line, four blanks alone do begin code. */
const INDENT = /^(?![-*+] |\d+[.)] )[^\n]*\n(?:\s*\n(?= {8}))?( {4,})\S/
