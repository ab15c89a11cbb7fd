import { makeRowId } from '../rowId.ts'

/** A document stores its trees as XML text, with the descriptions and flags as comments. */
export type XmlNode = XmlElement | XmlText

export interface XmlElement {
  readonly id: string
  readonly kind: 'element'
  /** The local name. */
  readonly name: string
  readonly nsPrefix: string
  readonly description: string
  readonly required: boolean
  readonly repeatable: boolean
  readonly namespaces: readonly XmlNamespace[]
  readonly attributes: readonly XmlAttribute[]
  readonly children: readonly XmlNode[]
}

export interface XmlText {
  readonly id: string
  readonly kind: 'text' | 'cdata'
  readonly value: string
  readonly description: string
}

export interface XmlNamespace {
  readonly id: string
  /** Empty for the default namespace. */
  readonly prefix: string
  readonly uri: string
  readonly description: string
}

export interface XmlAttribute {
  readonly id: string
  /** The local name. */
  readonly name: string
  readonly nsPrefix: string
  readonly value: string
  readonly description: string
  readonly required: boolean
}

/** Whether there is more in it than its own row shows. */
export function holdsMore(node: XmlNode): boolean {
  return (
    node.kind === 'element' &&
    node.children.length + node.attributes.length + node.namespaces.length > 0
  )
}

export function createXmlElement(name = 'root'): XmlElement {
  return {
    id: makeRowId('xml-element'),
    kind: 'element',
    name,
    nsPrefix: '',
    description: '',
    required: false,
    repeatable: false,
    namespaces: [],
    attributes: [],
    children: [],
  }
}

export function createXmlText(value = ''): XmlText {
  return { id: makeRowId('xml-text'), kind: 'text', value, description: '' }
}

export function createXmlCdata(value = ''): XmlText {
  return { id: makeRowId('xml-cdata'), kind: 'cdata', value, description: '' }
}

export function createXmlNamespace(): XmlNamespace {
  return { id: makeRowId('xml-ns'), prefix: '', uri: '', description: '' }
}

export function createXmlAttribute(): XmlAttribute {
  return {
    id: makeRowId('xml-attr'),
    name: '',
    nsPrefix: '',
    value: '',
    description: '',
    required: false,
  }
}

/** Prefix and name as a tag or an attribute writes them. */
export function qualifiedXmlName(name: string, prefix: string): string {
  const trimmedPrefix = prefix.trim()
  return trimmedPrefix ? `${trimmedPrefix}:${name.trim()}` : name.trim()
}
