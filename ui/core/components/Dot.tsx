import type { ComponentProps } from 'react'
import { joinClassNames } from './joinClassNames.ts'
import './Dot.css'

interface DotProps extends ComponentProps<'span'> {
  /** `warning` waits for an action, `accent` is unread, `success` is live. */
  readonly tone?: 'warning' | 'accent' | 'success'
}

export function Dot({ tone = 'warning', className, ...rest }: DotProps) {
  return (
    <span
      {...rest}
      className={joinClassNames('app-dot', tone !== 'warning' && `app-dot-${tone}`, className)}
    />
  )
}
