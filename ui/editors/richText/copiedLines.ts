import { escapeHtml } from '../../../contract/guide/escapeHtml.ts'
import { isBlock, linesOf } from '../../model/guide/elements.ts'
import { styleValue } from '../../model/guide/guideAttributes.ts'
import { writtenAttribute } from '../../model/guide/parseGuideHtml.ts'

/** Pages may keep lines and blocks by style alone. This gives them the elements that a guide has. */
export function restoreLines(pasted: Element, plainText: string): void {
  restoreBlocks(pasted)
  restoreBreaks(pasted, 'normal')
  partWords(pasted, plainText)
}

function restoreBlocks(parent: Element): void {
  for (const element of nodesIn(parent)) {
    if (!(element instanceof Element)) continue
    restoreBlocks(element)
    if (isBlock(element) || !LIKE_BLOCK.test(styleValue(element, 'display'))) continue
    wrap(element, 'div').setAttribute('style', writtenAttribute(element, 'style') ?? '')
  }
}

const LIKE_BLOCK = /^(?:block|flex|grid)$/

function restoreBreaks(parent: Element, whiteSpaceAround: string): void {
  let code: Element | null = null
  for (const node of nodesIn(parent)) {
    if (node instanceof Text && KEEPS_LINES.test(whiteSpaceAround)) breakLines(node)
    if (!(node instanceof Element) || node.localName === 'pre') continue
    const ownWhiteSpace = styleValue(node, 'white-space')
    const whiteSpace = ownWhiteSpace || whiteSpaceAround
    const isCode =
      node.localName === 'code'
        ? KEEPS_LINES.test(whiteSpace) || node.querySelector('br') !== null
        : ownWhiteSpace === 'pre' && !PART_OF_TABLE_OR_LIST.test(node.localName)
    // Its source may go on in a new line anywhere, as Word's does, and indents by hard blanks.
    if (isCode && !KEEPS_LINES.test(whiteSpace)) {
      node.innerHTML = node.innerHTML
        .replaceAll('<br>\n', '<br>')
        .replaceAll('\n', ' ')
        .replaceAll('&nbsp;', ' ')
    }
    if (!isCode) restoreBreaks(node, whiteSpace)
    // Browsers copy each coloured word as an element of its own.
    else if (code && code.nextSibling === node) code.append(node)
    else {
      unwrapLine(code)
      code = wrap(node, 'pre')
    }
  }
  unwrapLine(code)
}

const KEEPS_LINES = /^(?:pre|break-spaces)/

/** These make sense only where they stand. */
const PART_OF_TABLE_OR_LIST = /^(?:li|t[dhr]|tbody|thead|tfoot|caption)$/

/** A single line is text. */
function unwrapLine(code: Element | null): void {
  if (!code || linesOf(code).trim().includes('\n')) return
  while (code.firstChild) code.before(code.firstChild)
  code.remove()
}

function breakLines(text: Text): void {
  if (!text.data.includes('\n')) return
  const isBetweenBlocks = [text.previousSibling, text.nextSibling].some(
    (neighbour) => !neighbour || isBlock(neighbour),
  )
  if (isBetweenBlocks && !text.data.trim()) return
  const place = text.ownerDocument.createElement('span')
  text.replaceWith(place)
  // Hundreds of thousands of breaks take the parser half the time that they take one by one.
  place.insertAdjacentHTML('beforebegin', escapeHtml(text.data).replaceAll('\n', '<br>'))
  place.remove()
}

/** What stood side by side may have no blank between. The plain text of the same selection has one. */
function partWords(pasted: Element, plainText: string): void {
  const plain = plainText.replace(/\s+/g, ' ')
  const nodes = pasted.ownerDocument.createTreeWalker(pasted)
  let end = 0
  let word: Text | null = null
  while (nodes.nextNode()) {
    const node = nodes.currentNode
    const isNewLine = [node, node.previousSibling].some((one) => one && isBlock(one))
    if (isNewLine || node.nodeName === 'BR') word = null
    // Of a list to choose from, the plain text has one.
    if (!(node instanceof Text) || node.parentElement?.localName === 'option') continue
    const text = node.data.replace(/\s+/g, ' ')
    const begin = plain.indexOf(text.trim(), end)
    if (begin < 0) continue
    const code = node.parentElement?.closest('code')
    const isApart = word && plain[end] === ' ' && /^\S/.test(text)
    if (isApart) (code && !code.contains(word) ? code : node).before(' ')
    end = begin + text.trim().length
    word = /\S$/.test(text) ? node : null
  }
}

/** Puts a block around an element. A paragraph can hold none, and makes way for a `div`. */
function wrap(element: Element, name: 'div' | 'pre'): Element {
  const { ownerDocument } = element
  const paragraph = element.parentElement?.closest('p')
  if (paragraph) {
    const holder = ownerDocument.createElement('div')
    holder.setAttribute('style', paragraph.getAttribute('style') ?? '')
    while (paragraph.firstChild) holder.append(paragraph.firstChild)
    paragraph.replaceWith(holder)
  }
  const block = ownerDocument.createElement(name)
  element.replaceWith(block)
  block.append(element)
  return block
}

/** Also while they are moved. A `wbr` only carries the style of the mark around it. */
function* nodesIn(parent: Element): Generator<ChildNode> {
  let next = parent.firstChild
  while (next) {
    const node = next
    next = node.nextSibling
    if (node.nodeName !== 'WBR') yield node
  }
}
