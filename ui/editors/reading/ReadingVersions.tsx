import { DialogPortal } from '../../core/dialogs/DialogPortal.tsx'
import { errorText } from '../../core/errorText.ts'
import { VersionHistoryModal } from '../comparison/VersionHistoryModal.tsx'
import type { OpenReading } from './useReadingPane.ts'

interface ReadingVersionsProps {
  readonly comparison: NonNullable<OpenReading['comparison']>
  readonly failureText?: string
  readonly describeFailure?: (failure: unknown, otherwise: string) => string
  readonly onClose: () => void
}

/** The version history of the document that is being read. */
export default function ReadingVersions({
  comparison: { value, isLoading, failure, reload },
  failureText = '버전 비교 스냅샷을 불러오지 못했습니다.',
  describeFailure = errorText,
  onClose,
}: ReadingVersionsProps) {
  const error = failure ? describeFailure(failure, failureText) : ''
  return (
    <DialogPortal>
      <VersionHistoryModal comparison={value} onRetry={reload} {...{ isLoading, error, onClose }} />
    </DialogPortal>
  )
}
