import { Parser } from 'htmlparser2'
import { withoutFalseTags } from './falseTags.ts'
import { BLOCK_TAGS } from './tags.ts'

/** An element, or text. */
export type Node = Element | string

export interface Element {
  readonly name: string
  readonly attributes: Readonly<Record<string, string>>
  readonly children: Node[]
  /** A block itself, or around one. */
  isBlock: boolean
}

export function parseHtml(html: string): readonly Node[] {
  const root: Element = { name: '', attributes: {}, children: [], isBlock: true }
  const open = [root]
  let levelsBelow = 0
  const parser = new Parser({
    onopentag(name, attributes) {
      if (open.length > MOST_LEVELS) {
        levelsBelow += 1
        return
      }
      const element = { name, attributes, children: [], isBlock: false }
      open.at(-1)?.children.push(element)
      open.push(element)
      if (BLOCK_TAGS.has(name)) markAsBlocks(open)
    },
    ontext(text) {
      open.at(-1)?.children.push(text)
    },
    onclosetag() {
      if (levelsBelow > 0) levelsBelow -= 1
      else open.pop()
    },
  })
  parser.end(withoutFalseTags(html))
  return root.children
}

/** Whatever lies deeper is read as if it lay here. */
const MOST_LEVELS = 100

/** The innermost element, and those around it that were none until now. */
function markAsBlocks(open: readonly Element[]) {
  for (const element of open.toReversed()) {
    if (element.isBlock) return
    element.isBlock = true
  }
}

/** The text with all its blanks. */
export function textOf(nodes: readonly Node[]): string {
  return nodes
    .map((node) => {
      if (typeof node === 'string') return node.replace(/\r\n?/g, '\n')
      return node.name === 'br' ? '\n' : textOf(node.children)
    })
    .join('')
}
