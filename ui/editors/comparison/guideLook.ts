// The editor writes what it did not change in its own way. That is no change to a reader.
import { escapeHtml } from '../../../contract/guide/escapeHtml.ts'
import { isBlock } from '../../model/guide/elements.ts'
import { attribute } from '../../model/guide/guideAttributes.ts'
import { type Mark, NO_MARKS, withInnerMarks } from '../../model/guide/marks.ts'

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
  endLine()
}

/**
 * The markup of a block, one for all that looks the same: the editor makes paragraphs of what stands
 * loose in lists, cells and quotations, and joins marks and nests them in an order of its own.
 */
export function lookOf(block: Element): string {
  let look = ''
  let marksBefore = ''
  const read = (node: Node, marks: readonly Mark[]) => {
    if (node instanceof Element) {
      const tag = { name: node.localName, attributes: attributesOf(node) }
      const isMark = !isBlock(node) && tag.name !== 'br'
      if (!isMark) look += startTag(tag)
      const inner = isMark ? withInnerMarks(marks, [tag]) : marks
      for (let child = node.firstChild; child; child = child.nextSibling) read(child, inner)
      if (!isMark) look += `</${tag.name}>`
      return
    }
    const text = node.nodeValue ?? ''
    const words = text.trimStart()
    // Nobody sees whether a blank between two words belongs to the marks of the one or the other.
    look += text.slice(0, text.length - words.length)
    if (!words) return
    const marksHere = marks.map(startTag).sort().join('')
    if (marksHere !== marksBefore) look += `<text>${marksHere}`
    marksBefore = marksHere
    look += escapeHtml(words)
  }
  read(block, NO_MARKS)
  return look.replace(INNER_PARAGRAPH, '')
}

const BLOCK_TAG = String.raw`<\/?(?:p|h\d|[uo]l|li|pre|blockquote|hr|table|tr|t[dh])\b`

/** Before a text that stands loose: the start of what holds it, or the end of a block above it. */
const BEFORE_LOOSE_TEXT = String.raw`<(?:li|t[dh]|blockquote)[^>]*>|<\/(?:h\d|[uo]l|pre|blockquote|hr|table)>`

const INNER_PARAGRAPH = new RegExp(`(?<=${BEFORE_LOOSE_TEXT})<p>|</p>(?=${BLOCK_TAG})`, 'g')

function startTag({ name, attributes }: Mark): string {
  return `<${name}${attributes}>`
}

function attributesOf({ attributes }: Element): string {
  return Array.from(attributes, ({ name, value }) => attribute(name, value)).join('')
}
