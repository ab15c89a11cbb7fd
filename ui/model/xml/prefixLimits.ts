export const MOST_PREFIXES = 200

/**
 * For each element a browser goes through all declarations around it. Office files and service
 * descriptions need one or two such steps for each character; a short text may take more.
 */
const MOST_STEPS_PER_CHARACTER = 4
const FREE_STEPS = 20_000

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
  if (declarations.length <= MOST_STEPS_PER_CHARACTER * '<a/>'.length) return false
  const different = new Set(declarations.map((declaration) => declaration.trim()))
  return different.size > MOST_PREFIXES || pilesUpDeclarations(text)
}

function pilesUpDeclarations(text: string): boolean {
  const aroundOpenElements: number[] = []
  let stepsLeft = FREE_STEPS + MOST_STEPS_PER_CHARACTER * text.length
  for (const [, tag] of text.matchAll(MARKUP)) {
    if (tag?.startsWith('</')) {
      aroundOpenElements.pop()
    } else if (tag) {
      const around = (aroundOpenElements.at(-1) ?? 0) + (tag.match(DECLARATION)?.length ?? 0)
      stepsLeft -= around
      if (around > MOST_PREFIXES || stepsLeft < 0) return true
      if (!tag.endsWith('/>')) aroundOpenElements.push(around)
    }
  }
  return false
}
