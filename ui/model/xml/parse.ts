import { translate } from '../../core/language/translate.ts'
import { readXmlNote, TEXT_SUBJECTS, withoutXmlNotes, type XmlNote } from './notes.ts'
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
  return trimmed ? readNodes(parseDocument(trimmed).childNodes) : []
}

/** The nodes of a text that may have several roots and prefixes that it doesn't declare. */
export function parseXmlFragment(text: string): XmlNode[] {
  const content = text.trim().replace(PROLOG, '')
  const prefixes = Array.from(possiblePrefixes(withoutXmlNotes(content)))
  if (prefixes.length > MOST_PREFIXES) throw unreadable()
  const declarations = prefixes
    .filter((prefix) => prefix !== 'xml' && prefix !== 'xmlns')
    .map((prefix) => ` xmlns:${prefix}="urn:${prefix}"`)
  const wrapped = parseDocument(`<fragment${declarations.join('')}>${content}</fragment>`)
  return readNodes(wrapped.documentElement.childNodes)
}

/** What may stand only before the root: the XML declaration and a document type without rules. */
const PROLOG = /^(?:<\?xml\s[^>]*\?>\s*)?(?:<!DOCTYPE\s[^>[]*>\s*)?/i

/** Browsers tell a mistake by an element of one of these namespaces. */
const ERROR_NAMESPACES = [
  'http://www.w3.org/1999/xhtml',
  'http://www.mozilla.org/newlayout/xml/parsererror.xml',
]

function parseDocument(text: string): Document {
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
  return document
}

function unreadable(): Error {
  return new Error(translate('XML을 해석하지 못했습니다.'))
}

/** A node of the parser with the notes that stood before it. */
type Part = { readonly notes: readonly XmlNote[] } & (
  | { readonly kind: 'element'; readonly element: Element }
  | { readonly kind: 'text' | 'cdata'; readonly value: string }
)

function readNodes(domNodes: Iterable<Node>): XmlNode[] {
  const parts: Part[] = []
  let notes: XmlNote[] = []
  for (const node of domNodes) {
    if (node instanceof Comment) {
      const note = readXmlNote(node.data)
      if (note) notes.push(note)
    } else if (node instanceof Element) {
      parts.push({ kind: 'element', element: node, notes })
      notes = []
    } else if (node instanceof Text) {
      const kind = node instanceof CDATASection ? 'cdata' : 'text'
      // The blanks after a note belong to it.
      const value = kind === 'text' && notes.length > 0 ? node.data.trimStart() : node.data
      if (!value) continue
      const before = parts.at(-1)
      // One text: a comment stood inside it, or it was too long or held "]]>".
      if (before?.kind === kind) {
        const first = before.notes.length > 0 ? before.notes : notes
        parts[parts.length - 1] = { kind, value: before.value + value, notes: first }
      } else {
        parts.push({ kind, value, notes })
      }
      notes = []
    }
  }
  return parts.flatMap((part): XmlNode | XmlNode[] => {
    if (part.kind === 'element') return readElement(part.element, part.notes)
    if (!part.value.trim()) return []
    const text = part.kind === 'text' ? createXmlText(part.value) : createXmlCdata(part.value)
    const note = part.notes.find(({ subject }) => subject === TEXT_SUBJECTS[part.kind])
    return note ? { ...text, description: note.description } : text
  })
}

function readElement(element: Element, notes: readonly XmlNote[]): XmlElement {
  const noteOn = new Map(notes.map((note) => [note.subject, note]))
  const namespaces: XmlNamespace[] = []
  const attributes: XmlAttribute[] = []
  for (const { name, localName, prefix, value } of element.attributes) {
    // `xmlns=""` leaves the namespace around it. A namespace without a URI is one to be filled in.
    if ((prefix === 'xmlns' || name === 'xmlns') && value.trim() !== '') {
      namespaces.push({
        ...createXmlNamespace(),
        prefix: prefix ? localName : '',
        uri: value,
        description: noteOn.get(`namespace ${name}`)?.description ?? '',
      })
    } else {
      const { description = '', required = false } = noteOn.get(`attribute ${name}`) ?? {}
      const nsPrefix = prefix ?? ''
      attributes.push({
        ...createXmlAttribute(),
        name: localName,
        nsPrefix,
        value,
        description,
        required,
      })
    }
  }
  // By place, not by name: in the paste dialog a tag may be renamed under its note.
  const own = notes.findLast(({ subject }) => subject.startsWith('element '))
  return {
    ...createXmlElement(element.localName),
    nsPrefix: element.prefix ?? '',
    description: own?.description ?? '',
    required: own?.required ?? false,
    repeatable: own?.repeatable ?? false,
    namespaces,
    attributes,
    children: readNodes(element.childNodes),
  }
}
