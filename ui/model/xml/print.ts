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
  const name = toXmlName(qualifiedXmlName(element.name.trim() || 'node', element.nsPrefix))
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

/** Nothing for a blank text. */
function writeText({ kind, value }: XmlText): string {
  const text = value.replace(FORBIDDEN, '')
  if (!text.trim()) return ''
  if (kind === 'text') return escapeXmlText(text)
  return `<![CDATA[${text.replaceAll(']]>', ']]]]><![CDATA[>')}]]>`
}

function writeAttributes({ namespaces, attributes }: XmlElement): string {
  const written = new Map<string, string>()
  for (const { prefix, uri } of namespaces) {
    if (uri.trim()) addAttribute(written, qualifiedXmlName(prefix, 'xmlns'), uri.trim())
  }
  for (const { name, nsPrefix, value } of attributes) {
    if (name.trim()) addAttribute(written, qualifiedXmlName(name, nsPrefix), value)
  }
  return Array.from(written, ([name, value]) => ` ${name}="${escapeXmlAttribute(value)}"`).join('')
}

/** Leaves out what would make the whole text unreadable: a second one, an impossible namespace. */
function addAttribute(written: Map<string, string>, typedName: string, value: string): void {
  const name = toXmlName(typedName)
  const isNamespace = name === 'xmlns' || name.startsWith('xmlns:')
  if (written.has(name) || (isNamespace && !canDeclare(name.slice(6), value))) return
  written.set(name, value)
}

const XML_URI = 'http://www.w3.org/XML/1998/namespace'
const XMLNS_URI = 'http://www.w3.org/2000/xmlns/'

function canDeclare(prefix: string, uri: string): boolean {
  if (prefix === 'xml' || uri === XML_URI) return prefix === 'xml' && uri === XML_URI
  return prefix !== 'xmlns' && uri !== XMLNS_URI && (uri !== '' || prefix === '')
}

/** Characters that XML can't hold even when escaped. */
const FORBIDDEN = /[^\t\n\r\u0020-\ud7ff\ue000-\ufffd\u{10000}-\u{10ffff}]/gu

function escapeXmlText(text: string): string {
  return text
    .replaceAll('&', '&amp;')
    .replaceAll('<', '&lt;')
    .replaceAll('>', '&gt;')
    .replaceAll('\r', '&#13;')
}

/** Also line breaks and tabs, which a parser would read as blanks. */
function escapeXmlAttribute(text: string): string {
  return escapeXmlText(text.replace(FORBIDDEN, ''))
    .replaceAll('"', '&quot;')
    .replaceAll("'", '&apos;')
    .replaceAll('\n', '&#10;')
    .replaceAll('\t', '&#9;')
}
