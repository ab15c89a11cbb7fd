import { translate } from '../language/translate.ts'
import { useAppLanguage } from '../language/useAppLanguage.ts'
import { Button } from './Button.tsx'

interface PagerProps {
  /** From 1. */
  readonly page: number
  readonly pageCount: number
  readonly onChange: (page: number) => void
  readonly disabled?: boolean
}

export function Pager({ page, pageCount, onChange, disabled = false }: PagerProps) {
  useAppLanguage()
  return (
    <div className="app-pager">
      <Button kind="ghost" disabled={disabled || page <= 1} onClick={() => onChange(page - 1)}>
        {translate('이전')}
      </Button>
      <span>{translate('{0} / {1} 페이지', { 0: page, 1: pageCount })}</span>
      <Button
        kind="ghost"
        disabled={disabled || page >= pageCount}
        onClick={() => onChange(page + 1)}
      >
        {translate('다음')}
      </Button>
    </div>
  )
}
