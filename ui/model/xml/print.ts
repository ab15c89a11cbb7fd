import { toXmlName } from './xmlName.ts'
import { qualifiedXmlName, type XmlElement, type XmlNode, type XmlText } from './xmlNode.ts'

export interface PrintedXml {
  readonly hasNode: boolean
  readonly pretty: string
}

/** The tree as indented XML that a parser can read again, whatever was typed into it. */
export function printXmlNodes(roots: readonly XmlNode[]): PrintedXml {
  const lines: string[] = []
  for (const root of roots) printNode(root, '', lines)
  const pretty = lines.join('\n').trim()
  return { hasNode: pretty !== '', pretty }
}

function printNode(node: XmlNode, indent: string, lines: string[]): void {
  if (node.kind === 'element') {
    printElement(node, indent, lines)
  } else {
    const text = writeText(node)
    if (text) lines.push(indent + text)
  }
}

function printElement(element: XmlElement, indent: string, lines: string[]): void {
  const name = elementName(element)
  const start = `${indent}<${name}${writeAttributes(element)}`
  const children = element.children.filter((child) => child.kind === 'element' || writeText(child))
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

/** Nothing for a blank text. */
function writeText({ kind, value }: XmlText): string {
  const text = cleanText(value)
  if (!text.trim()) return ''
  if (kind === 'text') return escapeXmlText(text)
  return `<![CDATA[${text.replaceAll(']]>', ']]]]><![CDATA[>')}]]>`
}

function writeAttributes({ namespaces, attributes }: XmlElement): string {
  const declarations = new Map<string, string>()
  const others = new Map<string, string>()
  const add = (typedName: string, typedValue: string) => {
    const name = toXmlName(typedName)
    const value = cleanText(typedValue)
    const isDeclaration = name === 'xmlns' || name.startsWith('xmlns:')
    const written = isDeclaration ? declarations : others
    // A second one of the same name would make the whole text unreadable.
    if (!name || written.has(name)) return
    if (!isDeclaration) written.set(name, value)
    else if (canDeclare(name.slice(6), value.trim())) written.set(name, value.trim())
  }
  for (const { prefix, uri } of namespaces) add(qualifiedXmlName(prefix, 'xmlns'), uri)
  for (const { name, nsPrefix, value } of attributes) {
    if (name.trim()) add(qualifiedXmlName(name, nsPrefix), value)
  }
  // Sorted as browsers give them back, so that an unchanged body is written as it was.
  return [...[...declarations].sort(([a], [b]) => (a < b ? -1 : 1)), ...others]
    .map(([name, value]) => ` ${name}="${escapeXmlAttribute(value)}"`)
    .join('')
}

const XML_URI = 'http://www.w3.org/XML/1998/namespace'
const XMLNS_URI = 'http://www.w3.org/2000/xmlns/'

function canDeclare(prefix: string, uri: string): boolean {
  if (prefix === 'xml' || uri === XML_URI) return prefix === 'xml' && uri === XML_URI
  // Chromium refuses these two as default namespaces.
  if (prefix === '' && (uri === 'xml' || uri === 'xmlns')) return false
  return uri !== '' && uri !== XMLNS_URI && prefix !== 'xmlns'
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
