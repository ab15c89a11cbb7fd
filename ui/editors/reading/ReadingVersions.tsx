import { DialogPortal } from '../../core/dialogs/DialogPortal.tsx'
import { errorText } from '../../core/errorText.ts'
import { VersionHistoryModal } from '../comparison/VersionHistoryModal.tsx'
import type { OpenReading } from './useReadingPane.ts'

interface ReadingVersionsProps {
  readonly comparison: NonNullable<OpenReading['comparison']>
  readonly failureText: string
  readonly describeFailure?: (failure: unknown, otherwise: string) => string
  readonly onClose: () => void
}

/** The version history of the document that is being read. */
export function ReadingVersions({
  comparison: { value, isLoading, failure, reload },
  failureText,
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
