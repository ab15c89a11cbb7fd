import { styleValue } from '../../model/guide/guideAttributes.ts'

const STRUCK = 's, strike, del, [style*="line-through"]'

export const LOST_MARKS = `sup, ${STRUCK}`

/** A guide has no marks for raised and struck-out text. Without a sign, it would say something else. */
export function writeLostMarks(pasted: Element): void {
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
    // Behind a mark the parser left its style.
    struck = found.localName === 'wbr' ? found.parentElement : found
    const texts = struck ? visibleTextsIn(struck) : []
    // A price that was struck out must not hold again.
    texts[0]?.insertData(texts[0].data.search(/\S/), '~~')
    texts.at(-1)?.insertData(texts.at(-1)?.data.trimEnd().length ?? 0, '~~')
  }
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
