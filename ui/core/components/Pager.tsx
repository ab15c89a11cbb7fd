import { useRef } from 'react'
import { translate } from '../language/translate.ts'
import { useAppLanguage } from '../language/useAppLanguage.ts'
import { Button } from './Button.tsx'
import { joinClassNames } from './joinClassNames.ts'
import './Pager.css'

interface PagerProps {
  /** From 1. */
  readonly page: number
  readonly pageCount: number
  readonly onChange: (page: number) => void
  /** A page is being loaded. */
  readonly busy?: boolean
  /** For the foot of a pane, which it fills. */
  readonly narrow?: boolean
}

export function Pager({ page, pageCount, onChange, busy = false, narrow = false }: PagerProps) {
  useAppLanguage()
  const previous = useRef<HTMLButtonElement>(null)
  const next = useRef<HTMLButtonElement>(null)
  return (
    <div className={joinClassNames('app-pager', narrow && 'is-narrow')}>
      <Button
        ref={previous}
        kind="ghost"
        busy={busy && page > 1}
        disabled={page <= 1}
        nextFocus={next}
        onClick={() => onChange(page - 1)}
      >
        {translate('이전')}
      </Button>
      <span>{translate('{0} / {1} 페이지', { 0: page, 1: pageCount })}</span>
      <Button
        ref={next}
        kind="ghost"
        busy={busy && page < pageCount}
        disabled={page >= pageCount}
        nextFocus={previous}
        onClick={() => onChange(page + 1)}
      >
        {translate('다음')}
      </Button>
    </div>
  )
}
