import type { ComponentProps } from 'react'
import { joinClassNames } from './joinClassNames.ts'

/** `outline` is for neutral facts (a scope, an id); `added` and `removed` mark the sides of a diff. */
export type BadgeTone =
  'neutral' | 'accent' | 'success' | 'warning' | 'danger' | 'info' | 'outline' | 'added' | 'removed'

interface BadgeProps extends ComponentProps<'span'> {
  readonly tone?: BadgeTone
}

export function Badge({ tone = 'neutral', className, ...rest }: BadgeProps) {
  return (
    <span
      {...rest}
      className={joinClassNames('app-badge', tone !== 'neutral' && `app-badge-${tone}`, className)}
    />
  )
}
