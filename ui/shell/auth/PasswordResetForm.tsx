import { Button } from '../../core/components/Button.tsx'
import { Form } from '../../core/components/Form.tsx'
import { StatusLine } from '../../core/components/StatusLine.tsx'
import { TextField } from '../../core/components/TextField.tsx'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { type AuthFormProps, AuthMessages } from './AuthMessages.tsx'
import { CodeField, PasswordField, SendCodeButton } from './fields.tsx'
import type { EmailCode } from './useEmailCode.ts'

export interface PasswordResetValues {
  readonly username: string
  readonly emailVerificationCode: string
  readonly newPassword: string
  readonly newPasswordConfirm: string
}

interface PasswordResetFormProps extends AuthFormProps {
  readonly values: PasswordResetValues
  readonly code: EmailCode
  readonly isVerifying: boolean
  /** The address is proven: only the new password is left. */
  readonly isVerified: boolean
  readonly onChange: (change: Partial<PasswordResetValues>) => void
  readonly onSendCode: () => void
  readonly onVerify: () => void
  readonly onSubmit: () => void
}

export function PasswordResetForm({
  values,
  code,
  isVerifying,
  isVerified,
  isSubmitting,
  error,
  notice,
  onChange,
  onSendCode,
  onVerify,
  onSubmit,
}: PasswordResetFormProps) {
  useAppLanguage()
  const isBusy = isSubmitting || code.isSending || isVerifying || isVerified
  return (
    <Form className="auth-form" onSubmit={onSubmit}>
      <TextField
        size="lg"
        label={translate('이메일')}
        type="email"
        autoComplete="username"
        autoCapitalize="none"
        placeholder={translate('이메일 입력')}
        disabled={isBusy}
        value={values.username}
        onChange={(username) => onChange({ username })}
      />
      <SendCodeButton
        code={code}
        disabled={isBusy || values.username.trim() === ''}
        onClick={onSendCode}
      />
      <CodeField
        disabled={isVerifying || isVerified}
        value={values.emailVerificationCode}
        onChange={(emailVerificationCode) => onChange({ emailVerificationCode })}
      />
      <Button
        size="md"
        busy={isVerifying}
        busyText={translate('확인 중...')}
        disabled={isBusy || values.emailVerificationCode.trim().length !== 6}
        onClick={onVerify}
      >
        {isVerified ? translate('인증 완료') : translate('코드 확인')}
      </Button>
      <StatusLine>
        {code.status || translate('이메일 입력 후 인증 코드를 받아 10분 안에 확인해 주세요.')}
      </StatusLine>
      {isVerified && (
        <>
          <PasswordField
            label={translate('새 비밀번호')}
            placeholder={translate('새 비밀번호')}
            value={values.newPassword}
            onChange={(newPassword) => onChange({ newPassword })}
          />
          <PasswordField
            label={translate('새 비밀번호 확인')}
            placeholder={translate('다시 입력')}
            value={values.newPasswordConfirm}
            onChange={(newPasswordConfirm) => onChange({ newPasswordConfirm })}
          />
        </>
      )}
      <AuthMessages notice={notice} error={error} />
      <Button
        kind="primary"
        size="lg"
        block
        type="submit"
        busy={isSubmitting}
        busyText={translate('재설정 중...')}
        disabled={!isVerified}
      >
        {translate('비밀번호 재설정')}
      </Button>
    </Form>
  )
}
