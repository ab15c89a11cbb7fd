import type { ComponentProps } from 'react'
import { joinClassNames } from './joinClassNames.ts'
import './Badge.css'

/** `outline` is for neutral facts (a scope, an id); `added` and `removed` mark the sides of a diff. */
export type BadgeTone =
  'neutral' | 'accent' | 'success' | 'warning' | 'danger' | 'info' | 'outline' | 'added' | 'removed'

interface BadgeProps extends ComponentProps<'span'> {
  readonly tone?: BadgeTone
  /** 20 px high, or 16 px inside small lines. */
  readonly size?: 'sm' | 'xs'
}

export function Badge({ tone = 'neutral', size, className, ...rest }: BadgeProps) {
  return (
    <span
      {...rest}
      className={joinClassNames(
        'app-badge',
        tone !== 'neutral' && `app-badge-${tone}`,
        size === 'xs' && 'app-badge-xs',
        className,
      )}
    />
  )
}
