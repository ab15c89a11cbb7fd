import type { ReactNode } from 'react'
import { ErrorBoundary, FaultNotice } from '../../core/components/ErrorBoundary.tsx'
import { Dialog } from '../../core/dialogs/Dialog.tsx'
import { DialogPortal } from '../../core/dialogs/DialogPortal.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { useLateComponent } from '../../core/state/useLateComponent.ts'
import { closeDialog } from '../page/page.ts'
import type { OpenVersionsProps } from '../versions/OpenVersions.tsx'

const loadVersions = async () => (await import('../versions/OpenVersions.tsx')).OpenVersions

/** The version dialog, fetched at the press. No fault of it takes an unsaved form along. */
export function LateVersions(props: OpenVersionsProps) {
  const t = useTranslator()
  const { Component: Versions, hasFailed } = useLateComponent(loadVersions)
  const frame = (notice: ReactNode) => (
    <DialogPortal>
      <Dialog title={t('버전 보기')} onClose={() => closeDialog(props.page)}>
        {notice}
      </Dialog>
    </DialogPortal>
  )
  // A release renames the files: only a fresh page knows the new names.
  if (hasFailed) return frame(<FaultNotice onRetry={() => window.location.reload()} />)
  return <ErrorBoundary frame={frame}>{Versions && <Versions {...props} />}</ErrorBoundary>
}
