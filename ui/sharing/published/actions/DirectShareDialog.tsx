import { type RefObject, useRef, useState } from 'react'
import type { ShareTargetType } from '../../../../contract/api/shares.ts'
import { sharePublishedDocuments } from '../../../core/api/outgoingShares.ts'
import { Banner } from '../../../core/components/Banner.tsx'
import { SegmentedControl } from '../../../core/components/SegmentedControl.tsx'
import { StatusLine } from '../../../core/components/StatusLine.tsx'
import { TextField } from '../../../core/components/TextField.tsx'
import { Dialog } from '../../../core/dialogs/Dialog.tsx'
import { FormActions } from '../../../core/dialogs/FormActions.tsx'
import { errorText } from '../../../core/errorText.ts'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { failed, type Message, muted, NO_MESSAGE } from '../../../core/message.ts'
import { useScreenContext } from '../../../core/screens/screenContext.ts'
import {
  directShareRequest,
  directShareResultMessage,
  isAlreadyShared,
  type Recipient,
  recipientProblem,
} from './directShare.ts'
import type { ShareSubject } from './shareSubject.ts'

interface DirectShareDialogProps {
  readonly subject: ShareSubject
  /** The dialog begins with it, and leaves in it what was typed. */
  readonly lastRecipient: RefObject<Recipient>
  readonly onOutcome: (message: Message) => void
  readonly onClose: () => void
}

const KINDS = {
  USER: {
    label: '사용자 이메일',
    example: 'partner@example.com',
    explanation:
      '직접 공유는 상대방이 수락한 뒤 받은 문서에 나타납니다. 이미 수락된 공유는 이후 새 버전을 다시 배포할 때 최신 배포본이 자동 반영됩니다.',
  },
  WORKSPACE: {
    label: '워크스페이스 ID',
    example: '2',
    explanation:
      '워크스페이스 공유는 상대 워크스페이스 관리자가 수락한 뒤 그 워크스페이스 멤버들의 받은 문서에 나타납니다. 이후 새 버전을 다시 배포하면 최신 배포본이 자동 반영됩니다.',
  },
}
const KIND_ORDER: readonly ShareTargetType[] = ['USER', 'WORKSPACE']

export function DirectShareDialog(props: DirectShareDialogProps) {
  const t = useTranslator()
  const { subject, onClose } = props
  const { recipient, change, message, isInvalid, isSending, send } = useDirectShare(props)
  const field = useRef<HTMLInputElement>(null)
  const kind = KINDS[recipient.type]
  const title = subject.sourceType === 'CATEGORY' ? '"{0}" 카테고리 직접 공유' : '"{0}" 직접 공유'
  return (
    <Dialog
      eyebrow={t('직접 공유 요청')}
      title={t(title, { 0: subject.name })}
      description={t(
        '현재 선택한 배포 문서를 기준으로 읽기 전용 전달 요청을 보냅니다. 상대가 수락하면 이후 같은 문서를 새로 배포할 때마다 최신 배포 버전을 계속 보게 됩니다. 이번 작업은 {0}건을 대상으로 처리합니다.',
        { 0: subject.publishedDocumentIds.length },
      )}
      closeLabel={t('공유 모달 닫기')}
      needsAnswer
      initialFocus={field}
      isBusy={isSending}
      onClose={onClose}
      onSubmit={() => void send()}
      footer={
        <FormActions onCancel={onClose} isBusy={isSending} busyText={t('전달 중...')}>
          {t('전달하기')}
        </FormActions>
      }
    >
      <div className="share-dialog-stack">
        <div className="share-recipient">
          <SegmentedControl
            label={t('받는 대상')}
            options={KIND_ORDER.map((value) => ({ value, label: t(KINDS[value].label) }))}
            value={recipient.type}
            onChange={(type) => change({ ...recipient, type })}
          />
          <TextField
            ref={field}
            label={t(kind.label)}
            hideLabel
            placeholder={t('예: {0}', { 0: kind.example })}
            inputMode={recipient.type === 'USER' ? 'email' : 'numeric'}
            spellCheck={false}
            readOnly={isSending}
            isInvalid={isInvalid}
            value={recipient.text}
            onChange={(text) => change({ ...recipient, text })}
          />
        </div>
        <Banner>{t(kind.explanation)}</Banner>
        <StatusLine tone={message.tone}>{t(message.text)}</StatusLine>
      </div>
    </Dialog>
  )
}

function useDirectShare({ subject, lastRecipient, onOutcome, onClose }: DirectShareDialogProps) {
  const { workspace } = useScreenContext()
  const [recipient, setRecipient] = useState(lastRecipient.current)
  const [message, setMessage] = useState(NO_MESSAGE)
  const [isSending, setSending] = useState(false)
  const problem = recipientProblem(recipient)

  const change = (next: Recipient) => {
    lastRecipient.current = next
    setRecipient(next)
  }
  const tell = (outcome: Message) => {
    setMessage(outcome)
    onOutcome(outcome)
  }
  const send = async () => {
    if (isSending) return
    if (problem) return setMessage(failed(problem))
    setSending(true)
    tell(NO_MESSAGE)
    try {
      const request = directShareRequest(subject, recipient)
      const result = await sharePublishedDocuments(workspace.id, request)
      const outcome = muted(directShareResultMessage(result, subject.sourceType))
      if (isAlreadyShared(result)) return tell(outcome)
      lastRecipient.current = { ...recipient, text: '' }
      onOutcome(outcome)
      onClose()
    } catch (failure) {
      tell(failed(errorText(failure, '전달을 처리하지 못했습니다.')))
    } finally {
      setSending(false)
    }
  }
  return { recipient, change, message, isInvalid: message.text === problem, isSending, send }
}
