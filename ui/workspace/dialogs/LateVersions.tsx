import { type ReactNode, useState } from 'react'
import { ErrorBoundary, FaultNotice } from '../../core/components/ErrorBoundary.tsx'
import { Skeleton } from '../../core/components/Skeleton.tsx'
import { Dialog } from '../../core/dialogs/Dialog.tsx'
import { DialogPortal, StandingDialogContext } from '../../core/dialogs/DialogPortal.tsx'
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
  const [isRetried, setIsRetried] = useState(false)
  const frame = (notice: ReactNode) => (
    <DialogPortal>
      <Dialog title={t('버전 보기')} width="comparison" onClose={close}>
        {notice}
      </Dialog>
    </DialogPortal>
  )
  if (hasFailed) {
    const retryHere = () => {
      setIsRetried(true)
      retry()
    }
    return frame(<FaultNotice onRetry={retryHere} />)
  }
  // Else the dialog that the user has just pressed in would be gone until then.
  if (!Versions && isRetried) {
    return frame(<Skeleton label={t('불러오는 중')} />)
  }
  return (
    <StandingDialogContext value={isRetried}>
      <ErrorBoundary frame={frame}>{Versions && <Versions {...props} />}</ErrorBoundary>
    </StandingDialogContext>
  )
}
