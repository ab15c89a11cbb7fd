/**
 * A text from a comment in code often begins at the margin and goes on further in. Four blanks would else make code
 * of its later paragraphs.
 */
export function withoutSharedIndent(text: string): string {
  const indent = /^(?![-*+] |\d+[.)] )[^\n]*\n( {4,})\S/.exec(text)?.[1]
  if (indent === undefined) return text
  const [first = '', ...others] = text.split('\n')
  if (others.some((line) => line.trim() && !line.startsWith(indent))) return text
  return [first, ...others.map((line) => line.slice(indent.length))].join('\n')
}
