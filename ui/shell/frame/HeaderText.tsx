import type { ReactNode } from 'react'
import { joinClassNames } from '../../core/components/joinClassNames.ts'
import './HeaderText.css'

interface HeaderTextProps {
  /** A count stands beside it, so it has to go sooner. */
  readonly isCounted?: boolean
  readonly children: ReactNode
}

/** The caption of a button in the header. Without room it goes from sight, but stays the button's name. */
export function HeaderText({ isCounted = false, children }: HeaderTextProps) {
  return (
    <span className={joinClassNames('app-header-text', isCounted && 'is-counted')}>{children}</span>
  )
}
