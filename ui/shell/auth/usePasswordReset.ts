import { useEffect, useState } from 'react'
import type { PasswordResetBody } from '../../../contract/api/account.ts'
import {
  requestPasswordResetEmailVerificationCode,
  verifyPasswordResetEmailVerificationCode,
} from '../../core/api/account.ts'
import { isEmailAddress } from '../../core/emailAddress.ts'
import { errorText } from '../../core/errorText.ts'
import { translate } from '../../core/language/translate.ts'
import type { PasswordResetValues } from './PasswordResetForm.tsx'
import { useEmailCode } from './useEmailCode.ts'

const NO_SECRETS = { emailVerificationCode: '', newPassword: '', newPasswordConfirm: '' }

/** The contents of the reset form, and what its buttons do. */
export function usePasswordReset(
  initialEmail: string,
  setError: (text: string) => void,
  onReset: (reset: PasswordResetBody) => Promise<boolean>,
  onDone: (username: string) => void,
) {
  const [values, setValues] = useState<PasswordResetValues>(() => ({
    username: initialEmail,
    ...NO_SECRETS,
  }))
  const [step, setStep] = useState<'proving' | 'verifying' | 'verified'>('proving')
  const code = useEmailCode(requestPasswordResetEmailVerificationCode)

  useEffect(() => {
    if (!initialEmail) return
    setValues((form) => (form.username ? form : { ...form, username: initialEmail }))
  }, [initialEmail])

  const startOver = (username: string) => {
    setValues({ username, ...NO_SECRETS })
    setStep('proving')
    code.settle('')
  }
  const readEmail = (): string | null => {
    setError('')
    const email = values.username.trim().toLowerCase()
    if (isEmailAddress(email)) return email
    setError(translate('이메일 형식으로 입력해 주세요.'))
    return null
  }

  return {
    values,
    code,
    isVerifying: step === 'verifying',
    isVerified: step === 'verified',
    onChange: (change: Partial<PasswordResetValues>) => {
      if (change.username === undefined) setValues({ ...values, ...change })
      else startOver(change.username)
    },
    onSendCode: async () => {
      const email = readEmail()
      if (!email) return
      try {
        await code.send(email)
      } catch (failure) {
        setError(errorText(failure, translate('인증 코드 발송에 실패했습니다.')))
      }
    },
    onVerify: async () => {
      const email = readEmail()
      const emailVerificationCode = values.emailVerificationCode.trim()
      if (!email) return
      if (emailVerificationCode.length !== 6) {
        setError(translate('이메일 인증 코드는 6자리로 입력해 주세요.'))
        return
      }
      setStep('verifying')
      try {
        await verifyPasswordResetEmailVerificationCode({ username: email, emailVerificationCode })
        setStep('verified')
        code.settle(translate('인증이 완료되었습니다. 새 비밀번호를 입력해 주세요.'))
      } catch (failure) {
        setStep('proving')
        setError(errorText(failure, translate('인증 코드 확인에 실패했습니다.')))
      }
    },
    onSubmit: async () => {
      setError('')
      if (step !== 'verified') {
        setError(translate('이메일 인증을 먼저 완료해 주세요.'))
        return
      }
      if (values.newPassword !== values.newPasswordConfirm) {
        setError(translate('새 비밀번호 확인이 일치하지 않습니다.'))
        return
      }
      const username = values.username.trim()
      const isDone = await onReset({
        username: username.toLowerCase(),
        emailVerificationCode: values.emailVerificationCode.trim(),
        newPassword: values.newPassword,
      })
      // Done or refused, the code is of no further use, and the form must not stay locked on it.
      startOver(values.username)
      if (isDone) onDone(username)
    },
  }
}
