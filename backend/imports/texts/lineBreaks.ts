/**
 * Editors break long lines, and nobody means those breaks. One stays, with Markdown's mark for it, where the next
 * word had still fitted on the line.
 */
export function withMeantBreaks(paragraph: string): string {
  if (!paragraph.includes('\n')) return paragraph
  const lines = paragraph.split('\n')
  const longest = lines.reduce((most, line) => Math.max(most, widthOf(line.trimEnd())), SHORTEST)
  return lines
    .map((line, index) => {
      const next = lines[index + 1]?.trimStart()
      if (!next || /^[["'(]*\p{Ll}/u.test(next)) return line
      // The text of a link is kept together.
      const [word = ''] = /^(?:\[[^\]]*\])?\S*/.exec(next) ?? []
      const isMeant = widthOf(line.trimEnd()) + 1 + widthOf(word) <= longest
      return isMeant ? `${line}  ` : line
    })
    .join('\n')
}

/** Nobody breaks lines before. */
const SHORTEST = 60

/** Korean, Chinese and Japanese letters take the place of two. */
function widthOf(text: string): number {
  return text.length + (text.match(/[\u1100-\u115F\u2E80-\uFFDC]/g)?.length ?? 0)
}
