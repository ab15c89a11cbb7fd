import { qualifiedXmlName, type XmlElement, type XmlNode } from './xmlNode.ts'

export type XmlRowKind = 'element' | 'namespace' | 'attribute' | 'text' | 'cdata'

/** A row of the read-only table of XML nodes. */
export interface XmlNodeRow {
  readonly id: string
  readonly depth: number
  readonly kind: XmlRowKind
  readonly label: string
  readonly required: boolean
  readonly repeatable: boolean
  readonly example: string
  readonly description: string
}

export function flattenXmlNodeRows(roots: readonly XmlNode[]): XmlNodeRow[] {
  const rows: XmlNodeRow[] = []
  for (const root of roots) addRows(root, 0, rows)
  return rows
}

/** How many of them a node has, with all that is in it. */
export function countXmlRows(node: XmlNode): number {
  if (node.kind !== 'element') return 1
  const { namespaces, attributes, children } = node
  const own = 1 + namespaces.length + attributes.length
  return children.reduce((count, child) => count + countXmlRows(child), own)
}

/** What can be found in a row. The example of an element is a row of its own. */
export function xmlRowText({ kind, label, example, description }: XmlNodeRow): string {
  return `${label} ${kind === 'element' ? '' : example} ${description}`
}

export function xmlKindLabel(kind: XmlRowKind): string {
  return kind.toUpperCase()
}

function addRows(node: XmlNode, depth: number, rows: XmlNodeRow[]): void {
  const { id, kind } = node
  if (node.kind === 'element') {
    rows.push({
      id,
      depth,
      kind,
      label: orDash(qualifiedXmlName(node.name, node.nsPrefix)),
      required: node.required,
      repeatable: node.repeatable,
      example: orDash(node.children.find((child) => child.kind !== 'element')?.value ?? ''),
      description: orDash(node.description),
    })
    addNamespaceRows(node, depth + 1, rows)
    addAttributeRows(node, depth + 1, rows)
    for (const child of node.children) addRows(child, depth + 1, rows)
  } else {
    rows.push({
      id,
      depth,
      kind,
      label: `#${kind}`,
      required: false,
      repeatable: false,
      example: orDash(node.value),
      description: orDash(node.description),
    })
  }
}

function addNamespaceRows(element: XmlElement, depth: number, rows: XmlNodeRow[]): void {
  for (const { id, prefix, uri, description } of element.namespaces) {
    rows.push({
      id,
      depth,
      kind: 'namespace',
      label: prefix.trim() ? `xmlns:${prefix.trim()}` : 'xmlns',
      required: false,
      repeatable: false,
      example: orDash(uri),
      description: orDash(description),
    })
  }
}

function addAttributeRows(element: XmlElement, depth: number, rows: XmlNodeRow[]): void {
  for (const { id, name, nsPrefix, value, required, description } of element.attributes) {
    rows.push({
      id,
      depth,
      kind: 'attribute',
      label: `@${qualifiedXmlName(orDash(name), nsPrefix)}`,
      required,
      repeatable: false,
      example: orDash(value),
      description: orDash(description),
    })
  }
}

function orDash(text: string): string {
  return text.trim() || '-'
}
