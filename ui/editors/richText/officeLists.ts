const ITEM = 'p[style*="mso-list"]'
const MARKER = '[style*="mso-list:Ignore"]'

/**
 * Office programs copy list items as paragraphs with a typed marker. This makes lists of them
 * again, and answers whether there were any.
 */
export function restoreOfficeLists(pasted: Element): boolean {
  const lists = new Set<Element | null>()
  // In the page's own document, what was pasted could load and run.
  const { ownerDocument } = pasted
  for (const paragraph of pasted.querySelectorAll(ITEM)) {
    const marker = paragraph.querySelector(MARKER)
    const sign = marker?.textContent.trim() ?? ''
    const name = /^\(?\w+[.)]/.test(sign) ? 'ol' : 'ul'
    const before = paragraph.previousElementSibling
    const level = Number(/level(\d)/.exec(paragraph.getAttribute('style') ?? '')?.[1] ?? 1)
    const isContinued = lists.has(before) && (level > 1 || before?.localName === name)
    // A list of a guide begins with 1: what goes on with another number stays as it was typed.
    if (!isContinued && name === 'ol' && !/^\(?[1ai]\W/i.test(sign)) continue
    marker?.remove()
    const list = isContinued && before ? before : ownerDocument.createElement(name)
    if (list !== before) paragraph.before(list)
    lists.add(list)
    const item = ownerDocument.createElement('li')
    item.append(...paragraph.childNodes)
    listAtLevel(list, level, name).append(item)
    paragraph.remove()
  }
  return lists.size > 0
}

function listAtLevel(outermost: Element, level: number, name: 'ol' | 'ul'): Element {
  let list = outermost
  for (let depth = 1; depth < level; depth += 1) {
    const last = list.lastElementChild
    const isList = last?.matches('ul, ol')
    list = last && isList ? last : list.appendChild(list.ownerDocument.createElement(name))
  }
  return list
}
