import { lazy, Suspense } from 'react'
import { ErrorBoundary } from '../../core/components/ErrorBoundary.tsx'
import { Dialog } from '../../core/dialogs/Dialog.tsx'
import { DialogPortal } from '../../core/dialogs/DialogPortal.tsx'
import { errorText } from '../../core/errorText.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import type { OpenReading } from './useReadingPane.ts'

const VersionHistoryModal = lazy(async () => {
  const { VersionHistoryModal } = await import('../comparison/VersionHistoryModal.tsx')
  return { default: VersionHistoryModal }
})

interface ReadingVersionsProps {
  readonly reading: OpenReading
  readonly describeFailure?: (failure: unknown, otherwise: string) => string
}

/** The version history of the open document, from `openComparison` on. Its code comes at the press. */
export function ReadingVersions({
  reading: { comparison, closeComparison },
  describeFailure = errorText,
}: ReadingVersionsProps) {
  const t = useTranslator()
  if (!comparison) return null
  const { value, isLoading, failure, reload } = comparison
  const error = failure ? describeFailure(failure, '버전 비교 정보를 불러오지 못했습니다.') : ''
  return (
    <ErrorBoundary
      frame={(notice) => (
        <DialogPortal>
          <Dialog title={t('버전 보기')} onClose={closeComparison}>
            {notice}
          </Dialog>
        </DialogPortal>
      )}
    >
      <Suspense>
        <DialogPortal>
          <VersionHistoryModal
            comparison={value}
            {...{ isLoading, error }}
            onRetry={reload}
            onClose={closeComparison}
          />
        </DialogPortal>
      </Suspense>
    </ErrorBoundary>
  )
}
