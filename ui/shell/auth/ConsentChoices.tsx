import type { SignupConsentBody } from '../../../contract/api/account.ts'
import type { LegalDocumentId } from '../../../contract/routes/paths.ts'
import { Checkbox } from '../../core/components/Checkbox.tsx'
import { TranslatedText } from '../../core/language/TranslatedText.tsx'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { withinSentence } from '../../core/language/withinSentence.ts'
import { legalPageUrl } from '../../core/routes/siteUrls.ts'
import type { AuthField } from './problem.ts'
import './signIn.css'

/** The two consents that every new account needs. */
export function ConsentChoices({
  consent,
  invalidField,
  onChange,
}: {
  readonly consent: SignupConsentBody
  readonly invalidField?: AuthField | null
  readonly onChange: (consent: SignupConsentBody) => void
}) {
  useAppLanguage()
  return (
    <div className="auth-consents">
      <Checkbox
        label={<ConsentCaption subject={translate('이용약관')} />}
        aria-invalid={invalidField === 'terms'}
        checked={consent.termsOfServiceAgreed}
        onChange={(termsOfServiceAgreed) => onChange({ ...consent, termsOfServiceAgreed })}
      />
      <LegalLink id="terms">{translate('이용약관 보기')}</LegalLink>
      <Checkbox
        label={<ConsentCaption subject={translate('개인정보 수집·이용 및 개인정보처리방침')} />}
        aria-invalid={invalidField === 'privacy'}
        checked={consent.privacyPolicyAgreed}
        onChange={(privacyPolicyAgreed) => onChange({ ...consent, privacyPolicyAgreed })}
      />
      <LegalLink id="privacy">{translate('개인정보 수집·이용 안내 보기')}</LegalLink>
      <LegalLink id="privacy">{translate('개인정보처리방침 보기')}</LegalLink>
    </div>
  )
}

function ConsentCaption({ subject }: { readonly subject: string }) {
  useAppLanguage()
  return (
    <>
      <TranslatedText
        text="{0}에 동의합니다."
        elements={{ 0: <strong>{withinSentence(subject)}</strong> }}
      />{' '}
      <span className="auth-muted">{translate('(필수)')}</span>
    </>
  )
}

/** Opens beside the form, so that nothing typed is lost. */
export function LegalLink({
  id,
  children,
}: {
  readonly id: LegalDocumentId
  readonly children: string
}) {
  return (
    <a className="auth-link" href={legalPageUrl(id)} target="_blank" rel="noreferrer">
      {children}
    </a>
  )
}
