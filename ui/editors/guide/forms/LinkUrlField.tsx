import { TextField } from '../../../core/components/TextField.tsx'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { linkOutcome } from '../blockLink.ts'
import type { BlockLink } from '../blocks.ts'

interface LinkUrlFieldProps {
  readonly label: string
  readonly hideLabel?: boolean
  readonly className?: string
  readonly link: BlockLink
  readonly value: string
  readonly onChange: (url: string) => void
}

/** The address of a block's link. It says so when the link can't be stored. */
export function LinkUrlField({ link, ...field }: LinkUrlFieldProps) {
  const t = useTranslator()
  const { kind } = linkOutcome(link)
  return (
    <TextField
      {...field}
      placeholder="https://..."
      inputMode="url"
      spellCheck={false}
      hint={kind === 'missing-url' && t('URL을 입력해야 링크가 저장됩니다.')}
      error={
        kind === 'invalid-url' ? t('URL 형식이 올바르지 않아 링크가 저장되지 않습니다.') : null
      }
    />
  )
}
