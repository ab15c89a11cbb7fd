import { isTag, mayLackEnd } from './tags.ts'

/**
 * Texts are full of what only looks like a tag, such as `<token>` or `"<module>.<script>"`. It is escaped here, so
 * that the parser takes neither it nor what follows for markup.
 */
export function withoutFalseTags(html: string): string {
  if (!html.includes('<')) return html
  const lastEnds = new Map<string, number>()
  for (const { 1: name = '', index } of html.matchAll(/<\/([a-z][a-z\d]*)/gi)) {
    lastEnds.set(name.toLowerCase(), index)
  }
  const lastCommentEnd = html.lastIndexOf('-->')
  return html.replace(
    /<!--|<[!?]|<(\/?)([a-z][^\s<>/]*)[^<>]*(>?)/gi,
    (written, slash: string, typedName = '', end: string, at: number) => {
      const name = typedName.toLowerCase()
      const isStyled = name === 'span' && written.includes('=')
      const hasEnd = slash || isStyled || mayLackEnd(name) || (lastEnds.get(name) ?? -1) > at
      const isMarkup = written === '<!--' ? lastCommentEnd > at : end && isTag(name) && hasEnd
      return isMarkup ? written : `&lt;${written.slice(1)}`
    },
  )
}
