import { escapeHtml } from '../../../contract/guide/escapeHtml.ts'
import { listStartAttribute } from '../../../contract/guide/listStart.ts'
import { safeLinkUrl } from '../../../contract/guide/safeLinkUrl.ts'
import { firstNumberOf, isBlock, isDropped, linesOf } from './elements.ts'
import {
  alignmentAttribute,
  alignmentOf,
  attribute,
  iconAttribute,
  roleAttribute,
  sizeAttribute,
  structuredBlockAttributes,
} from './guideAttributes.ts'
import type { GuideAlignment } from './guideFormat.ts'
import {
  type Mark,
  MarkObstacles,
  MarkWriter,
  marksLeftIn,
  NO_MARKS,
  textMarksOf,
  withInnerMarks,
} from './marks.ts'
import { MergedCells, type TablePlace } from './mergedCells.ts'

export interface GuideHtmlOptions {
  readonly allowTables?: boolean
  readonly allowStructuredBlocks?: boolean
}

/**
 * Writes new markup for the content of a parsed document. Only the names and values of the guide
 * format get into it, everything else as escaped text: nothing can run, and reading the result
 * again gives the same.
 */
export function sanitizeGuideNodes(container: Element, options: GuideHtmlOptions): string {
  return new GuideWriter(container, options).write()
}

/** What may stand where a node is written. */
interface Place {
  /**
   * `block`: everything. `lines`: the same, but text between blocks becomes paragraphs, as it has
   * no guide element around it and would run into its neighbours. `words`: text and marks.
   */
  readonly content: 'block' | 'lines' | 'words'
  /** What blocks without an alignment have. */
  readonly alignment: GuideAlignment
  readonly isInCell: boolean
  /** From farther out, where they could not stand: the text in this place gets them. */
  readonly marks: readonly Mark[]
}

const BLOCKS: Place = { content: 'block', alignment: 'left', isInCell: false, marks: NO_MARKS }
const CELL: Place = { ...BLOCKS, isInCell: true }
const WORDS: Place = { ...BLOCKS, content: 'words' }

class GuideWriter {
  private readonly container: Element
  private readonly options: GuideHtmlOptions
  private readonly obstacles: MarkObstacles
  private readonly markWriter = new MarkWriter()
  private readonly mergedCells = new MergedCells()
  /** Whether the innermost element being written shows something so far. */
  private isVisible = false
  /** Whether a blank would be the second one, and lost when the text is read again. */
  private isAfterBlank = false
  /** Those that stand around what is being written. */
  private marksAround = NO_MARKS

  constructor(container: Element, options: GuideHtmlOptions) {
    this.container = container
    this.options = options
    this.obstacles = new MarkObstacles(container)
  }

  write(): string {
    return this.writeVisible('', '', () => this.writeChildren(this.container, BLOCKS)).trim()
  }

  private writeChildren(parent: Element, place: Place): string {
    if (place.content === 'lines') return this.writeLines(parent, place)
    let html = ''
    for (let node = parent.firstChild; node; node = node.nextSibling) {
      html += this.writeNode(node, place)
    }
    return html
  }

  private writeLines(parent: Element, place: Place): string {
    let html = ''
    let line: Node[] = []
    const endLine = () => {
      while (line.length > 0 && isBlankOrBreak(line.at(-1))) line.pop()
      const writeWords = (inside: Place) =>
        line.reduce((words, node) => words + this.writeNode(node, inside), '')
      if (line.length > 0) html += this.writeTextBlock('p', '', place, parent, writeWords)
      line = []
    }
    for (const node of nodesIn(parent)) {
      if (node instanceof Element && (isBlock(node) || this.obstacles.holdsBlock(node))) {
        endLine()
        html += this.writeElement(node, place)
      } else {
        line.push(node)
      }
    }
    endLine()
    return html
  }

  private writeNode(node: Node, place: Place): string {
    if (node instanceof Text) return this.mark(this.writeText(node.data), place)
    return node instanceof Element ? this.writeElement(node, place) : ''
  }

  private writeElement(element: Element, place: Place): string {
    if (isDropped(element)) return ''
    if (!isBlock(element)) return this.writeInline(element, place)
    return place.content === 'words'
      ? this.writeAmongWords(element, place)
      : this.writeBlock(element, placeOf(element, place))
  }

