import { styleValue } from '../../model/guide/guideAttributes.ts'
import { ownerOf } from '../../model/guide/parseGuideHtml.ts'

const STRUCK = 's, strike, del, [style*="line-through"]'

export const LOST_MARKS = `sup, ${STRUCK}`

/** A guide has no marks for raised and struck-out text. Without a sign, it would say something else. */
export function writeLostMarks(pasted: Element): void {
  writeSigns(pasted)
  for (const element of pasted.querySelectorAll('sup, [style*="super"]')) {
    const isRaised =
      element.localName === 'sup' || styleValue(element, 'vertical-align') === 'super'
    // 10 to the power of 6 is not 106.
    if (isRaised && /^\s*[-+\u2212]?\d+\s*$/.test(element.textContent)) {
      const [text] = visibleTextsIn(element)
      text?.insertData(text.data.search(/\S/), '^')
    }
  }
  let struck: Element | null = null
  for (const found of pasted.querySelectorAll(STRUCK)) {
    if (struck?.contains(found)) continue
    struck = ownerOf(found)
    const texts = visibleTextsIn(struck)
    // A price that was struck out must not hold again.
    texts[0]?.insertData(texts[0].data.search(/\S/), '~~')
    texts.at(-1)?.insertData(texts.at(-1)?.data.trimEnd().length ?? 0, '~~')
  }
}

/** Letters, each with the sign that it shows in this font. Word itself writes such arrows. */
const SIGNS: Readonly<Record<string, ReadonlyMap<string, string>>> = {
  Wingdings: pairsIn('ß← à→ á↑ â↓ ç⇐ è⇒ ó⇔ ü✓ û✗ þ☑ ý☒ ¨☐ J☺'),
  Symbol: pairsIn('¬← ®→ «↔ Þ⇒ £≤ ³≥ ¹≠ ´×'),
}
const SYMBOL_FONT = Object.keys(SIGNS).map((font) => `[style*="${font}"], [face^="${font}"]`)

/** A guide keeps no fonts, either. */
function writeSigns(pasted: Element): void {
  for (const found of pasted.querySelectorAll(SYMBOL_FONT.join())) {
    const fonts = found.getAttribute('face') ?? styleValue(found, 'font-family')
    const signs = SIGNS[/^["']?([^"',]+)/.exec(fonts)?.[1] ?? '']
    if (!signs) continue
    for (const text of visibleTextsIn(ownerOf(found))) {
      // LibreOffice writes the letters from U+F000 on.
      text.data = text.data.replace(
        /[!-\xff\uf021-\uf0ff]/g,
        (letter) => signs.get(String.fromCharCode(letter.charCodeAt(0) & 0xff)) ?? letter,
      )
    }
  }
}

function pairsIn(text: string): ReadonlyMap<string, string> {
  return new Map(text.split(' ').map((pair) => [pair.charAt(0), pair.charAt(1)]))
}

function visibleTextsIn(element: Element): Text[] {
  const walker = element.ownerDocument.createTreeWalker(element, NodeFilter.SHOW_TEXT)
  const texts: Text[] = []
  while (walker.nextNode()) {
    const text = walker.currentNode
    if (text instanceof Text && text.data.trim()) texts.push(text)
  }
  return texts
}
