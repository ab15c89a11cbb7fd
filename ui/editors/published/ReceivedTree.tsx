import { Building2, Folder, FolderOpen } from 'lucide-react'
import { memo, useRef } from 'react'
import type { PublishedDocument } from '../../../contract/api/published.ts'
import { Tree, TreeBranch, TreeRow } from '../../core/components/Tree.tsx'
import { useScrollToCurrent } from '../../core/display/useScrollToCurrent.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import type { Branch } from './branches.ts'
import { DocumentKindMark } from './DocumentKindMark.tsx'
import { countShownDocuments, type PublishedTreeView } from './publishedTreeView.ts'
import { receivedDocumentKey } from './receivedCategories.ts'
import { useBranchDisclosure } from './useBranchDisclosure.ts'
import './ReceivedTree.css'

interface ReceivedTreeProps {
  readonly label: string
  readonly tree: readonly Branch[]
  readonly view: PublishedTreeView
}

/** Received documents under the workspaces that sent them. A new selection is brought into view. */
export function ReceivedTree({ label, tree, view }: ReceivedTreeProps) {
  const frame = useRef<HTMLDivElement>(null)
  useScrollToCurrent(frame, view.selectedDocumentId?.toString() ?? null)

  return (
    <div ref={frame}>
      <Tree label={label} shownCount={countShownDocuments(tree, view.openMap)}>
        {tree.map((item) => (
          <ReceivedBranch key={item.key} item={item} view={view} />
        ))}
      </Tree>
    </div>
  )
}

interface BranchProps {
  readonly item: Branch
  readonly view: PublishedTreeView
}

function ReceivedBranch({ item, view }: BranchProps) {
  const { isOpen, isInstant, toggle } = useBranchDisclosure(item.key, view)
  const depth = item.path.length
  const Row = depth === 0 ? WorkspaceRow : CategoryRow
  return (
    <TreeBranch
      guideLeft={depth * 12 + 15}
      open={isOpen}
      instant={isInstant}
      row={<Row item={item} view={view} isOpen={isOpen} onToggle={toggle} />}
    >
      {item.children.map((child) => (
        <ReceivedBranch key={child.key} item={child} view={view} />
      ))}
      {item.documents.map((document) => (
        <ReceivedDocumentNode
          key={document.id}
          document={document}
          isCurrent={document.id === view.selectedDocumentId}
          isNew={view.recentlyAddedKeys?.has(receivedDocumentKey(document.id)) ?? false}
          onPress={view.onPressDocument}
          onSelect={view.onSelectDocument}
        />
      ))}
    </TreeBranch>
  )
}

interface BranchRowProps extends BranchProps {
  readonly isOpen: boolean
  readonly onToggle: () => void
}

/** Never a selection: a press only opens or closes it. */
function WorkspaceRow({ item, isOpen, onToggle }: BranchRowProps) {
  const t = useTranslator()
  const { name, documentCount, updateCount } = item
  const [title = name, ...details] = name.split(' · ')
  const press = isOpen ? t('워크스페이스 접기') : t('워크스페이스 펼치기')
  return (
    <TreeRow
      title={title}
      subtitle={details.join(' · ')}
      depth={0}
      indent={6}
      lead={<Building2 />}
      toggle={{ isOpen, label: press, onToggle }}
      count={documentCount}
      unreadCount={updateCount}
      tooltip={`${name} · ${press}`}
      label={`${name} ${documentCount}${updateCount > 0 ? ` ${updateCount}` : ''}`}
    />
  )
}

function CategoryRow({ item, view, isOpen, onToggle }: BranchRowProps) {
  const t = useTranslator()
  const { key, name, path, documentCount, updateCount } = item
  return (
    <TreeRow
      title={name}
      depth={path.length}
      indent={path.length * 12 + 6}
      lead={isOpen ? <FolderOpen /> : <Folder />}
      toggle={{ isOpen, label: isOpen ? t('카테고리 접기') : t('카테고리 펼치기'), onToggle }}
      count={documentCount}
      unreadCount={updateCount}
      isCurrent={view.selectedDocumentId === null && view.selectedCategoryKey === key}
      tooltip={`${name} · ${isOpen ? t('카테고리 선택') : t('카테고리 선택 및 펼치기')}`}
      onSelect={() => {
        if (!isOpen) onToggle()
        view.onSelectCategory(key)
      }}
    />
  )
}

interface ReceivedDocumentNodeProps {
  readonly document: PublishedDocument
  readonly isCurrent: boolean
  readonly isNew: boolean
  readonly onPress?: (document: PublishedDocument) => void
  readonly onSelect: (document: PublishedDocument) => void
}

const ReceivedDocumentNode = memo(function ReceivedDocumentNode({
  document,
  onPress,
  onSelect,
  ...marks
}: ReceivedDocumentNodeProps) {
  const t = useTranslator()
  const { title, documentType, method, versionNumber, hasUnseenUpdate, categoryPath } = document
  const depth = categoryPath.length + 1
  return (
    <TreeRow
      {...marks}
      title={title}
      depth={depth}
      indent={depth * 12 + 30}
      facts={
        <>
          <DocumentKindMark size="text" documentType={documentType} method={method} />
          <span>v{versionNumber}</span>
          {hasUnseenUpdate && <span className="docs-received-update">{t('갱신 필요::state')}</span>}
        </>
      }
      onPress={onPress && (() => onPress(document))}
      onSelect={() => onSelect(document)}
    />
  )
})