  private writeBlock(block: Element, place: Place): string {
    const name = block.localName
    switch (name) {
      case 'p': {
        const role = this.options.allowStructuredBlocks ? roleAttribute(block) : ''
        return this.writeTextBlock('p', role, place, block)
      }
      case 'h1':
      case 'h2':
      case 'h3':
        return this.writeTextBlock(name, '', place, block)
      case 'h4':
      case 'h5':
      case 'h6':
        return this.writeTextBlock('h3', '', place, block)
      case 'hr':
        return this.show('<hr />')
      case 'blockquote':
        return this.writeVisible(startTag(name, '', place), '</blockquote>', () =>
          this.writeChildren(block, within(place, BLOCKS)),
        )
      case 'pre':
        return this.writeCode(linesOf(block), place)
      case 'ul':
      case 'ol':
        return this.writeList(name, block, place)
      case 'li':
        // An item without its list would end another one when it is read again.
        return this.writeVisible('<ul><li>', '</li></ul>', () =>
          withoutOnlyParagraph(this.writeChildren(block, within(place, BLOCKS))),
        )
      case 'table':
        return this.options.allowTables && !place.isInCell
          ? this.writeTable(block, place)
          : this.mergedCells.apart(() => this.writeTableAsLines(block, place))
      case 'section':
      case 'div': {
        const attributes = this.options.allowStructuredBlocks && structuredBlockAttributes(block)
        if (attributes) return this.writeStructuredBlock(block, attributes, place)
      }
    }
    return this.writeChildren(block, { ...place, content: 'lines' })
  }

  private writeTextBlock(
    name: 'p' | 'h1' | 'h2' | 'h3',
    attributes: string,
    place: Place,
    block: Element,
    writeWords = (inside: Place) => this.writeChildren(block, inside),
  ): string {
    return this.writeVisible(startTag(name, attributes, place), `</${name}>`, () =>
      this.writeInMarks(place.marks, block, writeWords),
    )
  }

  private writeCode(code: string, place: Place): string {
    if (!code.trim()) return ''
    return this.show(`${startTag('pre', '', place)}<code>${escapeHtml(code)}</code></pre>`)
  }

  private writeList(name: 'ul' | 'ol', list: Element, place: Place): string {
    const items: string[] = []
    for (const child of listChildren(list)) {
      const childName = child instanceof Element ? child.localName : ''
      const content = this.writeVisible('', '', () =>
        child instanceof Element && childName === 'li'
          ? this.writeChildren(child, within(placeOf(child, place), BLOCKS))
          : this.writeNode(child, within(place, BLOCKS)),
      )
      if (!content) continue
      // A list between the items belongs to the one before it.
      const isInnerList = childName === 'ul' || childName === 'ol'
      if (isInnerList && items.length > 0) items[items.length - 1] += content
      else items.push(content)
    }
    if (items.length === 0) return ''
    const written = items.map((item) => `<li>${withoutOnlyParagraph(item)}</li>`)
    const start = listStartAttribute(firstNumberOf(list))
    return this.show(`${startTag(name, start, place)}${written.join('')}</${name}>`)
  }

  private writeStructuredBlock(block: Element, attributes: string, place: Place): string {
    const name = block.localName
    this.isAfterBlank = false
    const content = this.writeChildren(block, { ...place, content: 'block' })
    this.isAfterBlank = false
    if (name === 'section') this.isVisible = true
    return `<${name}${attributes}>${content}</${name}>`
  }

  /** All rows become rows of one body, and the caption a paragraph before them. */
  private writeTable(table: Element, place: Place): string {
    let caption = ''
    let rows = ''
    for (const part of nodesIn(table)) {
      this.mergedCells.beginRowGroup()
      if (part instanceof HTMLTableCaptionElement) {
        caption += this.writeTextBlock('p', '', placeOf(part, place), part)
      } else {
        for (const row of rowsIn(part)) rows += this.writeRow(row, place)
      }
    }
    return rows ? caption + this.show(`<table><tbody>${rows}</tbody></table>`) : caption
  }

  private writeRow(row: HTMLTableRowElement, place: Place): string {
    const places = this.mergedCells.placesOfRow(cellsIn(row))
    const last = places.findLast((cell) => cell !== null)
    if (!last) return ''
    let cells = ''
    for (const cell of places) {
      // A covered place is of the kind of the row's last cell, so that a row of headings stays one.
      const name = (cell ?? last).localName
      const content =
        cell &&
        this.writeVisible('', '', () =>
          this.writeChildren(cell, within(placeOf(cell, place), CELL)),
        )
      cells += `<${name}>${content || '<p></p>'}</${name}>`
    }
    return `<tr>${cells}</tr>`
  }

