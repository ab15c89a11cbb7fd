import {
  ArrowRight,
  Building2,
  Check,
  LoaderCircle,
  Mail,
  MessageSquareText,
  Phone,
  User,
  Users,
} from 'lucide-react'
import { type ChangeEvent, use, useState } from 'react'
import { Badge } from '../../ui/core/components/Badge.tsx'
import { Banner } from '../../ui/core/components/Banner.tsx'
import { Button } from '../../ui/core/components/Button.tsx'
import { ChoiceCard } from '../../ui/core/components/ChoiceCard.tsx'
import { inputClassName } from '../../ui/core/components/Field.tsx'
import { Form } from '../../ui/core/components/Form.tsx'
import { DialogMotionContext } from '../../ui/core/dialogs/DialogPortal.tsx'
import { DialogBody, DialogCloseButton, DialogHeader } from '../../ui/core/dialogs/dialogParts.tsx'
import { ModalPanel } from '../../ui/core/dialogs/ModalPanel.tsx'
import { useUnsaved } from '../../ui/core/dialogs/unsavedWork.ts'
import { translate } from '../../ui/core/language/translate.ts'
import { useAppLanguage } from '../../ui/core/language/useAppLanguage.ts'
import { type Feedback, InquiryFeedback } from './InquiryFeedback.tsx'
import { InquiryField } from './InquiryField.tsx'
import {
  createInquiryForm,
  DEFAULT_INQUIRY_KINDS,
  findInquiryFault,
  INQUIRY_KINDS,
  type InquiryFormValues,
  type InquiryKind,
  type InquiryPresentation,
  toInquiry,
} from './inquiry.ts'
import { useInquiry } from './useInquiry.ts'
import './InquiryModal.css'

export interface InquiryModalProps {
  readonly initialKind: InquiryKind
  /** With several the user chooses. */
  readonly availableKinds?: readonly InquiryKind[]
  readonly initialValues?: Parameters<typeof createInquiryForm>[1]
  readonly presentation?: InquiryPresentation
  readonly onClose: () => void
}

const TITLE_ID = 'landing-inquiry-title'

/** Mounted while it is open. */
export function InquiryModal({
  initialKind,
  availableKinds = DEFAULT_INQUIRY_KINDS,
  initialValues,
  presentation = {},
  onClose,
}: InquiryModalProps) {
  useAppLanguage()
  const [untouched] = useState(() => createInquiryForm(initialKind, initialValues))
  const [values, setValues] = useState(untouched)
  const [fault, setFault] = useState<string | null>(null)
  const { inquiryKind } = values
  const { isSending, outcome, send } = useInquiry(() => setValues({ ...untouched, inquiryKind }))
  const isTyped = JSON.stringify(values) !== JSON.stringify({ ...untouched, inquiryKind })
  useUnsaved(isTyped, 'session')
  const texts = { ...INQUIRY_KINDS[inquiryKind], ...presentation }
  const feedback: Feedback | null = fault
    ? { tone: 'error', text: translate(fault) }
    : outcome && {
        tone: outcome.delivered ? 'success' : 'error',
        text: translate(
          outcome.message || '문의 메일을 보내지 못했습니다. 잠시 후 다시 시도해 주세요.',
        ),
      }

  function submit() {
    const found = findInquiryFault(values)
    setFault(found)
    if (!found) void send(toInquiry(values, presentation.submitMessagePrefix))
  }

  const control = (name: Exclude<keyof InquiryFormValues, 'inquiryKind'>) => ({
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
      <Advice texts={texts} />
      <Form className="qv-inquiry-form" onSubmit={submit}>
        <DialogHeader
          id="inquiry-form"
          eyebrow="Contact desk"
          title={translate('문의 내용을 작성해 주세요')}
        />
        <InquiryFeedback feedback={feedback} />
        <DialogBody>
          {availableKinds.length > 1 && (
            <fieldset className="app-field-row">
              <legend>{translate('어떤 도움이 필요하신가요?')}</legend>
              {availableKinds.map((kind) => (
                <ChoiceCard
                  key={kind}
                  title={translate(INQUIRY_KINDS[kind].title)}
                  description={translate(INQUIRY_KINDS[kind].description)}
                  isChosen={kind === inquiryKind}
                  onSelect={() => setValues({ ...values, inquiryKind: kind })}
                />
              ))}
            </fieldset>
          )}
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
            {inquiryKind !== 'error-report' && (
              <InquiryField
                icon={Users}
                label={translate('예상 사용자 수 또는 도입 규모')}
                optional={translate('선택')}
              >
                <input
                  {...control('teamSize')}
                  maxLength={80}
                  placeholder={translate('예: 40명 / 3개 부서 / 워크스페이스 6개')}
                />
              </InquiryField>
            )}
          </fieldset>
          <InquiryField icon={MessageSquareText} label={translate('문의 내용')}>
            <textarea
              {...control('message')}
              className={inputClassName('md', 'app-textarea')}
              required
              placeholder={translate(texts.messagePlaceholder)}
            />
          </InquiryField>
        </DialogBody>
        <div className="qv-inquiry-footer">
          <p className="qv-inquiry-note">
            <Mail />
            <span>{texts.footerNote.map((line) => translate(line)).join('\n')}</span>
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
            {translate(texts.submitButtonLabel)}
          </Button>
        </div>
      </Form>
      {/* Last, so that the focus begins at the first field. */}
      <DialogCloseButton label={translate('문의 화면 닫기')} onClick={onClose} />
    </ModalPanel>
  )
}

function Advice({
  texts,
}: {
  readonly texts: (typeof INQUIRY_KINDS)[InquiryKind] & InquiryPresentation
}) {
  useAppLanguage()
  const { eyebrow, title, contextNote } = texts
  return (
    <div className="qv-inquiry-side">
      <div>
        {eyebrow !== title && <Badge>{translate(eyebrow)}</Badge>}
        <h2 id={TITLE_ID}>{translate(title)}</h2>
        <p>{translate(texts.description)}</p>
      </div>
      {contextNote && <Banner>{contextNote}</Banner>}
      <div className="qv-inquiry-points">
        <strong>{translate(texts.checkpointsLabel)}</strong>
        <ul>
          {texts.checkpoints.map((checkpoint) => (
            <li key={checkpoint}>
              <Check />
              {translate(checkpoint)}
            </li>
          ))}
        </ul>
      </div>
      <div className="qv-inquiry-reply">
        <p>{translate('입력한 이메일로 안내드립니다')}</p>
        {texts.nextSteps && <p>{translate(texts.nextSteps)}</p>}
      </div>
    </div>
  )
}
