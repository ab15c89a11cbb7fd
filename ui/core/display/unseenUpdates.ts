/** A category of published documents, as far as the mark on it needs. */
export interface UpdateTreeNode {
  readonly documents: readonly { readonly hasUnseenUpdate?: boolean }[]
  readonly children: readonly UpdateTreeNode[]
}

export function categoryHasUnseenUpdate(node: UpdateTreeNode): boolean {
  return (
    node.documents.some((document) => document.hasUnseenUpdate === true) ||
    node.children.some(categoryHasUnseenUpdate)
  )
}
