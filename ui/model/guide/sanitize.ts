import { escapeHtml } from '../../../contract/guide/escapeHtml.ts'
import { safeLinkUrl } from '../../../contract/guide/safeLinkUrl.ts'
import {
  alignAttribute,
  alignmentOf,
  attribute,
  iconAttribute,
  roleAttribute,
  sizeAttribute,
  structuredBlockAttributes,
} from './guideAttributes.ts'
import type { GuideAlignment } from './guideFormat.ts'
import { MergedCells } from './mergedCells.ts'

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
  return new GuideWriter(options).write(container)
}

/** What may stand where a node is written. */
interface Place {
  /**
   * `block`: everything. `text`: text and marks, as the element around was no guide element; a
   * `div` in it begins anew. `inline`: text and marks, as the element around holds nothing else.
   */
  readonly content: 'block' | 'text' | 'inline'
  /** What blocks without an alignment have. */
  readonly alignment: GuideAlignment
  readonly isInCell: boolean
}

const BLOCKS: Place = { content: 'block', alignment: 'left', isInCell: false }
const CELL: Place = { ...BLOCKS, isInCell: true }
const INLINE: Place = { ...BLOCKS, content: 'inline' }

const DROPPED_NAMES = nameSet(
  'script style iframe object embed form input button textarea select option',
)
/** Where only text and marks may stand, their text does. */
const BLOCK_NAMES = nameSet(
  'p h1 h2 h3 h4 h5 h6 ul ol li blockquote pre hr section table thead tbody tr th td',
)

class GuideWriter {
  private readonly options: GuideHtmlOptions
  private readonly mergedCells = new MergedCells()
  /** Whether the innermost element being written shows something so far. */
  private isVisible = false
  /** Whether a blank would be the second one, and lost when the text is read again. */
  private isAfterBlank = false
  private isInLink = false

  constructor(options: GuideHtmlOptions) {
    this.options = options
  }

  write(container: Element): string {
    return this.writeVisible('', '', () => this.writeChildren(container, BLOCKS)).trim()
  }

  private writeChildren(parent: Node, place: Place): string {
    let html = ''
    for (let node = parent.firstChild; node; node = node.nextSibling) {
      html += this.writeNode(node, place)
    }
    return html
  }

  private writeNode(node: Node, place: Place): string {
    if (node instanceof Text) return this.writeText(node.data)
    return node instanceof Element ? this.writeElement(node, place) : ''
  }

  private writeElement(element: Element, place: Place): string {
    const name = element.localName
    if (DROPPED_NAMES.has(name)) return ''
    if (this.options.allowStructuredBlocks && (name === 'section' || name === 'div')) {
      const attributes = structuredBlockAttributes(element)
      if (attributes) return this.writeStructuredBlock(element, attributes, place)
    }
    if (place.content !== 'block' && BLOCK_NAMES.has(name)) return this.writeText(textOf(element))
    switch (name) {
      case 'div': {
        if (place.content === 'inline') return this.writeChildren(element, place)
        const alignment = alignmentOf(element, place.alignment)
        return this.writeChildren(element, { ...place, content: 'block', alignment })
      }
      case 'br':
        this.isAfterBlank = false
        return '<br />'
      case 'strong':
      case 'b':
        return this.writeMark('strong', '', element)
      case 'em':
      case 'i':
        return this.writeMark('em', '', element)
      case 'u':
        return this.writeMark('u', '', element)
      case 'code': {
        const text = textOf(element)
        return text.trim() ? this.show(`<code>${escapeHtml(text)}</code>`) : this.writeText(text)
      }
      case 'a': {
        const attributes = this.isInLink ? '' : this.linkAttributes(element)
        if (!attributes) break
        this.isInLink = true
        const link = this.writeMark('a', attributes, element)
        this.isInLink = false
        return link
      }
      case 'span': {
        const attributes = this.spanAttributes(element)
        if (attributes) return this.writeMark('span', attributes, element)
        break
      }
      case 'p': {
        const role = this.options.allowStructuredBlocks ? roleAttribute(element) : ''
        return this.writeBlock('p', role, element, place, INLINE)
      }
      case 'h1':
      case 'h2':
        return this.writeBlock(name, '', element, place, INLINE)
      case 'h3':
      case 'h4':
      case 'h5':
      case 'h6':
        return this.writeBlock('h3', '', element, place, INLINE)
      case 'blockquote':
        return this.writeBlock(name, '', element, place, BLOCKS)
      case 'pre': {
        const text = textOf(element)
        if (!text.trim()) return ''
        const alignment = alignAttribute(element, place.alignment)
        return this.show(`<pre${alignment}><code>${escapeHtml(text)}</code></pre>`)
      }
      case 'hr':
        return this.show('<hr />')
      case 'ul':
      case 'ol':
        return this.writeList(name, element, place)
      case 'li':
        // An item without its list would end another one when it is read again.
        return this.writeVisible('<ul><li>', '</li></ul>', () =>
          withoutOnlyParagraph(this.writeChildren(element, BLOCKS)),
        )
      case 'table':
        if (this.options.allowTables) return this.writeTable(element, place)
    }
    return this.writeChildren(
      element,
      place.content === 'block' ? { ...place, content: 'text' } : place,
    )
  }

