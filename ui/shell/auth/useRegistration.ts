/*
 * Keeps the state of the sign-up form and returns the values, the helper for the emailed code and
 * the three handlers that its view needs. Problems take two paths: those of the code request stay
 * here in codeProblem, while those of the whole form go to the caller through setProblem. A submit
 * has to pass checkRegistration before onRegister gets the converted values.
 */
import { useEffect, useState } from 'react'
import type { RegistrationBody } from '../../../contract/api/account.ts'
import { requestRegistrationEmailVerificationCode } from '../../core/api/account.ts'
import { isEmailAddress } from '../../core/emailAddress.ts'
import { translate } from '../../core/language/translate.ts'
import { failureProblem, type Problem, problemIn } from './problem.ts'
import { checkRegistration, type RegistrationValues, toRegistration } from './RegisterForm.tsx'
import { useEmailCode } from './useEmailCode.ts'

/** The contents of the sign-up form, and what its buttons do. */
export function useRegistration(
  initialEmail: string,
  setProblem: (problem: Problem | null) => void,
  onRegister: (registration: RegistrationBody) => Promise<unknown>,
) {
  const [values, setValues] = useState<RegistrationValues>(() => ({
    username: initialEmail,
    emailVerificationCode: '',
    displayName: '',
    password: '',
    passwordConfirm: '',
    personalWorkspaceName: '',
    termsOfServiceAgreed: false,
    privacyPolicyAgreed: false,
  }))
  const [codeProblem, setCodeProblem] = useState<Problem | null>(null)
  const code = useEmailCode(requestRegistrationEmailVerificationCode)

  useEffect(() => {
    if (!initialEmail) return
    // An address that arrives after the first render fills the field only while it is empty, so
    // typed text is kept. Returning the same form object leaves the state unchanged.
    setValues((form) => (form.username ? form : { ...form, username: initialEmail }))
  }, [initialEmail])

  return {
    values,
    code,
    codeProblem,
    onChange: (next: RegistrationValues) => {
      // Edits to the other fields leave the code and its problem as they are.
      if (next.username !== values.username) {
        code.settle('')
        setCodeProblem(null)
      }
      setValues(next)
    },
    onSendCode: async () => {
      setProblem(null)
      setCodeProblem(null)
      const email = values.username.trim().toLowerCase()
      if (!isEmailAddress(email)) {
        setCodeProblem(problemIn('email', translate('이메일 형식으로 입력해 주세요.')))
        return
      }
      try {
        await code.send(email)
      } catch (failure) {
        code.settle('')
        setCodeProblem(failureProblem(failure, translate('인증 코드 발송에 실패했습니다.')))
      }
    },
    onSubmit: () => {
      const problem = checkRegistration(values)
      // Set even when it is null, which clears the problem of an earlier attempt.
      setProblem(problem)
      if (!problem) void onRegister(toRegistration(values))
    },
  }
}
