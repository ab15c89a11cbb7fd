import { Banner } from '../../core/components/Banner.tsx'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'

/** What every form of the sign-in card is told. */
export interface AuthFormProps {
  readonly isSubmitting: boolean
  readonly error: string
  readonly notice: string
}

export function AuthMessages({
  notice = '',
  error,
}: {
  readonly notice?: string
  readonly error: string
}) {
  useAppLanguage()
  return (
    <>
      {notice && <Banner>{translate(notice)}</Banner>}
      {error && <Banner tone="danger">{translate(error)}</Banner>}
    </>
  )
}
