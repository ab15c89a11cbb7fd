import { memo } from 'react'
import { EmptyState } from '../../core/components/EmptyState.tsx'
import { countShownRows } from '../../core/components/shownRows.ts'
import { Tree } from '../../core/components/Tree.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { CategoryBranch } from './CategoryBranch.tsx'
import { DocumentRows } from './DocumentRows.tsx'
import { type ContentSearch, isEmptyTree, type TreeContent } from './search.ts'
import type { TreeView } from './treeView.ts'
import './DocumentTree.css'

interface DocumentTreeProps {
  readonly content: TreeContent
  readonly searchStatus: ContentSearch['status']
  readonly view: TreeView
}

/** The categories, and under them the documents that have none. */
export const DocumentTree = memo(function DocumentTree(props: DocumentTreeProps) {
  const t = useTranslator()
  const { roots, uncategorized } = props.content
  const { view } = props
  if (isEmptyTree(props.content)) return <NothingToShow {...props} />
  const inCategories = countShownRows(roots, (node) =>
    view.folds.isOpen(node) ? { branches: node.children, rows: node.documents } : null,
  )
  return (
    <Tree
      label={t('문서 목록')}
      shownCount={inCategories + uncategorized.length}
      className="docs-tree"
    >
      {roots.map((node) => (
        <CategoryBranch key={node.id} node={node} depth={0} view={view} />
      ))}
      {uncategorized.length > 0 && (
        <div data-drop-area="uncategorized">
          <h2 className="docs-tree-heading">{t('미분류 문서')}</h2>
          <DocumentRows documents={uncategorized} depth={0} view={view} />
        </div>
      )}
    </Tree>
  )
})

function NothingToShow({ searchStatus, view }: DocumentTreeProps) {
  const t = useTranslator()
  switch (searchStatus) {
    case 'idle':
      return (
        <EmptyState title={t('아직 생성된 카테고리가 없습니다.')}>
          {view.rights.canManageCategories && t('아래 버튼으로 카테고리를 추가해 시작하세요.')}
        </EmptyState>
      )
    case 'pending':
      return (
        <EmptyState title={t('문서 내용을 검색하고 있습니다.')}>
          {t('잠시만 기다려 주세요.')}
        </EmptyState>
      )
    case 'answered':
    case 'failed':
      return (
        <EmptyState title={t('검색 결과가 없습니다.')}>
          {t('문서명, 본문, 필드명 또는 예제 값으로 다시 찾아보세요.')}
        </EmptyState>
      )
  }
}
