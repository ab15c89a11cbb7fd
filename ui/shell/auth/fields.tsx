import type { ComponentProps } from 'react'
import { Button } from '../../core/components/Button.tsx'
import { TextField } from '../../core/components/TextField.tsx'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import type { EmailCode } from './useEmailCode.ts'

type FieldProps = Omit<ComponentProps<typeof TextField>, 'size' | 'type'>

/** `isNew` lets the browser make a password up instead of offering the stored one. */
export function PasswordField({
  isNew = true,
  ...rest
}: FieldProps & { readonly isNew?: boolean }) {
  const autoComplete = isNew ? 'new-password' : 'current-password'
  return <TextField size="lg" type="password" autoComplete={autoComplete} {...rest} />
}

export function SendCodeButton({
  code,
  disabled,
  onClick,
}: {
  readonly code: EmailCode
  readonly disabled: boolean
  readonly onClick: () => void
}) {
  useAppLanguage()
  return (
    <Button
      size="md"
      busy={code.isSending}
      busyText={translate('발송 중...')}
      disabled={disabled}
      onClick={onClick}
    >
      {translate('인증 코드 보내기')}
    </Button>
  )
}

export function CodeField(props: Omit<FieldProps, 'label'>) {
  useAppLanguage()
  return (
    <TextField
      size="lg"
      label={translate('이메일 인증 코드')}
      inputMode="numeric"
      autoComplete="one-time-code"
      placeholder={translate('메일로 받은 6자리 코드')}
      {...props}
    />
  )
}
