import { Ellipsis, FilePlus, Folder, FolderOpen, FolderPlus } from 'lucide-react'
import { memo } from 'react'
import type { Id } from '../../../contract/api/common.ts'
import { TreeRow } from '../../core/components/Tree.tsx'
import type { MenuAction } from '../../core/dialogs/MenuList.tsx'
import { PopupActionMenu } from '../../core/dialogs/PopupActionMenu.tsx'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { isBeingCreated } from '../lists/listIndexes.ts'
import { renameCategory } from '../operations/categories.ts'
import { beginNewDocument } from '../operations/documents.ts'
import type { Page } from '../page/page.ts'
import type { NavigationState } from '../page/pageState.ts'
import { show } from '../page/show.ts'
import { RenameField } from './RenameField.tsx'
import { indentOf, itemKey } from './treeView.ts'
import { isEditingCategories } from './useCategoryEditing.ts'

/** Plain values and steady functions only: the row is drawn again when one of them changes. */
interface CategoryRowProps {
  readonly page: Page
  readonly id: Id
  readonly name: string
  readonly depth: number
  readonly documentCount: number
  readonly isOpen: boolean
  readonly isEmpty: boolean
  readonly isCurrent: boolean
  readonly isNew: boolean
  readonly isRenaming: boolean
  readonly isDraggable: boolean
  /** Closed over a document that needs publishing. */
  readonly hidesUnpublished: boolean
  readonly canAddDocument: boolean
  readonly canAddCategory: boolean
  readonly running: NavigationState['running']
  readonly onPress: (id: Id, isOpen: boolean) => void
  readonly onAddCategory: (parentId: Id) => void
  readonly onBeginRename: (id: Id) => void
  readonly onEndRename: (id: Id) => void
}

export const CategoryRow = memo(function CategoryRow(props: CategoryRowProps) {
  useAppLanguage()
  const { page, id, name, depth, isOpen, isEmpty } = props
  const item = { kind: 'category', id } as const
  const actions = menuActions(props)
  const toggle = () => {
    if (!isEmpty) props.onPress(id, !isOpen)
  }
  return (
    <TreeRow
      title={name}
      depth={depth}
      indent={indentOf(depth, 4)}
      lead={isOpen ? <FolderOpen /> : <Folder />}
      toggle={{
        isOpen,
        isEmpty,
        label: isOpen ? translate('카테고리 접기') : translate('카테고리 펼치기'),
        onToggle: toggle,
      }}
      count={props.documentCount}
      isCurrent={props.isCurrent}
      isNew={props.isNew}
      isPending={isBeingCreated(item)}
      hasUpdate={props.hidesUnpublished}
      tooltip={tooltipOf(props)}
      dragKey={itemKey(item)}
      isDraggable={props.isDraggable && !isEditingCategories(props.running)}
      field={
        props.isRenaming && (
          <RenameField
            name={name}
            onRename={(typed) => renameCategory(page, id, typed)}
            onEnd={() => props.onEndRename(id)}
          />
        )
      }
      actions={
        actions.length > 0 && (
          <PopupActionMenu
            label={translate('{0} 폴더 작업', { 0: name })}
            className="app-icon-button app-icon-button-xs"
            actions={actions}
          >
            <Ellipsis />
          </PopupActionMenu>
        )
      }
      onSelect={() => {
        if (!isOpen) toggle()
        void show(page, item)
      }}
      onDoubleClick={() => props.onBeginRename(id)}
    />
  )
})

function menuActions(row: CategoryRowProps): readonly MenuAction[] {
  const addDocument = {
    label: translate('문서 추가'),
    icon: FilePlus,
    disabled: row.running.includes('create-document'),
    onSelect: () => void beginNewDocument(row.page, row.id),
  }
  const addCategory = {
    label: translate('하위 카테고리 추가'),
    icon: FolderPlus,
    disabled: isEditingCategories(row.running),
    onSelect: () => row.onAddCategory(row.id),
  }
  return [
    ...(row.canAddDocument ? [addDocument] : []),
    ...(row.canAddCategory ? [addCategory] : []),
  ]
}

function tooltipOf(row: CategoryRowProps): string {
  const hints = [row.name, pressText(row), ...(row.isDraggable ? [translate('잡아서 이동')] : [])]
  return hints.join(' · ')
}

function pressText({ isOpen, hidesUnpublished }: CategoryRowProps): string {
  if (hidesUnpublished) return translate('카테고리 선택 · 하위 문서 배포 필요')
  return isOpen ? translate('카테고리 선택') : translate('카테고리 선택 및 펼치기')
}
