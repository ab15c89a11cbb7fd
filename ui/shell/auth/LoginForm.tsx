import type { LoginBody } from '../../../contract/api/account.ts'
import { Button } from '../../core/components/Button.tsx'
import { TextField } from '../../core/components/TextField.tsx'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { AuthForm, type AuthFormProps } from './AuthForm.tsx'
import { AuthMessages } from './AuthMessages.tsx'
import { PasswordField } from './fields.tsx'
import { GoogleMark } from './GoogleMark.tsx'
import { type Problem, problemIn } from './problem.ts'
import './signIn.css'

interface LoginFormProps extends AuthFormProps {
  readonly values: LoginBody
  readonly onChange: (values: LoginBody) => void
  readonly onSubmit: () => void
  readonly onGoogleLogin: () => void
  readonly onForgotPassword: () => void
}

export function LoginForm({
  values,
  isSubmitting,
  problem,
  notice,
  onChange,
  onSubmit,
  onGoogleLogin,
  onForgotPassword,
}: LoginFormProps) {
  useAppLanguage()
  return (
    <AuthForm problem={problem} onSubmit={onSubmit}>
      <Button size="lg" block busy={isSubmitting} onClick={onGoogleLogin}>
        <GoogleMark />
        {translate('Google로 계속')}
      </Button>
      <p className="auth-divider">{translate('또는 이메일로 계속')}</p>
      <TextField
        size="lg"
        label={translate('이메일')}
        type="email"
        autoComplete="username"
        autoCapitalize="none"
        placeholder={translate('이메일 입력')}
        isInvalid={problem?.field === 'email'}
        value={values.username}
        onChange={(username) => onChange({ ...values, username })}
      />
      <PasswordField
        label={translate('비밀번호')}
        labelAction={
          <button type="button" className="auth-link" onClick={onForgotPassword}>
            {translate('비밀번호 재설정')}
          </button>
        }
        isNew={false}
        placeholder={translate('비밀번호 입력')}
        isInvalid={problem?.field === 'password'}
        value={values.password}
        onChange={(password) => onChange({ ...values, password })}
      />
      <AuthMessages notice={notice} problem={problem} isBusy={isSubmitting} />
      <Button
        kind="primary"
        size="lg"
        block
        type="submit"
        busy={isSubmitting}
        busyText={translate('로그인 중...')}
      >
        {translate('로그인')}
      </Button>
    </AuthForm>
  )
}

/** What is missing before a sign-in can be tried, or nothing. */
export function checkLogin({ username, password }: LoginBody): Problem | null {
  const [hasEmail, hasPassword] = [username.trim() !== '', password.trim() !== '']
  if (!hasEmail && !hasPassword)
    return problemIn('email', translate('이메일과 비밀번호를 입력해 주세요.'))
  if (!hasEmail) return problemIn('email', translate('이메일을 입력해 주세요.'))
  return hasPassword ? null : problemIn('password', translate('비밀번호를 입력해 주세요.'))
}