  private writeText(data: string): string {
    const text = data.replace(/[^\S ]\s*| \s+/g, ' ')
    const written = this.isAfterBlank && text.startsWith(' ') ? text.slice(1) : text
    if (!written) return ''
    this.isAfterBlank = written.endsWith(' ')
    this.isVisible ||= written !== ' '
    return escapeHtml(written)
  }

  /** Something that shows whatever it holds. */
  private show(html: string): string {
    this.isVisible = true
    this.isAfterBlank = false
    return html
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

  private writeBlock(
    name: string,
    attributes: string,
    element: Element,
    place: Place,
    contentPlace: Place,
  ): string {
    const start = `<${name}${attributes}${alignAttribute(element, place.alignment)}>`
    return this.writeVisible(start, `</${name}>`, () => this.writeChildren(element, contentPlace))
  }

  /** Without a visible text the mark goes, but its blanks and line breaks part the words around. */
  private writeMark(name: string, attributes: string, element: Element): string {
    const { isVisible, isAfterBlank } = this
    this.isVisible = false
    this.isAfterBlank = false
    const content = this.writeChildren(element, INLINE)
    if (this.isVisible) return this.show(`<${name}${attributes}>${content}</${name}>`)
    this.isVisible = isVisible
    const kept = isAfterBlank ? content.trimStart() : content
    this.isAfterBlank = kept ? kept.endsWith(' ') : isAfterBlank
    return kept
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

  private writeStructuredBlock(element: Element, attributes: string, place: Place): string {
    if (place.content !== 'block') return this.writeText(textOf(element))
    const name = element.localName
    const alignment = alignmentOf(element, place.alignment)
    this.isAfterBlank = false
    const content = this.writeChildren(element, { ...place, alignment })
    this.isAfterBlank = false
    if (name === 'section') this.isVisible = true
    return `<${name}${attributes}>${content}</${name}>`
  }

  private writeList(name: 'ul' | 'ol', element: Element, place: Place): string {
    const items: string[] = []
    for (const child of listChildren(element)) {
      const childName = child instanceof Element ? child.localName : ''
      const content = this.writeVisible('', '', () =>
        childName === 'li' ? this.writeChildren(child, BLOCKS) : this.writeNode(child, BLOCKS),
      )
      if (!content) continue
      // A list between the items belongs to the one before it.
      const isInnerList = childName === 'ul' || childName === 'ol'
      if (isInnerList && items.length > 0) items[items.length - 1] += content
      else items.push(content)
    }
    if (items.length === 0) return ''
    const start = `<${name}${alignAttribute(element, place.alignment)}>`
    const written = items.map((item) => `<li>${withoutOnlyParagraph(item)}</li>`)
    return this.show(`${start}${written.join('')}</${name}>`)
  }

  /** All rows become rows of one body, and the caption a paragraph before them. */
  private writeTable(table: Element, place: Place): string {
    if (place.isInCell) return this.writeText(textOf(table))
    let caption = ''
    let rows = ''
    for (const part of nodesIn(table)) {
      this.mergedCells.beginRowGroup()
      if (part instanceof HTMLTableCaptionElement) {
        caption += this.writeBlock('p', '', part, place, INLINE)
      } else if (part instanceof HTMLTableRowElement) {
        rows += this.writeRow(part)
      } else {
        for (const row of nodesIn(part)) rows += this.writeRow(row)
      }
    }
    return rows ? caption + this.show(`<table><tbody>${rows}</tbody></table>`) : caption
  }

  private writeRow(row: Node): string {
    if (!(row instanceof HTMLTableRowElement)) return ''
    const places = this.mergedCells.placesOfRow(cellsIn(row))
    // A covered place is of the kind of the row's last cell, so that a row of headings stays one.
    const coveredName = places.findLast((cell) => cell !== null)?.localName ?? 'td'
    let cells = ''
    for (const cell of places) {
      const name = cell?.localName ?? coveredName
      const content = cell && this.writeVisible('', '', () => this.writeChildren(cell, CELL))
      cells += `<${name}>${content || '<p></p>'}</${name}>`
    }
    return cells && `<tr>${cells}</tr>`
  }
}

/** Several times faster than the platform's lists of nodes. */
function* nodesIn(parent: Node): Generator<Node> {
  for (let node = parent.firstChild; node; node = node.nextSibling) yield node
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

/** The text of a node and its line breaks, without what is never shown. */
function textOf(parent: Element): string {
  let text = ''
  for (let node = parent.firstChild; node; node = node.nextSibling) {
    if (node instanceof Text) text += node.data.replace(/\r\n?/g, '\n')
    else if (node instanceof Element && !DROPPED_NAMES.has(node.localName)) {
      text += node.localName === 'br' ? '\n' : textOf(node)
    }
  }
  return text
}

function nameSet(names: string): ReadonlySet<string> {
  return new Set(names.split(' '))
}