  /** Where no table may stand, each row is a line with its cells apart. */
  private writeTableAsLines(table: Element, place: Place): string {
    let html = ''
    let lines: string[] = []
    const endLines = () => {
      const text = lines.filter(Boolean).join('<br />')
      if (text) html += this.show(`${startTag('p', '', place)}${text}</p>`)
      lines = []
    }
    const writeWords = (cell: Element) =>
      this.writeVisible('', '', () => this.writeInMarks(placeOf(cell, place).marks, cell))
    for (const part of nodesIn(table)) {
      this.mergedCells.beginRowGroup()
      if (part instanceof HTMLTableCaptionElement) lines.push(writeWords(part))
      for (const row of rowsIn(part)) {
        const cells = this.mergedCells.placesOfRow(cellsIn(row))
        const frame = framedIn(cells)
        if (frame) {
          endLines()
          html += this.writeChildren(frame, { ...placeOf(frame, place), content: 'lines' })
        } else {
          lines.push(joinCells(cells.map((cell) => (cell ? writeWords(cell) : ''))))
        }
      }
    }
    endLines()
    return html
  }

  /** Where only text and marks may stand, a block is more words. */
  private writeAmongWords(block: Element, place: Place): string {
    const before = block.previousSibling ? this.writeText(' ') : ''
    const words = this.writeChildren(block, place)
    return before + words + (block.nextSibling ? this.writeText(' ') : '')
  }

  private writeInline(element: Element, place: Place): string {
    switch (element.localName) {
      case 'br':
        this.isAfterBlank = false
        return '<br />'
      case 'code': {
        const lines = linesOf(element)
        const hasBlocks = this.obstacles.holdsBlock(element)
        if (hasBlocks && place.content !== 'words') return this.writeCode(lines, place)
        const text = hasBlocks ? lines.replaceAll('\n', ' ') : lines
        if (!text.trim()) return this.writeText(text)
        return this.mark(this.show(`<code>${escapeHtml(text)}</code>`), place)
      }
    }
    const marks = withInnerMarks(marksLeftIn(element, place.marks), this.marksOf(element, place))
    return place.content !== 'words' && this.obstacles.holdsBlock(element)
      ? this.writeLines(element, { ...place, content: 'lines', marks })
      : this.writeInMarks(marks, element)
  }

  /** The marks that an element adds to those around it. */
  private marksOf(element: Element, place: Place): readonly Mark[] {
    const around = place.marks.length > 0 ? [...this.marksAround, ...place.marks] : this.marksAround
    const marks = textMarksOf(element, around)
    const attributes =
      element.localName === 'span'
        ? this.spanAttributes(element)
        : element.localName === 'a' && !around.some(({ name }) => name === 'a')
          ? this.linkAttributes(element)
          : ''
    return attributes ? [{ name: element.localName, attributes }, ...marks] : marks
  }

  private linkAttributes(link: Element): string {
    const url = safeLinkUrl(link.getAttribute('href'))
    if (!url) return ''
    const role = this.options.allowStructuredBlocks ? roleAttribute(link) : ''
    return `${role}${attribute('href', url)} target="_blank" rel="noreferrer"`
  }

  private spanAttributes(span: Element): string {
    if (!span.hasAttributes()) return ''
    const size = sizeAttribute(span)
    if (!this.options.allowStructuredBlocks) return size
    const role = roleAttribute(span)
    return size + role + (role.includes('"icon"') ? iconAttribute(span) : '')
  }

  /** Text and marks. Where some of the text takes a mark back, each piece gets its own. */
  private writeInMarks(
    marks: readonly Mark[],
    element: Element,
    writeWords = (inside: Place) => this.writeChildren(element, inside),
  ): string {
    if (marks.length === 0) return writeWords(WORDS)
    if (this.obstacles.holdsPlainText(element)) return writeWords({ ...WORDS, marks })
    const { isVisible, isAfterBlank, marksAround } = this
    this.isVisible = false
    this.isAfterBlank = false
    this.marksAround = [...marksAround, ...marks]
    const words = writeWords(WORDS)
    this.marksAround = marksAround
    if (this.isVisible) return this.show(this.markWriter.write(marks, words))
    // Its blanks and line breaks still part the words around.
    this.isVisible = isVisible
    const kept = isAfterBlank ? words.trimStart() : words
    this.isAfterBlank = kept ? kept.endsWith(' ') : isAfterBlank
    return kept
  }

