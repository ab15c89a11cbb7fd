import { Button } from '../../core/components/Button.tsx'
import { StatusLine } from '../../core/components/StatusLine.tsx'
import { TextField } from '../../core/components/TextField.tsx'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { AuthForm, type AuthFormProps } from './AuthForm.tsx'
import { AuthMessages } from './AuthMessages.tsx'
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
  problem,
  notice,
  onChange,
  onSendCode,
  onVerify,
  onSubmit,
}: PasswordResetFormProps) {
  useAppLanguage()
  const isWaiting = isSubmitting || code.isSending || isVerifying
  const isBusy = isWaiting || isVerified
  return (
    <AuthForm problem={problem} onSubmit={onSubmit}>
      <TextField
        size="lg"
        label={translate('이메일')}
        type="email"
        autoComplete="username"
        autoCapitalize="none"
        placeholder={translate('이메일 입력')}
        readOnly={isBusy}
        disabled={isVerified}
        isInvalid={problem?.field === 'email'}
        value={values.username}
        onChange={(username) => onChange({ username })}
      />
      <SendCodeButton
        code={code}
        disabled={isBusy || values.username.trim() === ''}
        onClick={onSendCode}
      />
      <CodeField
        readOnly={isVerifying}
        disabled={isVerified}
        isInvalid={problem?.field === 'code'}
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
            autoFocus
            label={translate('새 비밀번호')}
            placeholder={translate('새 비밀번호')}
            isInvalid={problem?.field === 'password'}
            value={values.newPassword}
            onChange={(newPassword) => onChange({ newPassword })}
          />
          <PasswordField
            label={translate('새 비밀번호 확인')}
            placeholder={translate('다시 입력')}
            isInvalid={problem?.field === 'passwordConfirm'}
            value={values.newPasswordConfirm}
            onChange={(newPasswordConfirm) => onChange({ newPasswordConfirm })}
          />
        </>
      )}
      <AuthMessages notice={notice} problem={problem} isBusy={isWaiting} />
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
    </AuthForm>
  )
}
