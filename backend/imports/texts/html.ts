/*
 * Reads HTML into a tree of headings, paragraphs, lists, quotes, code, tables and rules. parseHtml
 * marks which elements are blocks or lie around one, and addBlocks sorts siblings by that mark.
 * Inline nodes gather in a run that becomes a paragraph, and blocks go to addBlock, which comes
 * back here for what they contain. Results are appended to the array passed in, so the order of
 * the source is kept. Blocks with nothing to show are left out.
 */
import { type Element, type Node, parseHtml, textOf } from './elements.ts'
import { inlinesOf } from './inlines.ts'
import type { Block, Blocks, Inline } from './tree.ts'

export function readHtml(html: string): Blocks {
  return blocksOf(parseHtml(html))
}

function blocksOf(nodes: readonly Node[]): Blocks {
  const blocks: Block[] = []
  addBlocks(nodes, blocks)
  return blocks
}

/** Text that stands beside blocks is a paragraph. */
function addBlocks(nodes: readonly Node[], blocks: Block[]) {
  let run: Node[] = []
  // Has to run before each block and once at the end, or text would move behind the block or be
  // lost. Blanks between two tags give no content and so no paragraph.
  const endRun = () => {
    const content = inlinesOf(run)
    if (content.length > 0) blocks.push({ kind: 'paragraph', content })
    run = []
  }
  for (const node of nodes) {
    if (typeof node === 'string' || !node.isBlock) {
      run.push(node)
    } else {
      endRun()
      addBlock(node, blocks)
    }
  }
  endRun()
}

function addBlock(element: Element, blocks: Block[]) {
  const { name, attributes, children } = element
  switch (name) {
    case 'h1':
    case 'h2':
    case 'h3':
    case 'h4':
    case 'h5':
    case 'h6': {
      const content = inlinesOf(children)
      if (content.length > 0) blocks.push({ kind: 'heading', level: Number(name[1]), content })
      return
    }
    case 'ul':
    case 'ol':
    case 'dl': {
      const items = itemsOf(children)
      // Anything but plain digits, such as "-3" or no attribute, counts as 1.
      const start = /^\d+$/.test(attributes.start ?? '') ? Number(attributes.start) : 1
      const firstNumber = name === 'ol' ? start : null
      if (items.length > 0) blocks.push({ kind: 'list', firstNumber, items })
      return
    }
    case 'blockquote': {
      const content = blocksOf(children)
      if (content.length > 0) blocks.push({ kind: 'quote', content })
      return
    }
    case 'pre': {
      // Leading line breaks go, but the indent of the first line of code stays.
      const text = textOf(children).replace(/^\n+/, '').trimEnd()
      if (text) blocks.push({ kind: 'code', text })
      return
    }
    case 'table': {
      const rows = rowsOf(children)
      if (rows.length > 0) blocks.push({ kind: 'table', rows })
      return
    }
    case 'hr':
      blocks.push({ kind: 'rule' })
      return
    default:
      // A `p` comes here too: its children start a run of their own, which ends as a paragraph.
      // Other wrappers add no level to the tree.
      addBlocks(children, blocks)
  }
}

function itemsOf(nodes: readonly Node[]): readonly Blocks[] {
  const items: Block[][] = []
  for (const node of nodes) {
    const name = typeof node === 'string' ? '' : node.name
    // A node that is no item is read whole, so a stray paragraph between items becomes an item
    // itself.
    const content = blocksOf(typeof node !== 'string' && ITEMS.has(name) ? node.children : [node])
    const [first] = content
    const last = items.at(-1)
    if (!first) continue
    // Asked before the case below, or a list behind an item would turn into more items beside it.
    if (last && PARTS_OF_ITEM.has(name)) last.push(...content)
    else if (first.kind === 'list' && content.length === 1) {
      // An item that holds nothing but a list gives way to that list's items. They are copied
      // because a later part may be pushed onto the last one.
      items.push(...first.items.map((item) => [...item]))
    } else items.push([...content])
  }
  return items
}

const ITEMS = new Set(['li', 'dt', 'dd'])
/** What explains a term, and a list between the items, belong to the one before. */
const PARTS_OF_ITEM = new Set(['dd', 'ul', 'ol'])

/**
 * What stands in a table outside of any row, such as a caption, makes a row of its own.
 */
function rowsOf(nodes: readonly Node[]): readonly (readonly Inline[])[] {
  return nodes.flatMap((node) => {
    if (typeof node !== 'string' && ROW_GROUPS.has(node.name)) return rowsOf(node.children)
    const row = rowOf(typeof node !== 'string' && node.name === 'tr' ? node.children : [node])
    return row.length > 0 ? [row] : []
  })
}

const ROW_GROUPS = new Set(['thead', 'tbody', 'tfoot'])

/** Without the empty cells at its end. */
function rowOf(nodes: readonly Node[]): readonly Inline[] {
  // Blank text between the cell tags goes first, as it would count as an empty cell. An empty cell
  // element stays and holds its column.
  const cells = nodes
    .filter((node) => typeof node !== 'string' || node.trim() !== '')
    .map((node) => inlinesOf([node]))
  // With no filled cell the search gives -1, so the end is 0 and the row is empty.
  const end = cells.findLastIndex((cell) => cell.length > 0) + 1
  return cells.slice(0, end).flatMap((cell, index) => {
    // The cells "Size", "" and "10^6" give "Size", " | ", "| " and "10^6", which read "Size | |
    // 10^6" without a double blank.
    if (index === 0) return cell
    const isAfterEmpty = cells[index - 1]?.length === 0
    return [{ kind: 'text', text: isAfterEmpty ? '| ' : ' | ' }, ...cell]
  })
}
