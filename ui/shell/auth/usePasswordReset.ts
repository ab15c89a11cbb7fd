import { useEffect, useState } from 'react'
import type { PasswordResetBody } from '../../../contract/api/account.ts'
import {
  requestPasswordResetEmailVerificationCode,
  verifyPasswordResetEmailVerificationCode,
} from '../../core/api/account.ts'
import { isEmailAddress } from '../../core/emailAddress.ts'
import { translate } from '../../core/language/translate.ts'
import type { PasswordResetValues } from './PasswordResetForm.tsx'
import { failureProblem, type Problem, problemIn } from './problem.ts'
import { useEmailCode } from './useEmailCode.ts'

const NO_SECRETS = { emailVerificationCode: '', newPassword: '', newPasswordConfirm: '' }

interface PasswordResetOptions {
  readonly initialEmail: string
  /** Why the backend turned the new password down. */
  readonly refusal: Problem | null
  readonly onRefusalOutdated: () => void
  readonly setProblem: (problem: Problem | null) => void
  readonly onReset: (reset: PasswordResetBody) => Promise<boolean>
  readonly onDone: (username: string) => void
}

/** The contents of the reset form, and what its buttons do. */
export function usePasswordReset({
  initialEmail,
  refusal,
  onRefusalOutdated,
  setProblem,
  onReset,
  onDone,
}: PasswordResetOptions) {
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
  // The form must not stay locked on a code that no longer proves anything.
  if (step === 'verified' && refusal?.field === 'code') startOver(values.username)

  const readEmail = (): string | null => {
    setProblem(null)
    const email = values.username.trim().toLowerCase()
    if (isEmailAddress(email)) {
      onRefusalOutdated()
      return email
    }
    setProblem(problemIn('email', translate('이메일 형식으로 입력해 주세요.')))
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
        setProblem(failureProblem(failure, translate('인증 코드 발송에 실패했습니다.')))
      }
    },
    onVerify: async () => {
      const email = readEmail()
      const emailVerificationCode = values.emailVerificationCode.trim()
      if (!email) return
      if (emailVerificationCode.length !== 6) {
        setProblem(problemIn('code', translate('이메일 인증 코드는 6자리로 입력해 주세요.')))
        return
      }
      setStep('verifying')
      try {
        await verifyPasswordResetEmailVerificationCode({ username: email, emailVerificationCode })
        setStep('verified')
        code.settle(translate('인증이 완료되었습니다. 새 비밀번호를 입력해 주세요.'))
      } catch (failure) {
        setStep('proving')
        setProblem(failureProblem(failure, translate('인증 코드 확인에 실패했습니다.')))
      }
    },
    onSubmit: async () => {
      setProblem(null)
      if (step !== 'verified') {
        setProblem(problemIn('code', translate('이메일 인증을 먼저 완료해 주세요.')))
        return
      }
      if (values.newPassword !== values.newPasswordConfirm) {
        setProblem(problemIn('passwordConfirm', translate('새 비밀번호 확인이 일치하지 않습니다.')))
        return
      }
      const username = values.username.trim()
      const isDone = await onReset({
        username: username.toLowerCase(),
        emailVerificationCode: values.emailVerificationCode.trim(),
        newPassword: values.newPassword,
      })
      if (!isDone) return
      startOver(values.username)
      onDone(username)
    },
  }
}
