import type { RegistrationBody, SignupConsentBody } from '../../../contract/api/account.ts'
import { Button } from '../../core/components/Button.tsx'
import { StatusLine } from '../../core/components/StatusLine.tsx'
import { TextField } from '../../core/components/TextField.tsx'
import { isEmailAddress } from '../../core/emailAddress.ts'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { AuthForm, type AuthFormProps } from './AuthForm.tsx'
import { AuthMessages } from './AuthMessages.tsx'
import { ConsentChoices } from './ConsentChoices.tsx'
import { CodeField, PasswordField, SendCodeButton } from './fields.tsx'
import { type Problem, problemIn } from './problem.ts'
import type { EmailCode } from './useEmailCode.ts'

export interface RegistrationValues extends SignupConsentBody {
  readonly username: string
  readonly emailVerificationCode: string
  readonly displayName: string
  readonly password: string
  readonly passwordConfirm: string
  readonly personalWorkspaceName: string
}

interface RegisterFormProps extends Omit<AuthFormProps, 'notice'> {
  readonly values: RegistrationValues
  readonly code: EmailCode
  readonly codeProblem: Problem | null
  readonly onChange: (values: RegistrationValues) => void
  readonly onSendCode: () => void
  readonly onSubmit: () => void
}

export function RegisterForm({
  values,
  code,
  codeProblem,
  isSubmitting,
  problem,
  onChange,
  onSendCode,
  onSubmit,
}: RegisterFormProps) {
  useAppLanguage()
  const change = (change: Partial<RegistrationValues>) => onChange({ ...values, ...change })
  return (
    <AuthForm problem={problem ?? codeProblem} onSubmit={onSubmit}>
      <TextField
        size="lg"
        label={translate('이름')}
        autoComplete="name"
        placeholder={translate('홍길동')}
        value={values.displayName}
        onChange={(displayName) => change({ displayName })}
      />
      <TextField
        size="lg"
        label={translate('이메일')}
        type="email"
        autoComplete="email"
        placeholder="name@company.com"
        readOnly={code.isSending}
        isInvalid={(problem ?? codeProblem)?.field === 'email'}
        value={values.username}
        onChange={(username) => change({ username, emailVerificationCode: '' })}
      />
      <SendCodeButton
        code={code}
        disabled={isSubmitting || values.username.trim() === ''}
        onClick={onSendCode}
      />
      <StatusLine>{code.status}</StatusLine>
      <AuthMessages problem={codeProblem} isBusy={code.isSending} />
      <CodeField
        hint={translate('이메일 입력 후 인증 코드를 받아 10분 안에 입력해 주세요.')}
        isInvalid={problem?.field === 'code'}
        value={values.emailVerificationCode}
        onChange={(emailVerificationCode) => change({ emailVerificationCode })}
      />
      <PasswordField
        label={translate('비밀번호')}
        placeholder={translate('8자 이상')}
        isInvalid={problem?.field === 'password'}
        value={values.password}
        onChange={(password) => change({ password })}
      />
      <PasswordField
        label={translate('비밀번호 확인')}
        placeholder={translate('비밀번호 다시 입력')}
        isInvalid={problem?.field === 'passwordConfirm'}
        value={values.passwordConfirm}
        onChange={(passwordConfirm) => change({ passwordConfirm })}
      />
      <TextField
        size="lg"
        label={translate('개인 워크스페이스 이름')}
        placeholder={translate('나의 API 문서')}
        maxLength={120}
        hint={translate('가입이 끝나면 개인 워크스페이스와 시작용 샘플 공간이 함께 준비됩니다.')}
        isInvalid={problem?.field === 'workspaceName'}
        value={values.personalWorkspaceName}
        onChange={(personalWorkspaceName) => change({ personalWorkspaceName })}
      />
      <ConsentChoices consent={values} invalidField={problem?.field} onChange={change} />
      <AuthMessages problem={problem} isBusy={isSubmitting} />
      <Button
        kind="primary"
        size="lg"
        block
        type="submit"
        busy={isSubmitting}
        busyText={translate('가입 중...')}
      >
        {translate('무료로 가입하기')}
      </Button>
    </AuthForm>
  )
}

/** The first thing that keeps the account from being created, or nothing. */
export function checkRegistration(values: RegistrationValues): Problem | null {
  if (values.password !== values.passwordConfirm) {
    return problemIn('passwordConfirm', translate('비밀번호 확인이 일치하지 않습니다.'))
  }
  if (!isEmailAddress(values.username.trim()))
    return problemIn('email', translate('이메일 형식으로 입력해 주세요.'))
  if (values.emailVerificationCode.trim().length !== 6) {
    return problemIn('code', translate('이메일 인증 코드는 6자리로 입력해 주세요.'))
  }
  if (!values.personalWorkspaceName.trim()) {
    return problemIn('workspaceName', translate('개인 워크스페이스 이름을 입력해 주세요.'))
  }
  if (!values.termsOfServiceAgreed)
    return problemIn('terms', translate('이용약관에 동의해 주세요.'))
  return values.privacyPolicyAgreed
    ? null
    : problemIn('privacy', translate('개인정보 수집·이용에 동의해 주세요.'))
}

export function toRegistration(values: RegistrationValues): RegistrationBody {
  return {
    username: values.username.trim().toLowerCase(),
    displayName: values.displayName.trim(),
    password: values.password,
    emailVerificationCode: values.emailVerificationCode.trim(),
    termsOfServiceAgreed: values.termsOfServiceAgreed,
    privacyPolicyAgreed: values.privacyPolicyAgreed,
    onboarding: {
      personalWorkspaceName: values.personalWorkspaceName.trim(),
      createTeamWorkspace: false,
      teamWorkspaceName: '',
      teamXmlEnabled: false,
    },
  }
}
