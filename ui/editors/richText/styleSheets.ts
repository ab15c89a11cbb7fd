/**
 * Excel, and Apple's programs, say only in a style sheet which text is bold or struck out.
 * It is read as text: whatever else it holds stays unread.
 */
export function applyStyleSheets(pasted: Element): void {
  const styles = new Map<string, string>()
  for (const { textContent } of pasted.querySelectorAll('style')) {
    for (const rule of textContent.split('}')) {
      const [selector = '', declarations = ''] = rule.split('{')
      const marks = declarations.match(MARKS) ?? []
      // A forged rule must not fill the memory.
      if (marks.length > 0 && marks.length <= 3) styles.set(selector.trim(), marks.join(';'))
    }
  }
  if (styles.size === 0) return
  for (const element of pasted.querySelectorAll('[class]:not(table, tr)')) {
    const name = `.${element.getAttribute('class')}`
    const style = styles.get(name) ?? styles.get(element.localName + name)
    if (style) element.setAttribute('style', `${style};${element.getAttribute('style') ?? ''}`)
  }
}

/** Beside "font-weight" may stand "mso-bidi-font-weight". */
const MARKS = /(?<![\w-])(?:font-weight|font-style|text-decoration):[\w\s-]{1,50}/g