  private mark(text: string, { marks }: Place): string {
    return marks.length > 0 && text.trim() ? this.markWriter.write(marks, text) : text
  }

  private writeText(data: string): string {
    const text = data.replace(/[^\S ]\s*| \s+/g, ' ')
    const written = this.isAfterBlank && text.startsWith(' ') ? text.slice(1) : text
    if (!written) return ''
    this.isAfterBlank = written.endsWith(' ')
    this.isVisible ||= written !== ' '
    return escapeHtml(written)
  }

  /** The content between the tags, or nothing when it shows nothing. */
  private writeVisible(start: string, end: string, writeContent: () => string): string {
    const { isVisible, isAfterBlank } = this
    this.isVisible = false
    this.isAfterBlank = false
    const content = writeContent()
    if (this.isVisible) return this.show(start + content + end)
    this.isVisible = isVisible
    this.isAfterBlank = isAfterBlank
    return ''
  }

  /** Something that shows whatever it holds. */
  private show(html: string): string {
    this.isVisible = true
    this.isAfterBlank = false
    return html
  }
}

function startTag(name: string, attributes: string, { alignment }: Place): string {
  return `<${name}${attributes}${alignmentAttribute(alignment)}>`
}

/** The place with what a block itself says of its alignment and of all its text. */
function placeOf(block: Element, place: Place): Place {
  if (!block.hasAttributes()) return place
  const isBoldAnyway = /^(?:h\d|th)$/.test(block.localName)
  return {
    ...place,
    alignment: alignmentOf(block, place.alignment),
    marks: isBoldAnyway
      ? place.marks
      : withInnerMarks(marksLeftIn(block, place.marks), textMarksOf(block, place.marks)),
  }
}

/** The place inside a block, into which nothing comes but marks. */
function within({ marks }: Place, content: Place): Place {
  return marks.length > 0 ? { ...content, content: 'lines', marks } : content
}

/** Mails stand in tables that only place them: the one cell of a row that holds such content. */
function framedIn(cells: readonly TablePlace[]): Element | undefined {
  const [only, ...others] = cells.filter((cell) => cell?.textContent.trim())
  if (!only || others.length > 0) return undefined
  const blocks = Array.from(only.children).filter(isBlock)
  return blocks.length > 1 || blocks.some(({ localName }) => localName !== 'p') ? only : undefined
}

function joinCells(cells: readonly string[]): string {
  const words = cells.map((cell) => cell.replace(/ ?(?:<br \/> ?)+/g, ' ').trim())
  const filled = words.slice(0, words.findLastIndex(Boolean) + 1)
  return filled
    .map((cell) => cell && ` ${cell}`)
    .join(' |')
    .trim()
}

function isBlankOrBreak(node: Node | undefined): boolean {
  return node instanceof Element ? node.localName === 'br' : !node?.nodeValue?.trim()
}

/** Several times faster than the platform's lists of nodes. */
function* nodesIn(parent: Node): Generator<Node> {
  for (let node = parent.firstChild; node; node = node.nextSibling) yield node
}

/** Of a part of a table, which may be a row itself. */
function* rowsIn(part: Node): Generator<HTMLTableRowElement> {
  if (part instanceof HTMLTableRowElement) yield part
  else for (const node of nodesIn(part)) if (node instanceof HTMLTableRowElement) yield node
}

function* cellsIn(row: Node): Generator<HTMLTableCellElement> {
  for (const node of nodesIn(row)) if (node instanceof HTMLTableCellElement) yield node
}

/** The nodes of a list, also those that a `div` groups. */
function* listChildren(list: Element): Generator<Node> {
  for (const child of nodesIn(list)) {
    if (child instanceof Element && child.localName === 'div') yield* listChildren(child)
    else yield child
  }
}

/** A single paragraph gives way to its content. */
function withoutOnlyParagraph(html: string): string {
  const [, content = html] = /^<p(?: [^>]*)?>(.*)<\/p>$/s.exec(html) ?? []
  return content.includes('</p>') ? html : content
}
