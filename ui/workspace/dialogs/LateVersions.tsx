import type { ReactNode } from 'react'
import { ErrorBoundary, FaultNotice } from '../../core/components/ErrorBoundary.tsx'
import { Dialog } from '../../core/dialogs/Dialog.tsx'
import { DialogPortal } from '../../core/dialogs/DialogPortal.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { useLateModal } from '../../core/state/useLateModal.ts'
import { closeDialog } from '../page/page.ts'
import type { OpenVersionsProps } from '../versions/OpenVersions.tsx'

const loadVersions = async () => (await import('../versions/OpenVersions.tsx')).OpenVersions

/** The version dialog, fetched at the press. No fault of it takes an unsaved form along. */
export function LateVersions(props: OpenVersionsProps) {
  const t = useTranslator()
  const close = () => closeDialog(props.page)
  const { Component: Versions, hasFailed, retry } = useLateModal(loadVersions, close)
  const frame = (notice: ReactNode) => (
    <DialogPortal>
      <Dialog title={t('버전 보기')} onClose={close}>
        {notice}
      </Dialog>
    </DialogPortal>
  )
  if (hasFailed) return frame(<FaultNotice onRetry={retry} />)
  return <ErrorBoundary frame={frame}>{Versions && <Versions {...props} />}</ErrorBoundary>
}
