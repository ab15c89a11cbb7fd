import type { XmlNode } from './xmlNode.ts'

export interface PrintedXml {
  readonly hasNode: boolean
  readonly pretty: string
}

export function printXmlNodes(_roots: readonly XmlNode[]): PrintedXml {
  return { hasNode: false, pretty: '' }
}

/** What a document stores for a tree. */
export function storedXmlText(roots: readonly XmlNode[]): string {
  return printXmlNodes(roots).pretty
}
