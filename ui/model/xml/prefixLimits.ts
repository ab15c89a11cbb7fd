/** For each element a browser goes through all declarations around it. */
export const MOST_PREFIXES = 200

const DECLARATION = /\sxmlns(?::[^\s=]+)?(?=\s*=)/g
/** A comment, a CDATA section, an instruction, or a tag, which is the group. */
const MARKUP =
  /<!--.*?(?:-->|$)|<!\[CDATA\[.*?(?:\]\]>|$)|<\?.*?(?:\?>|$)|(<[^<>"']*(?:(?:"[^"<]*"|'[^'<]*')[^<>"']*)*>)/gs

/**
 * Whether the namespaces of a text would keep the parser busy. Their mere number doesn't tell:
 * generated XML declares the same few on every element.
 */
export function declaresTooManyPrefixes(text: string): boolean {
  const declarations = text.match(DECLARATION) ?? []
  if (declarations.length <= MOST_PREFIXES) return false
  const different = new Set(declarations.map((declaration) => declaration.trim()))
  return different.size > MOST_PREFIXES || pilesUpDeclarations(text)
}

function pilesUpDeclarations(text: string): boolean {
  const aroundOpenElements: number[] = []
  for (const [, tag] of text.matchAll(MARKUP)) {
    if (tag?.startsWith('</')) {
      aroundOpenElements.pop()
    } else if (tag && !tag.endsWith('/>')) {
      const around = (aroundOpenElements.at(-1) ?? 0) + (tag.match(DECLARATION)?.length ?? 0)
      if (around > MOST_PREFIXES) return true
      aroundOpenElements.push(around)
    }
  }
  return false
}
