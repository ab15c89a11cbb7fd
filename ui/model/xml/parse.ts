import type { XmlNode } from './xmlNode.ts'

export function parseXmlNodes(_text: string): XmlNode[] {
  return []
}

export function parseXmlNodesOrEmpty(text: string | null | undefined): readonly XmlNode[] {
  return text ? parseXmlNodes(text) : []
}
