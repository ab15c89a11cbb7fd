import { styleValue } from '../../model/guide/guideAttributes.ts'

/**
 * Office programs copy list items as paragraphs with a typed marker. This makes lists of those again
 * whose markers a guide writes, too; any other, such as "가." or "1.3", stays in its text.
 */
export function restoreOfficeLists(pasted: Element): void {
  const lists = new Set<Element | null>()
  for (const paragraph of pasted.querySelectorAll('p[style*="mso-list"]')) {
    const marker = markerOf(paragraph)
    const sign = marker?.textContent.trim() ?? ''
    const kind = kindOf(sign)
    if (!kind) continue
    const level = Number(/level(\d)/.exec(paragraph.getAttribute('style') ?? '')?.[1] ?? 1)
    const before = paragraph.previousElementSibling
    const isOpen = lists.has(before) && (level > 1 || goesOn(before, kind))
    // Only a number says where a list begins that is not copied from its start.
    if (!isOpen && kind.name === 'ol' && !kind.number && !/^[ai]\./.test(sign)) continue
    const outermost = isOpen && before ? before : createList(pasted, kind, level === 1)
    if (outermost !== before) paragraph.before(outermost)
    lists.add(outermost)
    marker?.remove()
    addItem(listAtLevel(outermost, level, kind), kind).append(...paragraph.childNodes)
    paragraph.remove()
  }
}

interface ListKind {
  readonly name: 'ul' | 'ol'
  /** Bullets and letters have none. */
  readonly number?: number
}

/** The fonts of office programs draw a letter as a bullet. Circled numbers and letters are none. */
const BULLET = /^(?:[^\p{L}\p{N}\u3200-\u32ff\u24b6-\u24e9]|[a-z\u00c0-\u00ff])?$/iu
const NUMBER = /^(?:([1-9]\d{0,2})[.)]|\(([1-9]\d{0,2})\))$/
const LETTER = /^(?:[a-z]|[ivx]+)\.$/

function kindOf(sign: string): ListKind | null {
  if (BULLET.test(sign)) return { name: 'ul' }
  if (LETTER.test(sign)) return { name: 'ol' }
  const [, number, inBrackets] = NUMBER.exec(sign) ?? []
  return number || inBrackets ? { name: 'ol', number: Number(number ?? inBrackets) } : null
}

/** Its style may be broken into lines. */
function markerOf(paragraph: Element): Element | undefined {
  return Array.from(paragraph.querySelectorAll('[style*="mso-list"]')).find(
    (element) => styleValue(element, 'mso-list') === 'Ignore',
  )
}

function goesOn(list: Element | null, { name, number }: ListKind): boolean {
  return list?.localName === name && (!number || number === lastNumberIn(list) + 1)
}

/** Each item carries its number. */
function lastNumberIn({ lastElementChild }: Element): number {
  return lastElementChild instanceof HTMLLIElement ? lastElementChild.value : 0
}

function listAtLevel(outermost: Element, level: number, kind: ListKind): Element {
  let list = outermost
  for (let depth = 2; depth <= level; depth += 1) {
    const item = list.lastElementChild ?? addItem(list, {})
    const last = item.lastElementChild
    const isOpen = last?.matches('ul, ol') && (depth < level || goesOn(last, kind))
    list = last && isOpen ? last : item.appendChild(createList(list, kind, depth === level))
  }
  return list
}

/** In the page's own document, what was pasted could load and run. */
function createList(place: Element, { name, number }: ListKind, isInnermost: boolean): Element {
  const list = place.ownerDocument.createElement(name)
  if (number && isInnermost) list.setAttribute('start', String(number))
  return list
}

function addItem(list: Element, { number = lastNumberIn(list) + 1 }: Partial<ListKind>): Element {
  const item = list.ownerDocument.createElement('li')
  item.value = number
  return list.appendChild(item)
}
