import { firstNumberOf } from '../../model/guide/elements.ts'
import { styleValue } from '../../model/guide/guideAttributes.ts'

interface OpenList {
  readonly list: Element
  readonly level: number
  /** The number that would go on with it; 0 for bullets. */
  readonly next: number
}

/**
 * Office programs copy list items as paragraphs with a typed marker. Those become items again whose
 * markers a guide writes just so; any other, such as "가." or "1)", stays in its text.
 */
export function restoreOfficeLists(pasted: Element): void {
  /** The list that was filled last, behind those around it. */
  let open: readonly OpenList[] = []
  // A column may hold nothing but its numbers.
  const wholeCells = new Set(pasted.querySelectorAll('td > p:only-child'))
  for (const list of pasted.querySelectorAll(COUNTING_LIST)) {
    if (!list.parentElement?.textContent.trim()) list.replaceWith(`${firstNumberOf(list)}.`)
  }
  for (const paragraph of pasted.querySelectorAll('p[style*="mso-list"]')) {
    const marker = markerOf(paragraph)
    if (!marker) continue
    const sign = marker.textContent.trim()
    if (paragraph.textContent.trim() === sign) {
      if (!wholeCells.has(paragraph) || !NO_BULLET.test(sign)) paragraph.remove()
      continue
    }
    if (open[0]?.list !== paragraph.previousElementSibling) open = []
    const level = Number(/level(\d)/.exec(paragraph.getAttribute('style') ?? '')?.[1] ?? 1)
    const around = open.filter((one) => one.level < level)
    const itemAround = around.at(-1)?.list.lastElementChild
    if (!GUIDE_MARKER.test(sign)) {
      itemAround?.append(paragraph)
      open = around
      continue
    }
    const number = Number.parseInt(sign, 10) || 0
    const begun = open.find((one) => one.level === level && one.next === number)
    const list = begun?.list ?? createList(pasted, number)
    if (!begun && itemAround) itemAround.append(list)
    else if (!begun) paragraph.before(list)
    open = [...around, { list, level, next: number && number + 1 }]
    const item = list.appendChild(pasted.ownerDocument.createElement('li'))
    marker.remove()
    item.append(...paragraph.childNodes)
    paragraph.remove()
  }
}

/** The fonts of office programs draw a letter as a bullet. Circled numbers and letters are none. */
const GUIDE_MARKER =
  /^(?:[1-9]\d{0,2}\.|[^\p{L}\p{N}\u3200-\u32ff\u24b6-\u24e9]|[a-z\u00c0-\u00ff])?$/iu

const COUNTING_LIST =
  'td > ol:only-child:is(:not([type]), [type="1"]):has(> li:only-child):not(:has(img))'

/** Its fonts draw a bullet by one letter or sign. */
const NO_BULLET = /\p{N}|../u

/** Its style may be broken into lines. */
function markerOf(paragraph: Element): Element | undefined {
  return Array.from(paragraph.querySelectorAll('[style*="mso-list"]')).find(
    (element) => styleValue(element, 'mso-list') === 'Ignore',
  )
}

/** In the page's own document, what was pasted could load and run. */
function createList({ ownerDocument }: Element, number: number): Element {
  const list = ownerDocument.createElement(number ? 'ol' : 'ul')
  if (number) list.setAttribute('start', String(number))
  return list
}
