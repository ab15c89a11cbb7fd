import type { LoginBody } from '../../../contract/api/account.ts'
import { Button } from '../../core/components/Button.tsx'
import { Form } from '../../core/components/Form.tsx'
import { TextField } from '../../core/components/TextField.tsx'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { type AuthFormProps, AuthMessages } from './AuthMessages.tsx'
import { PasswordField } from './fields.tsx'
import { GoogleMark } from './GoogleMark.tsx'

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
  error,
  notice,
  onChange,
  onSubmit,
  onGoogleLogin,
  onForgotPassword,
}: LoginFormProps) {
  useAppLanguage()
  return (
    <Form className="auth-form" onSubmit={onSubmit}>
      <Button size="lg" block disabled={isSubmitting} onClick={onGoogleLogin}>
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
        value={values.password}
        onChange={(password) => onChange({ ...values, password })}
      />
      <AuthMessages notice={notice} error={error} />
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
    </Form>
  )
}

/** What is missing before a sign-in can be tried, or nothing. */
export function checkLogin({ username, password }: LoginBody): string | null {
  const [hasEmail, hasPassword] = [username.trim() !== '', password.trim() !== '']
  if (!hasEmail && !hasPassword) return translate('이메일과 비밀번호를 입력해 주세요.')
  if (!hasEmail) return translate('이메일을 입력해 주세요.')
  return hasPassword ? null : translate('비밀번호를 입력해 주세요.')
}
