import { TEXT_SUBJECTS, writeXmlNote, type XmlDocumentation, type XmlNoteSubject } from './notes.ts'
import { toXmlName } from './xmlName.ts'
import {
  qualifiedXmlName,
  type XmlAttribute,
  type XmlElement,
  type XmlNode,
  type XmlText,
} from './xmlNode.ts'

/**
 * The tree as indented XML that a parser can read again, whatever was typed into it, with the
 * descriptions and flags as comments.
 */
export function printDocumentedXml(roots: readonly XmlNode[]): string {
  const lines: string[] = []
  for (const root of printable(roots)) printNode(root, '', lines)
  return lines.join('\n').trim()
}

/** Without blank texts. Texts in a row are one to a parser: the first has all their descriptions. */
function printable(nodes: readonly XmlNode[]): XmlNode[] {
  const printed = nodes.filter((node) => node.kind === 'element' || cleanText(node.value).trim())
  for (let index = printed.length - 1; index > 0; index--) {
    const [before, node] = [printed[index - 1], printed[index]]
    if (before?.kind !== 'text' || node?.kind !== 'text') continue
    const description = `${before.description.trim()} ${node.description.trim()}`
    printed[index - 1] = { ...before, description }
    printed[index] = { ...node, description: '' }
  }
  return printed
}

function printNode(node: XmlNode, indent: string, lines: string[]): void {
  if (node.kind === 'element') printElement(node, indent, lines)
  else lines.push(indent + writeText(node))
}

function printElement(element: XmlElement, indent: string, lines: string[]): void {
  const name = elementName(element)
  const attributes = writeAttributes(element)
  const notes = [writeNote(`element ${name}`, element), ...attributes.map(({ note }) => note)]
  for (const note of notes) if (note) lines.push(indent + note)

  const start = `${indent}<${name}${attributes.map(({ text }) => text).join('')}`
  const children = printable(element.children)
  const [onlyChild] = children
  if (!onlyChild) {
    lines.push(`${start} />`)
  } else if (children.length === 1 && onlyChild.kind !== 'element') {
    lines.push(`${start}>${writeText(onlyChild)}</${name}>`)
  } else {
    lines.push(`${start}>`)
    for (const child of children) printNode(child, `${indent}  `, lines)
    lines.push(`${indent}</${name}>`)
  }
}

function elementName({ name, nsPrefix }: XmlElement): string {
  const written = toXmlName(qualifiedXmlName(name.trim() || 'node', nsPrefix)) || 'node'
  // Only attributes may have these prefixes.
  return written.replace(/^xml(?:ns)?:/, '_$&')
}

/** Blanks after a note count as its layout, so it stands behind those that the text begins with. */
function writeText(node: XmlText): string {
  const text = cleanText(node.value)
  const note = writeNote(TEXT_SUBJECTS[node.kind], node)
  if (node.kind === 'text') return escapeXmlText(text).replace(/^\s*/, (blanks) => blanks + note)
  return `${note}<![CDATA[${text.replaceAll(']]>', ']]]]><![CDATA[>')}]]>`
}

interface WrittenAttribute {
  readonly text: string
  readonly note: string
}

function writeAttributes({ namespaces, attributes }: XmlElement): WrittenAttribute[] {
  const declarations = new Map<string, WrittenAttribute>()
  const others = new Map<string, WrittenAttribute>()
  const add = (typedName: string, typedValue: string, part: XmlDocumentation) => {
    const name = toXmlName(typedName)
    const value = cleanText(typedValue)
    const isDeclaration = name === 'xmlns' || name.startsWith('xmlns:')
    const written = isDeclaration ? declarations : others
    // A second one of the same name would make the whole text unreadable.
    if (!name || written.has(name)) return
    if (isDeclaration && !canDeclare(name.slice(6), value.trim())) return
    written.set(name, {
      text: ` ${name}="${escapeXmlAttribute(isDeclaration ? value.trim() : value)}"`,
      note:
        isDeclaration && value.trim() !== ''
          ? writeNote(`namespace ${name}`, { description: part.description })
          : writeNote(`attribute ${name}`, part),
    })
  }
  for (const part of namespaces) {
    if (part.uri.trim() !== '') add(qualifiedXmlName(part.prefix, 'xmlns'), part.uri, part)
  }
  for (const part of named(attributes)) {
    add(qualifiedXmlName(part.name, part.nsPrefix), part.value, part)
  }
  // Sorted as browsers give them back, so that an unchanged body is written as it was.
  const sorted = [...declarations].sort(([a], [b]) => (a < b ? -1 : 1))
  return [...sorted, ...others].map(([, attribute]) => attribute)
}

/** Those in which anything is written: whoever left out the name meant to come back to it. */
function named(attributes: readonly XmlAttribute[]): XmlAttribute[] {
  const names = new Set(attributes.map(({ name }) => name.trim()))
  return attributes.flatMap((attribute) => {
    if (attribute.name.trim() !== '') return attribute
    if ((attribute.value + attribute.description).trim() === '') return []
    let name = 'attribute'
    for (let number = 2; names.has(name); number += 1) name = `attribute${number}`
    names.add(name)
    return { ...attribute, name }
  })
}

function writeNote(subject: XmlNoteSubject, part: XmlDocumentation): string {
  return writeXmlNote(subject, { ...part, description: cleanText(part.description) })
}

const XML_URI = 'http://www.w3.org/XML/1998/namespace'
const XMLNS_URI = 'http://www.w3.org/2000/xmlns/'

function canDeclare(prefix: string, uri: string): boolean {
  if (prefix === 'xml' || uri === XML_URI) return prefix === 'xml' && uri === XML_URI
  // Chromium refuses these two as default namespaces.
  if (prefix === '' && (uri === 'xml' || uri === 'xmlns')) return false
  return (uri !== '' || prefix === '') && uri !== XMLNS_URI && prefix !== 'xmlns'
}

/** Without the characters that XML can't hold even when escaped, line ends as it has them. */
function cleanText(text: string): string {
  return text
    .replace(/[^\t\n\r\u0020-\ud7ff\ue000-\ufffd\u{10000}-\u{10ffff}]/gu, '')
    .replace(/\r\n?/g, '\n')
}

function escapeXmlText(text: string): string {
  return text.replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('>', '&gt;')
}

/** Also line breaks and tabs, which a parser would read as blanks. */
function escapeXmlAttribute(text: string): string {
  return escapeXmlText(text)
    .replaceAll('"', '&quot;')
    .replaceAll("'", '&apos;')
    .replaceAll('\n', '&#10;')
    .replaceAll('\t', '&#9;')
}
