import { ChevronDown, FileInput, FilePlus, FolderPlus, Plus } from 'lucide-react'
import { Button } from '../../core/components/Button.tsx'
import { PopupActionMenu } from '../../core/dialogs/PopupActionMenu.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { CONTROL_NAMES } from '../../core/menus/controlNames.ts'
import { beginNewDocument } from '../operations/documents.ts'
import { openDialog } from '../page/page.ts'
import type { TreeView } from './treeView.ts'
import { isEditingCategories } from './useCategoryEditing.ts'

/** The buttons at the foot of the tree. */
export function CreateActions({ view }: { readonly view: TreeView }) {
  const t = useTranslator()
  const { page, rights, running, editing } = view
  const addDocument = {
    label: t(CONTROL_NAMES.addUncategorizedDocument),
    icon: FilePlus,
    disabled: running.includes('create-document'),
    onSelect: () => void beginNewDocument(page, null),
  }
  const addCategory = {
    label: t('최상위 카테고리 추가'),
    icon: FolderPlus,
    disabled: isEditingCategories(running),
    onSelect: () => void editing.create(null),
  }
  return (
    <>
      <PopupActionMenu
        label={t(CONTROL_NAMES.createNew)}
        className="app-button app-button-block"
        actions={[
          ...(rights.canCreateDocument ? [addDocument] : []),
          ...(rights.canManageCategories ? [addCategory] : []),
        ]}
      >
        <Plus />
        {t(CONTROL_NAMES.createNew)}
        <ChevronDown />
      </PopupActionMenu>
      {rights.canImportDocuments && (
        <Button
          block
          kind="ghost"
          icon={FileInput}
          title={t('Swagger 또는 OpenAPI 문서를 가져옵니다.')}
          onClick={() => openDialog(page, { name: 'import' })}
        >
          {t('OpenAPI 가져오기')}
        </Button>
      )}
    </>
  )
}
