import { translate } from '../../core/language/translate.ts'
import { declaresTooManyPrefixes, MOST_PREFIXES } from './prefixLimits.ts'
import { possiblePrefixes } from './xmlName.ts'
import {
  createXmlAttribute,
  createXmlCdata,
  createXmlElement,
  createXmlNamespace,
  createXmlText,
  type XmlAttribute,
  type XmlElement,
  type XmlNamespace,
  type XmlNode,
} from './xmlNode.ts'

/** The root element of an XML text, or nothing for a blank one; fails with the parser's message. */
export function parseXmlNodes(text: string): XmlNode[] {
  const trimmed = text.trim()
  return trimmed ? readNodes([parseDocumentElement(trimmed)]) : []
}

/** The nodes of a text that may have several roots and prefixes that it doesn't declare. */
export function parseXmlFragment(text: string): XmlNode[] {
  const content = text.trim().replace(PROLOG, '')
  const prefixes = Array.from(possiblePrefixes(content))
  if (prefixes.length > MOST_PREFIXES) throw unreadable()
  const declarations = prefixes
    .filter((prefix) => prefix !== 'xml' && prefix !== 'xmlns')
    .map((prefix) => ` xmlns:${prefix}="urn:${prefix}"`)
  const wrapper = parseDocumentElement(`<fragment${declarations.join('')}>${content}</fragment>`)
  return readNodes(wrapper.childNodes)
}

/** What may stand only before the root: the XML declaration and a document type without rules. */
const PROLOG = /^(?:<\?xml\s[^>]*\?>\s*)?(?:<!DOCTYPE\s[^>[]*>\s*)?/i

/** Browsers tell a mistake by an element of one of these namespaces. */
const ERROR_NAMESPACES = [
  'http://www.w3.org/1999/xhtml',
  'http://www.mozilla.org/newlayout/xml/parsererror.xml',
]

function parseDocumentElement(text: string): Element {
  if (typeof DOMParser === 'undefined') {
    throw new Error(translate('현재 환경에서는 XML 파서를 사용할 수 없습니다.'))
  }
  // Entities can make a short text grow until the page hangs.
  if (text.includes('<!DOCTYPE') && text.includes('<!ENTITY')) throw unreadable()
  if (declaresTooManyPrefixes(text)) throw unreadable()
  const document = new DOMParser().parseFromString(text, 'application/xml')
  const error = ERROR_NAMESPACES.map(
    (namespace) => document.getElementsByTagNameNS(namespace, 'parsererror')[0],
  ).find((element) => element !== undefined)
  if (error) {
    // Chromium puts the message between two headings about a page.
    const message = (error.querySelector('div') ?? error).textContent.trim()
    throw message ? new Error(message) : unreadable()
  }
  return document.documentElement
}

function unreadable(): Error {
  return new Error(translate('XML을 해석하지 못했습니다.'))
}

interface TextRun {
  readonly kind: 'text' | 'cdata'
  readonly value: string
}

function readNodes(domNodes: Iterable<Node>): XmlNode[] {
  const parts: (Element | TextRun)[] = []
  for (const node of domNodes) {
    if (node instanceof Element) {
      parts.push(node)
    } else if (node instanceof Text) {
      const kind = node instanceof CDATASection ? 'cdata' : 'text'
      const before = parts.at(-1)
      // One text: a comment stood inside it, or it was too long or held "]]>".
      if (before && !(before instanceof Element) && before.kind === kind) {
        parts[parts.length - 1] = { kind, value: before.value + node.data }
      } else {
        parts.push({ kind, value: node.data })
      }
    }
  }
  return parts.flatMap((part) => {
    if (part instanceof Element) return readElement(part)
    if (!part.value.trim()) return []
    return part.kind === 'text' ? createXmlText(part.value) : createXmlCdata(part.value)
  })
}

function readElement(element: Element): XmlElement {
  const namespaces: XmlNamespace[] = []
  const attributes: XmlAttribute[] = []
  for (const { localName, prefix, value } of element.attributes) {
    if (prefix === 'xmlns' || (!prefix && localName === 'xmlns')) {
      namespaces.push({ ...createXmlNamespace(), prefix: prefix ? localName : '', uri: value })
    } else {
      attributes.push({ ...createXmlAttribute(), name: localName, nsPrefix: prefix ?? '', value })
    }
  }
  return {
    ...createXmlElement(element.localName),
    nsPrefix: element.prefix ?? '',
    namespaces,
    attributes,
    children: readNodes(element.childNodes),
  }
}
