import { lazy, Suspense } from 'react'
import { ErrorBoundary } from '../../core/components/ErrorBoundary.tsx'
import { Dialog } from '../../core/dialogs/Dialog.tsx'
import { DialogPortal } from '../../core/dialogs/DialogPortal.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { createNewDocument } from '../operations/documents.ts'
import { closeDialog, type Page } from '../page/page.ts'
import { isDraft, type PageState } from '../page/pageState.ts'
import type { Rights } from '../page/rights.ts'
import { ImportDialog } from './ImportDialog.tsx'
import { NewDocumentTypeDialog } from './NewDocumentTypeDialog.tsx'
import { ReviewRequestDialog } from './ReviewRequestDialog.tsx'

const OpenVersions = lazy(() => import('../versions/OpenVersions.tsx'))

interface PageDialogsProps {
  readonly page: Page
  readonly state: PageState
  readonly rights: Rights
}

/** The page knows only which dialog is open; each owns what it shows. */
export function PageDialogs({ page, state, rights }: PageDialogsProps) {
  const t = useTranslator()
  const { dialog, open } = state
  if (!dialog) return null
  const close = () => closeDialog(page)
  switch (dialog.name) {
    case 'versions':
      return (
        // A fault in a comparison must not take an unsaved form with it.
        <ErrorBoundary
          frame={(notice) => (
            <DialogPortal>
              <Dialog title={t('버전 보기')} onClose={close}>
                {notice}
              </Dialog>
            </DialogPortal>
          )}
        >
          <Suspense>
            <OpenVersions {...{ page, open, rights }} versionId={dialog.versionId} />
          </Suspense>
        </ErrorBoundary>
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
      return <ImportDialog page={page} source={dialog.source} />
  }
}
