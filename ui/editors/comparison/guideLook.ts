// The editor writes what it did not change in its own way. That is no change to a reader.
import { escapeHtml } from '../../../contract/guide/escapeHtml.ts'
import { isBlock } from '../../model/guide/elements.ts'
import { attribute } from '../../model/guide/guideAttributes.ts'

/** Nobody sees a second blank or one at the end of a line, and the editor drops them. */
export function dropUnseenBlanks(container: Element): void {
  let lastOfLine: Text | undefined
  const endLine = () => {
    if (lastOfLine?.data.endsWith(' ')) lastOfLine.data = lastOfLine.data.trimEnd()
    lastOfLine = undefined
  }
  const read = (parent: Element) => {
    for (let node = parent.firstChild; node; node = node.nextSibling) {
      if (node instanceof Text) {
        const text = node.data.replace(/\s{2,}|[^\S ]/g, ' ')
        const isAfterBlank = !lastOfLine || lastOfLine.data.endsWith(' ')
        const seen = isAfterBlank ? text.trimStart() : text
        if (seen !== node.data) node.data = seen
        if (seen) lastOfLine = node
      } else if (node instanceof Element) {
        const isInLine = !isBlock(node) && node.localName !== 'br'
        if (!isInLine) endLine()
        if (node.localName !== 'pre') read(node)
        if (!isInLine) endLine()
      }
    }
  }
  read(container)
}

/**
 * The markup of a block, one for all that looks the same: the editor makes paragraphs of what stands
 * loose in lists, cells and quotations, and joins marks and nests them in an order of its own.
 */
export function lookOf(block: Element): string {
  let look = ''
  let marksBefore = ''
  const read = (node: Node, marks: readonly string[]) => {
    if (node instanceof Element) {
      const tag = startTagOf(node)
      const isMark = !isBlock(node) && node.localName !== 'br'
      if (!isMark) look += tag
      const inner = isMark ? [...marks, tag] : marks
      for (let child = node.firstChild; child; child = child.nextSibling) read(child, inner)
      if (!isMark) look += `</${node.localName}>`
      return
    }
    const text = node.nodeValue ?? ''
    const words = text.trimStart()
    // Nobody sees whether a blank between two words belongs to the marks of the one or the other.
    look += text.slice(0, text.length - words.length)
    if (!words) return
    const marksHere = [...new Set(marks)].sort().join('')
    if (marksHere !== marksBefore) look += `<text>${marksHere}`
    marksBefore = marksHere
    look += escapeHtml(words)
  }
  read(block, [])
  return look.replace(INNER_PARAGRAPH, '')
}

const BLOCK_TAG = String.raw`<\/?(?:p|h\d|[uo]l|li|pre|blockquote|hr|table|tr|t[dh])\b`

const INNER_PARAGRAPH = new RegExp(
  `(?<=<(?:li|t[dh]|blockquote)[^>]*>)<p>|</p>(?=${BLOCK_TAG})`,
  'g',
)

function startTagOf({ localName, attributes }: Element): string {
  const written = Array.from(attributes, ({ name, value }) => attribute(name, value))
  return `<${localName}${written.join('')}>`
}
