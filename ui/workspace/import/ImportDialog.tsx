import { DialogPortal } from '../../core/dialogs/DialogPortal.tsx'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { useLists } from '../lists/WorkspaceLists.tsx'
import { closeDialog, type Page, tell } from '../page/page.ts'
import { show } from '../page/show.ts'
import { tellNavigation } from '../page/write.ts'
import { DocumentImportDialog } from './DocumentImportDialog.tsx'
import { useDocumentImport } from './useDocumentImport.ts'

/** Imports into the page's lists, and opens what came first. */
export function ImportDialog({ page }: { readonly page: Page }) {
  useAppLanguage()
  const { categories, documents } = useLists()
  const dialog = useDocumentImport({
    workspaceId: page.workspace.id,
    categories,
    documents,
    reloadWorkspaceLists: async () => {
      await page.lists.reload()
      const lists = page.lists.read()
      if (lists.failure) throw new Error(lists.failure)
      return { nextDocuments: lists.documents, nextDrafts: lists.drafts }
    },
    onSelectDocument: async ({ id }) => void (await show(page, { kind: 'document', id })),
    onSelectDraft: async ({ id }) => void (await show(page, { kind: 'document-draft', id })),
    onSelectCategory: async (id) => void (await show(page, { kind: 'category', id })),
    onMessage: (message) => tell(page, message),
    onNavigationFailure: (text) => tellNavigation(page, text),
    onClose: () => closeDialog(page),
  })
  return (
    <DialogPortal>
      <DocumentImportDialog {...dialog} />
    </DialogPortal>
  )
}
