import { Folder, FolderOpen } from 'lucide-react'
import { memo } from 'react'
import { TreeBranch, TreeRow } from '../../core/components/Tree.tsx'
import { categoryHasUnseenUpdate } from '../../core/display/unseenUpdates.ts'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { PublishedDocumentRows } from './PublishedDocumentRows.tsx'
import type { PublishedCategoryNode } from './publishedCategoryNode.ts'
import { categoryHighlightKey, type PublishedTreeView } from './publishedTreeView.ts'
import { useBranchDisclosure } from './useBranchDisclosure.ts'

interface PublishedCategoryBranchProps {
  readonly item: PublishedCategoryNode
  readonly depth?: number
  readonly view: PublishedTreeView
}

/** A category with all that it holds, as rows of a `Tree`. */
export function PublishedCategoryBranch({ item, depth = 0, view }: PublishedCategoryBranchProps) {
  const { key, children, documents } = item
  const { isOpen, isInstant, toggle } = useBranchDisclosure(key, view)

  return (
    <TreeBranch
      guideLeft={depth * 12 + 15}
      open={isOpen}
      instant={isInstant}
      row={
        <CategoryRow
          item={item}
          depth={depth}
          isOpen={isOpen}
          isCurrent={view.selectedDocumentId === null && view.selectedCategoryKey === key}
          isNew={view.recentlyAddedKeys?.has(categoryHighlightKey(key)) ?? false}
          onToggle={toggle}
          onSelect={view.onSelectCategory}
        />
      }
    >
      {children.map((child) => (
        <PublishedCategoryBranch key={child.key} item={child} depth={depth + 1} view={view} />
      ))}
      <PublishedDocumentRows documents={documents} depth={depth + 1} view={view} />
    </TreeBranch>
  )
}

interface CategoryRowProps {
  readonly item: PublishedCategoryNode
  readonly depth: number
  readonly isOpen: boolean
  readonly isCurrent: boolean
  readonly isNew: boolean
  readonly onToggle: () => void
  readonly onSelect: (key: string) => void
}

const CategoryRow = memo(function CategoryRow({
  item,
  depth,
  isOpen,
  isCurrent,
  isNew,
  onToggle,
  onSelect,
}: CategoryRowProps) {
  useAppLanguage()
  const { key, name, children, documents } = item
  const isEmpty = children.length === 0 && documents.length === 0
  const showsUpdate = !isOpen && categoryHasUnseenUpdate(item)
  return (
    <TreeRow
      title={name}
      depth={depth}
      indent={depth * 12 + 6}
      lead={isOpen ? <FolderOpen /> : <Folder />}
      toggle={{
        isOpen,
        isEmpty,
        label: isOpen ? translate('카테고리 접기') : translate('카테고리 펼치기'),
        onToggle,
      }}
      isCurrent={isCurrent}
      isNew={isNew}
      hasUpdate={showsUpdate}
      tooltip={`${name} · ${pressText(isOpen, showsUpdate)}`}
      onSelect={() => {
        if (!isOpen && !isEmpty) onToggle()
        onSelect(key)
      }}
    />
  )
})

function pressText(isOpen: boolean, showsUpdate: boolean): string {
  if (showsUpdate) return translate('카테고리 선택 · 업데이트된 문서 있음')
  return isOpen ? translate('카테고리 선택') : translate('카테고리 선택 및 펼치기')
}
