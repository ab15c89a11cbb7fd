import { useState } from 'react'
import { MemoField } from '../../core/components/MemoField.tsx'
import { Dialog } from '../../core/dialogs/Dialog.tsx'
import { FormActions } from '../../core/dialogs/FormActions.tsx'
import { useUnsaved } from '../../core/dialogs/unsavedWork.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import type { Message } from '../../core/message.ts'
import type { ReviewQueueEntry } from '../entries.ts'
import { REVIEW_KINDS } from '../kinds.ts'
import { useUnsentReason } from './unsentReasons.ts'

const REVIEW_REJECT_REASON_MAX_LENGTH = 1000

interface ReviewRejectDialogProps {
  /** The dialog stays with it, also when it leaves the list: the typed reason is not lost. */
  readonly entry: ReviewQueueEntry
  readonly isRejecting: boolean
  readonly onReject: (reason: string) => Promise<Message>
  readonly onClose: () => void
}

export function ReviewRejectDialog({
  entry,
  isRejecting,
  onReject,
  onClose,
}: ReviewRejectDialogProps) {
  const t = useTranslator()
  const [reason, setReason] = useUnsentReason(entry.key)
  /** Korean source text, or the backend's. */
  const [failure, setFailure] = useState<string | null>(null)
  // Whoever loses the role meanwhile keeps the screen, and can copy the reason.
  useUnsaved(reason.trim() !== '', 'screen')

  const submit = async () => {
    if (reason.trim() === '') return setFailure('반려 사유를 입력해 주세요.')
    setFailure(null)
    const outcome = await onReject(reason.trim())
    if (outcome.tone === 'error') setFailure(outcome.text)
    else setReason('')
  }
  return (
    <Dialog
      eyebrow={t('검토 반려')}
      title={entry.title || t(REVIEW_KINDS[entry.kind].name)}
      description={t('작업자가 바로 수정 방향을 이해할 수 있도록 반려 사유를 남겨 주세요.')}
      needsAnswer
      isBusy={isRejecting}
      onClose={onClose}
      onSubmit={submit}
      footer={
        <FormActions onCancel={onClose} isBusy={isRejecting} busyText={t('반려 중...')}>
          {t('사유 남기고 반려')}
        </FormActions>
      }
    >
      <MemoField
        label={t('반려 사유')}
        placeholder={t('예: 오류 응답 설명이 부족하고, 운영팀이 참고할 예시 값이 빠져 있습니다.')}
        hint={t('반려 후 변경안 상단에서 작업자가 바로 이 사유를 볼 수 있습니다.')}
        error={failure && t(failure)}
        limit={REVIEW_REJECT_REASON_MAX_LENGTH}
        rows={6}
        readOnly={isRejecting}
        value={reason}
        onChange={(text) => {
          setReason(text)
          setFailure(null)
        }}
      />
    </Dialog>
  )
}
