import { DialogPortal } from '../../core/dialogs/DialogPortal.tsx'
import { ImportDialog } from '../import/ImportDialog.tsx'
import { createNewDocument } from '../operations/documents.ts'
import { closeDialog, type Page } from '../page/page.ts'
import { isDraft, type PageState } from '../page/pageState.ts'
import type { Rights } from '../page/rights.ts'
import { LateVersions } from './LateVersions.tsx'
import { NewDocumentTypeDialog } from './NewDocumentTypeDialog.tsx'
import { ReviewRequestDialog } from './ReviewRequestDialog.tsx'

interface PageDialogsProps {
  readonly page: Page
  readonly state: PageState
  readonly rights: Rights
  /** Each reopening of recent work begins its versions anew. */
  readonly restoreKey: number
}

/** The page knows only which dialog is open; each owns what it shows. */
export function PageDialogs({ page, state, rights, restoreKey }: PageDialogsProps) {
  const { dialog, open } = state
  if (!dialog) return null
  const close = () => closeDialog(page)
  switch (dialog.name) {
    case 'versions':
      return (
        <LateVersions key={restoreKey} {...{ page, open, rights }} versionId={dialog.versionId} />
      )
    case 'review-request':
      return (
        isDraft(open) && (
          <DialogPortal>
            <ReviewRequestDialog
              page={page}
              open={open}
              isBusy={state.busy !== null}
              onClose={close}
            />
          </DialogPortal>
        )
      )
    case 'document-type':
      return (
        <DialogPortal>
          <NewDocumentTypeDialog
            onSelect={(type) => void createNewDocument(page, dialog.categoryId, type)}
            onClose={close}
          />
        </DialogPortal>
      )
    case 'import':
      return <ImportDialog page={page} />
  }
}
