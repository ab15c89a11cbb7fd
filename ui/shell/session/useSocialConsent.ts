import { useRef, useState } from 'react'
import type { SignupConsentBody } from '../../../contract/api/account.ts'
import {
  completeGoogleSocialSignupConsent,
  completeNaverSocialSignupConsent,
} from '../../core/api/account.ts'
import { errorText } from '../../core/errorText.ts'
import { translate } from '../../core/language/translate.ts'
import {
  clearSocialConsentRequiredParam,
  readSocialConsentRequiredParam,
  type SocialProvider,
} from '../../core/session/socialProviders.ts'

const NOTHING_AGREED: SignupConsentBody = {
  termsOfServiceAgreed: false,
  privacyPolicyAgreed: false,
}

interface SocialConsentOptions {
  readonly isDemoMode: boolean
  readonly onStart: () => void
  readonly onSignedIn: () => void
}

export type SocialConsent = ReturnType<typeof useSocialConsent>

/** A social sign-up that waits for the two required consents. */
export function useSocialConsent({ isDemoMode, onStart, onSignedIn }: SocialConsentOptions) {
  const [provider, setProvider] = useState<SocialProvider | null>(() =>
    isDemoMode ? null : readSocialConsentRequiredParam(window.location),
  )
  const [consent, setConsent] = useState(NOTHING_AGREED)
  const [error, setError] = useState('')
  const isSubmitting = useRef(false)

  const close = () => {
    setProvider(null)
    setConsent(NOTHING_AGREED)
    setError('')
    clearSocialConsentRequiredParam()
  }

  const submit = async () => {
    if (isSubmitting.current || !provider) return
    const missing = missingConsent(consent)
    if (missing) {
      setError(missing)
      return
    }
    isSubmitting.current = true
    setError('')
    onStart()
    try {
      const complete =
        provider === 'google' ? completeGoogleSocialSignupConsent : completeNaverSocialSignupConsent
      await complete(consent)
      onSignedIn()
      close()
    } catch (failure) {
      setError(errorText(failure, translate('소셜 가입 동의 처리에 실패했습니다.')))
    } finally {
      isSubmitting.current = false
    }
  }

  return {
    provider,
    consent,
    error,
    change: (next: SignupConsentBody) => {
      setError('')
      setConsent(next)
    },
    close,
    submit,
  }
}

function missingConsent(consent: SignupConsentBody): string | null {
  if (!consent.termsOfServiceAgreed) return translate('이용약관에 동의한 뒤 계속해 주세요.')
  if (!consent.privacyPolicyAgreed) {
    return translate('개인정보 수집·이용에 동의한 뒤 계속해 주세요.')
  }
  return null
}
