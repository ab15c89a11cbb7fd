import { TreeBranch } from '../../core/components/Tree.tsx'
import type { CategoryTreeNode } from '../../model/categoryTree.ts'
import { canCreateDocumentIn } from '../page/rights.ts'
import { CategoryRow } from './CategoryRow.tsx'
import { DocumentRows } from './DocumentRows.tsx'
import { guideWidthOf, indentOf, itemKey, type TreeView } from './treeView.ts'

interface CategoryBranchProps {
  readonly node: CategoryTreeNode
  readonly depth: number
  readonly view: TreeView
}

/** A category with all that it holds. */
export function CategoryBranch({ node, depth, view }: CategoryBranchProps) {
  const { id, children, documents } = node
  const { folds, editing, rights, running, selection } = view
  const isOpen = folds.isOpen(node)
  const facts = view.branches.get(id)
  return (
    <TreeBranch
      className="docs-tree-branch"
      guideLeft={indentOf(depth, 14)}
      guideWidth={guideWidthOf(depth)}
      open={isOpen}
      instant={folds.pressedId !== id}
      row={
        <CategoryRow
          page={view.page}
          id={id}
          name={node.name}
          depth={depth}
          documentCount={facts?.documentCount ?? 0}
          isOpen={isOpen}
          isEmpty={children.length + documents.length === 0}
          isCurrent={selection?.kind === 'category' && selection.id === id}
          isNew={view.newKeys.has(itemKey({ kind: 'category', id }))}
          isRenaming={editing.renamingId === id}
          isDraggable={view.allowsDrag}
          hidesUnpublished={!isOpen && facts?.needsPublish === true}
          canAddDocument={canCreateDocumentIn(rights, id)}
          canAddCategory={rights.canManageCategories}
          running={running}
          onPress={folds.press}
          onAddCategory={editing.create}
          onBeginRename={editing.beginRename}
          onEndRename={editing.endRename}
        />
      }
    >
      {children.map((child) => (
        <CategoryBranch key={child.id} node={child} depth={depth + 1} view={view} />
      ))}
      <DocumentRows documents={documents} depth={depth + 1} view={view} />
    </TreeBranch>
  )
}
