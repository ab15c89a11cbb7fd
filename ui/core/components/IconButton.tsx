import type { LucideIcon } from 'lucide-react'
import type { ComponentProps } from 'react'
import { joinClassNames } from './joinClassNames.ts'
import { type ButtonFocusProps, useButtonFocus } from './useButtonFocus.ts'
import './IconButton.css'

interface IconButtonProps
  extends ButtonFocusProps,
    Omit<ComponentProps<'button'>, 'children' | 'aria-label'> {
  readonly icon: LucideIcon
  /** What the button does: its accessible name, and its tooltip unless `title` says more. */
  readonly label: string
  /** 28 px, or 24 px inside rows. */
  readonly size?: 'sm' | 'xs'
}

export function IconButton({ icon: Icon, label, size, className, ...rest }: IconButtonProps) {
  return (
    <button
      type="button"
      title={label}
      {...useButtonFocus(rest)}
      aria-label={label}
      className={joinClassNames(
        'app-icon-button',
        size === 'xs' && 'app-icon-button-xs',
        className,
      )}
    >
      <Icon />
    </button>
  )
}
