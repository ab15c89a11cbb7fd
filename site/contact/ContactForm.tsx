import { ArrowRight, Mail } from 'lucide-react'
import { type ChangeEvent, useEffect, useId, useRef, useState } from 'react'
import type { ContactInquiryAnswer } from '../../contract/api/site.ts'
import type { AppLanguage } from '../../contract/desktop.ts'
import { ButtonLabel } from '../../ui/core/components/Button.tsx'
import { inputClassName } from '../../ui/core/components/Field.tsx'
import { Form } from '../../ui/core/components/Form.tsx'
import { SelectField } from '../../ui/core/components/SelectField.tsx'
import { Spinner } from '../../ui/core/components/Spinner.tsx'
import { useUnsaved } from '../../ui/core/dialogs/unsavedWork.ts'
import { toSourceText } from '../../ui/core/language/translate.ts'
import { BUSINESS_INFO } from '../../ui/core/settings/businessInfo.ts'
import { createSiteTranslator } from '../language/siteTranslator.ts'
import { type Feedback, InquiryFeedback } from './InquiryFeedback.tsx'
import { InquiryField } from './InquiryField.tsx'
import {
  CONTACT_TOPICS,
  type ContactFormValues,
  EMPTY_CONTACT_FORM,
  findContactFault,
  toContactInquiry,
} from './inquiry.ts'
import { useInquiry } from './useInquiry.ts'
import './ContactForm.css'

type TextName = Exclude<keyof ContactFormValues, 'topic'>

export function ContactForm({ language }: { readonly language: AppLanguage }) {
  const t = createSiteTranslator(language)
  const { customerEmail } = BUSINESS_INFO
  return (
    <section id="contact" className="qv-plain-contact qv-section" tabIndex={-1}>
      <div className="qv-shell qv-split">
        <header className="qv-plain-contact-intro qv-heading">
          <p className="qv-eyebrow">CONTACT</p>
          <h2>{t('서비스 문의')}</h2>
          <p className="qv-lead">
            {t(
              '도입이 궁금하거나 사용 중 문제가 있으면 알려주세요. 입력하신 이메일로 답변드립니다.',
            )}
          </p>
          {customerEmail && (
            <a className="qv-link" href={`mailto:${customerEmail}`}>
              <Mail />
              {customerEmail}
            </a>
          )}
        </header>
        <Fields language={language} />
      </div>
    </section>
  )
}

function Fields({ language }: { readonly language: AppLanguage }) {
  const t = createSiteTranslator(language)
  const id = useId()
  const submitButton = useRef<HTMLButtonElement>(null)
  const [values, setValues] = useState(EMPTY_CONTACT_FORM)
  const [fault, setFault] = useState<ReturnType<typeof findContactFault>>(null)
  const { isSending, outcome, send, forgetOutcome } = useInquiry(() =>
    setValues(EMPTY_CONTACT_FORM),
  )
  useUnsaved(values.message.trim() !== '', 'session')
  const feedback: Feedback | null = fault
    ? { tone: 'error', text: t(fault.text) }
    : outcome && describeOutcome(outcome, language)

  // The written page can be typed into before its script has come.
  useEffect(() => {
    const typed = new FormData(submitButton.current?.form ?? undefined)
    const text = (name: string) => String(typed.get(name) ?? '')
    setValues({
      name: text('name'),
      email: text('email'),
      company: text('organization'),
      topic: text('topic') === 'error' ? 'error' : 'service',
      message: text('message'),
    })
  }, [])

  function change(update: Partial<ContactFormValues>) {
    setValues({ ...values, ...update })
    if (fault && fault.field in update) setFault(null)
    if (outcome?.delivered) forgetOutcome()
  }

  function submit() {
    if (isSending) return
    const found = findContactFault(values)
    setFault(found)
    forgetOutcome()
    if (found) return document.getElementById(`${id}-${found.field}`)?.focus()
    // The fields are about to be disabled, and would drop the focus.
    submitButton.current?.focus()
    void send(toContactInquiry(values, t))
  }

  const control = (name: TextName) => ({
    id: `${id}-${name}`,
    name,
    className: inputClassName('xl'),
    value: values[name],
    onChange: ({ target }: ChangeEvent<{ value: string }>) => change({ [name]: target.value }),
    ...(fault?.field === name && { 'aria-invalid': true, 'aria-describedby': `${id}-feedback` }),
  })
  const [idle, busy] = [t('문의 메일 보내기'), t('보내는 중')]

  return (
    // Without a script the method keeps what was typed out of the address.
    <Form
      method="dialog"
      className="qv-plain-contact-form"
      aria-label={t('메일 문의')}
      aria-busy={isSending}
      onSubmit={submit}
    >
      <fieldset disabled={isSending}>
        <InquiryField label={t('이름')}>
          <input
            {...control('name')}
            required
            maxLength={80}
            autoComplete="name"
            placeholder={t('이름을 입력해 주세요')}
          />
        </InquiryField>
        <InquiryField label={t('회신받을 이메일')}>
          <input
            {...control('email')}
            type="email"
            required
            maxLength={120}
            autoComplete="email"
            autoCapitalize="none"
            placeholder="name@company.example"
          />
        </InquiryField>
        <InquiryField label={t('회사 또는 팀 이름')} optional={t('선택')}>
          <input
            {...control('company')}
            name="organization"
            maxLength={120}
            autoComplete="organization"
            placeholder={t('회사 또는 팀 이름')}
          />
        </InquiryField>
        <SelectField
          label={t('문의 유형')}
          name="topic"
          size="xl"
          options={(['service', 'error'] as const).map((value) => ({
            value,
            label: t(CONTACT_TOPICS[value].label),
          }))}
          value={values.topic}
          onChange={(topic) => change({ topic })}
        />
        <InquiryField label={t('문의 내용')} isWide>
          <textarea
            {...control('message')}
            className={inputClassName('xl', 'app-textarea')}
            required
            rows={6}
            placeholder={t('궁금한 점이나 도움이 필요한 내용을 알려주세요.')}
          />
        </InquiryField>
      </fieldset>
      <div className="qv-contact-end">
        <p>
          {t('문의 응대를 위해 입력하신 정보를 사용합니다.')} <br />
          <a className="qv-link" href="/legal/privacy" target="_blank" rel="noreferrer">
            {t('개인정보처리방침')}
          </a>
        </p>
        <button
          ref={submitButton}
          type="submit"
          className="qv-button qv-button-accent"
          aria-disabled={isSending || undefined}
        >
          <ButtonLabel other={isSending ? idle : busy}>{isSending ? busy : idle}</ButtonLabel>
          {isSending ? <Spinner /> : <ArrowRight />}
        </button>
      </div>
      <InquiryFeedback id={`${id}-feedback`} size="lg" feedback={feedback} />
    </Form>
  )
}

/** The server speaks Korean only, and the site knows few of its sentences in English. */
function describeOutcome(
  { delivered, message }: ContactInquiryAnswer,
  language: AppLanguage,
): Feedback {
  const t = createSiteTranslator(language)
  const own = delivered
    ? t('문의가 접수되었습니다. 입력하신 이메일로 답변드리겠습니다.')
    : t('문의를 접수하지 못했습니다. 잠시 후 다시 시도해 주세요.')
  const korean = toSourceText(message)
  const told = t(korean)
  const isTranslated = language === 'ko' || told !== korean
  return { tone: delivered ? 'success' : 'error', text: (isTranslated && told) || own }
}
