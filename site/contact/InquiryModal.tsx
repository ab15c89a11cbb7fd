import {
  ArrowRight,
  Building2,
  Check,
  LoaderCircle,
  Mail,
  MessageSquareText,
  Phone,
  User,
} from 'lucide-react'
import { type ChangeEvent, use, useState } from 'react'
import { Banner } from '../../ui/core/components/Banner.tsx'
import { Button } from '../../ui/core/components/Button.tsx'
import { inputClassName } from '../../ui/core/components/Field.tsx'
import { Form } from '../../ui/core/components/Form.tsx'
import { DialogMotionContext } from '../../ui/core/dialogs/DialogPortal.tsx'
import { DialogBody, DialogCloseButton, DialogHeader } from '../../ui/core/dialogs/dialogParts.tsx'
import { ModalPanel } from '../../ui/core/dialogs/ModalPanel.tsx'
import { useHeldWindow } from '../../ui/core/dialogs/unsavedWork.ts'
import { translate } from '../../ui/core/language/translate.ts'
import { useAppLanguage } from '../../ui/core/language/useAppLanguage.ts'
import { type Feedback, InquiryFeedback } from './InquiryFeedback.tsx'
import { InquiryField } from './InquiryField.tsx'
import { findReportFault, type ReportValues, toReportInquiry } from './inquiry.ts'
import { useInquiry } from './useInquiry.ts'
import './InquiryModal.css'

export interface InquiryModalProps {
  readonly initialValues: Pick<ReportValues, 'companyName' | 'contactName' | 'email'>
  /** What is put before the user's message, and the note that says so. */
  readonly presentation: {
    readonly contextNote: string
    readonly submitMessagePrefix: string
  }
  readonly onClose: () => void
}

const TITLE_ID = 'landing-inquiry-title'

/** The application's error report. Mounted while it is open. */
export function InquiryModal({ initialValues, presentation, onClose }: InquiryModalProps) {
  useAppLanguage()
  const [untouched] = useState<ReportValues>({ ...initialValues, phone: '', message: '' })
  const [values, setValues] = useState(untouched)
  const [fault, setFault] = useState<string | null>(null)
  const { isSending, outcome, send } = useInquiry(() => setValues(untouched))
  const isTyped = JSON.stringify(values) !== JSON.stringify(untouched)
  useHeldWindow(isTyped)
  const feedback: Feedback | null = fault
    ? { tone: 'error', text: translate(fault) }
    : outcome && {
        tone: outcome.delivered ? 'success' : 'error',
        text: translate(
          outcome.message || '문의 메일을 보내지 못했습니다. 잠시 후 다시 시도해 주세요.',
        ),
      }

  function submit() {
    const found = findReportFault(values)
    setFault(found)
    if (!found) void send(toReportInquiry(values, presentation.submitMessagePrefix))
  }

  const control = (name: keyof ReportValues) => ({
    className: inputClassName(),
    value: values[name],
    // A delivery empties the form, and would take along what was typed meanwhile.
    readOnly: isSending,
    onChange: ({ target }: ChangeEvent<{ value: string }>) =>
      setValues({ ...values, [name]: target.value }),
  })

  return (
    <ModalPanel
      titleId={TITLE_ID}
      width="columns"
      state={use(DialogMotionContext)}
      className="qv-inquiry"
      hasBlurredBackdrop
      onDismiss={() => isTyped || onClose()}
    >
      <Advice contextNote={presentation.contextNote} />
      <Form className="qv-inquiry-form" onSubmit={submit}>
        <DialogHeader
          id="inquiry-form"
          eyebrow="Contact desk"
          title={translate('문의 내용을 작성해 주세요')}
        />
        <InquiryFeedback feedback={feedback} />
        <DialogBody>
          <fieldset
            id="inquiry-contact-fields"
            className="app-field-row"
            aria-label={translate('연락처 정보')}
          >
            <InquiryField icon={Building2} label={translate('회사 또는 팀 이름')}>
              <input
                {...control('companyName')}
                required
                maxLength={120}
                placeholder={translate('예: Quorvane 운영팀')}
              />
            </InquiryField>
            <InquiryField icon={User} label={translate('담당자 이름')}>
              <input
                {...control('contactName')}
                required
                maxLength={80}
                placeholder={translate('예: 홍길동')}
              />
            </InquiryField>
            <InquiryField icon={Mail} label={translate('회신받을 이메일')}>
              <input
                {...control('email')}
                type="email"
                required
                maxLength={120}
                placeholder="name@company.example"
              />
            </InquiryField>
            <InquiryField icon={Phone} label={translate('연락처')} optional={translate('선택')}>
              <input
                {...control('phone')}
                type="tel"
                maxLength={40}
                placeholder={translate('예: 010-1234-5678')}
              />
            </InquiryField>
          </fieldset>
          <InquiryField icon={MessageSquareText} label={translate('문의 내용')}>
            <textarea
              {...control('message')}
              className={inputClassName('md', 'app-textarea')}
              required
              maxLength={4000}
              placeholder={translate(
                '예: 문서에서 저장을 누르면 저장이 끝나지 않습니다. 같은 순서로 두 번 재현했습니다.',
              )}
            />
          </InquiryField>
        </DialogBody>
        <div className="qv-inquiry-footer">
          <p className="qv-inquiry-note">
            <Mail />
            <span>
              {translate('입력한 이메일로 회신드립니다.')} <br />
              {translate('문의 범위와 일정이 정해져 있다면 함께 적어 주세요.')}
            </span>
          </p>
          <Button
            type="submit"
            kind="primary"
            size="md"
            icon={isSending ? LoaderCircle : ArrowRight}
            isIconLast={!isSending}
            busy={isSending}
            busyText={translate('전달 중...')}
          >
            {translate('문의 메일 보내기')}
          </Button>
        </div>
      </Form>
      {/* Last, so that the focus begins at the first field. */}
      <DialogCloseButton label={translate('문의 화면 닫기')} onClick={onClose} />
    </ModalPanel>
  )
}

function Advice({ contextNote }: { readonly contextNote: string }) {
  useAppLanguage()
  const checkpoints = [
    translate('발생한 화면과 작업'),
    translate('오류 메시지 또는 캡처'),
    translate('재현 가능한 순서'),
  ]
  return (
    <div className="qv-inquiry-side">
      <div>
        <h2 id={TITLE_ID}>{translate('오류 문의')}</h2>
        <p>{translate('오류나 평소와 다른 동작을 알려주세요. 화면 정보와 함께 확인하겠습니다.')}</p>
      </div>
      <Banner>{contextNote}</Banner>
      <div className="qv-inquiry-points">
        <strong>{translate('문의에 포함하면 좋은 내용')}</strong>
        <ul>
          {checkpoints.map((checkpoint) => (
            <li key={checkpoint}>
              <Check />
              {checkpoint}
            </li>
          ))}
        </ul>
      </div>
      <p className="qv-inquiry-reply">{translate('입력한 이메일로 안내드립니다')}</p>
    </div>
  )
}
