import { keepList } from '../keepList.ts'
import type { XmlAttribute, XmlElement, XmlNamespace, XmlNode } from './xmlNode.ts'

type XmlNodes = readonly XmlNode[]
type Update<Item> = (item: Item) => Item

// Every edit gives a new tree, or the same one when it found nothing to change.

export function updateXmlNode(nodes: XmlNodes, id: string, update: Update<XmlNode>): XmlNodes {
  return editSiblings(nodes, id, (siblings, index) =>
    siblings.map((node, at) => (at === index ? update(node) : node)),
  )
}

export function removeXmlNode(nodes: XmlNodes, id: string): XmlNodes {
  return editSiblings(nodes, id, (siblings, index) => siblings.toSpliced(index, 1))
}

/** Swaps the node with the sibling before or after it. */
export function moveXmlNode(nodes: XmlNodes, id: string, direction: 'up' | 'down'): XmlNodes {
  return editSiblings(nodes, id, (siblings, index) => {
    const first = direction === 'up' ? index - 1 : index
    const [upper, lower] = siblings.slice(Math.max(first, 0), first + 2)
    return upper && lower ? siblings.toSpliced(first, 2, lower, upper) : siblings
  })
}

export function appendXmlRoot(nodes: XmlNodes, node: XmlNode): XmlNodes {
  return [...nodes, node]
}

export function appendXmlChild(nodes: XmlNodes, elementId: string, node: XmlNode): XmlNodes {
  return updateElement(nodes, elementId, (element) => ({
    ...element,
    children: [...element.children, node],
  }))
}

export function addXmlNamespace(
  nodes: XmlNodes,
  elementId: string,
  namespace: XmlNamespace,
): XmlNodes {
  return updateNamespaces(nodes, elementId, (namespaces) => [...namespaces, namespace])
}

export function updateXmlNamespace(
  nodes: XmlNodes,
  elementId: string,
  namespaceId: string,
  update: Update<XmlNamespace>,
): XmlNodes {
  return updateNamespaces(nodes, elementId, (namespaces) =>
    updateItem(namespaces, namespaceId, update),
  )
}

export function removeXmlNamespace(
  nodes: XmlNodes,
  elementId: string,
  namespaceId: string,
): XmlNodes {
  return updateNamespaces(nodes, elementId, (namespaces) => removeItem(namespaces, namespaceId))
}

export function addXmlAttribute(
  nodes: XmlNodes,
  elementId: string,
  attribute: XmlAttribute,
): XmlNodes {
  return updateAttributes(nodes, elementId, (attributes) => [...attributes, attribute])
}

export function updateXmlAttribute(
  nodes: XmlNodes,
  elementId: string,
  attributeId: string,
  update: Update<XmlAttribute>,
): XmlNodes {
  return updateAttributes(nodes, elementId, (attributes) =>
    updateItem(attributes, attributeId, update),
  )
}

export function removeXmlAttribute(
  nodes: XmlNodes,
  elementId: string,
  attributeId: string,
): XmlNodes {
  return updateAttributes(nodes, elementId, (attributes) => removeItem(attributes, attributeId))
}

/** Edits the list of siblings that holds the node, wherever in the tree it is. */
function editSiblings(
  nodes: XmlNodes,
  id: string,
  edit: (siblings: XmlNodes, index: number) => XmlNodes,
): XmlNodes {
  const index = nodes.findIndex((node) => node.id === id)
  if (index >= 0) return keepList(nodes, edit(nodes, index))
  for (const [at, node] of nodes.entries()) {
    if (node.kind !== 'element') continue
    const children = editSiblings(node.children, id, edit)
    if (children !== node.children) return nodes.with(at, { ...node, children })
  }
  return nodes
}

function updateElement(nodes: XmlNodes, id: string, update: Update<XmlElement>): XmlNodes {
  return updateXmlNode(nodes, id, (node) => (node.kind === 'element' ? update(node) : node))
}

function updateNamespaces(
  nodes: XmlNodes,
  elementId: string,
  edit: Update<readonly XmlNamespace[]>,
): XmlNodes {
  return updateElement(nodes, elementId, (element) => {
    const namespaces = edit(element.namespaces)
    return namespaces === element.namespaces ? element : { ...element, namespaces }
  })
}

function updateAttributes(
  nodes: XmlNodes,
  elementId: string,
  edit: Update<readonly XmlAttribute[]>,
): XmlNodes {
  return updateElement(nodes, elementId, (element) => {
    const attributes = edit(element.attributes)
    return attributes === element.attributes ? element : { ...element, attributes }
  })
}

function updateItem<Item extends { readonly id: string }>(
  items: readonly Item[],
  id: string,
  update: Update<Item>,
): readonly Item[] {
  return keepList(
    items,
    items.map((item) => (item.id === id ? update(item) : item)),
  )
}

function removeItem<Item extends { readonly id: string }>(
  items: readonly Item[],
  id: string,
): readonly Item[] {
  return keepList(
    items,
    items.filter((item) => item.id !== id),
  )
}
