import { keepList } from '../keepList.ts'
import { parseXmlFragment, parseXmlNodes } from './parse.ts'
import { printDocumentedXml } from './print.ts'
import type { XmlNode } from './xmlNode.ts'

/**
 * The texts of stored bodies that nobody could read, by the empty tree that stands for each. An
 * edit gives a new tree; until then the document keeps its text.
 */
const unreadableTexts = new WeakMap<readonly XmlNode[], string>()

/** The tree of a stored body; an empty one for a text that is blank, JSON or unreadable. */
export function parseXmlNodesOrEmpty(text: string | null | undefined): readonly XmlNode[] {
  const stored = text?.trim() ?? ''
  if (!stored || /^[{[]/.test(stored)) return []
  const nodes = attempt(parseXmlNodes, stored) ?? attempt(parseXmlFragment, stored)
  if (nodes) return withoutLayout(nodes, stored)
  const unreadable: XmlNode[] = []
  unreadableTexts.set(unreadable, stored)
  return unreadable
}

/** What a document stores for a tree: its descriptions and flags too. */
export function storedXmlText(roots: readonly XmlNode[]): string {
  return unreadableTexts.get(roots) ?? printDocumentedXml(roots)
}

function attempt(parse: (text: string) => XmlNode[], text: string): XmlNode[] | null {
  try {
    return parse(text)
  } catch {
    return null
  }
}

/**
 * Printing puts a text that has siblings on a line of its own: without this it would grow at every
 * save. In a text of our own the author's blanks stay.
 */
function withoutLayout(nodes: readonly XmlNode[], text: string): readonly XmlNode[] {
  const tidy = dropLayout(nodes, 0, anyLayout)
  if (tidy === nodes) return nodes
  const printed = dropLayout(nodes, 0, printedLayout)
  return printDocumentedXml(printed) === text ? printed : tidy
}

/** Takes the line breaks and indentation off the texts that stand beside other nodes. */
function dropLayout(nodes: readonly XmlNode[], depth: number, layout: Layout): readonly XmlNode[] {
  const withoutLayout = nodes.map((node, index) => {
    if (node.kind === 'element') {
      const children = dropLayout(node.children, depth + 1, layout)
      return children === node.children ? node : { ...node, children }
    }
    if (node.kind === 'cdata' || nodes.length === 1) return node
    const value = layout(node.value, depth, index === nodes.length - 1)
    return value === node.value ? node : { ...node, value }
  })
  return keepList(nodes, withoutLayout)
}

type Layout = (value: string, depth: number, isLast: boolean) => string

/** Takes off no more than what printing adds. */
function printedLayout(value: string, depth: number, isLast: boolean): string {
  const before = `\n${'  '.repeat(depth)}`
  const after = isLast ? before.replace('  ', '') : before
  const start = value.startsWith(before) ? before.length : 0
  return value.slice(start, value.endsWith(after) ? -after.length : undefined)
}

function anyLayout(value: string): string {
  // Without the look behind, each blank inside the text would begin a search of its own.
  return value.replace(/^[ \t]*\n\s*/, '').replace(/(?<!\s)\s*\n[ \t]*$/, '')
}
