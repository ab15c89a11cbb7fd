import { memo } from 'react'
import { Tree } from '../../core/components/Tree.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import type { Branch } from './branches.ts'
import { PublishedCategoryBranch } from './PublishedCategoryBranch.tsx'
import { PublishedDocumentRows } from './PublishedDocumentRows.tsx'
import { countShownDocuments, type PublishedTreeView } from './publishedTreeView.ts'
import './PublishedTree.css'

interface PublishedTreeProps {
  readonly label: string
  readonly tree: readonly Branch[]
  readonly view: PublishedTreeView
}

/** The categories of published documents, then the documents that have none. */
export const PublishedTree = memo(function PublishedTree({
  label,
  tree: [root],
  view,
}: PublishedTreeProps) {
  const t = useTranslator()
  if (!root) return null
  const inCategories = countShownDocuments(root.children, view.openMap)
  return (
    <Tree label={label} shownCount={inCategories + root.documents.length}>
      {root.children.map((item) => (
        <PublishedCategoryBranch key={item.key} item={item} view={view} />
      ))}
      {root.documents.length > 0 && <p className="docs-tree-uncategorized">{t('미분류 문서')}</p>}
      <PublishedDocumentRows documents={root.documents} depth={0} view={view} />
    </Tree>
  )
})
