import type { LucideIcon } from 'lucide-react'
import type { ComponentProps, ReactNode } from 'react'
import { joinClassNames } from './joinClassNames.ts'
import { type ButtonFocusProps, useButtonFocus } from './useButtonFocus.ts'
import './Button.css'

export type ButtonKind = 'default' | 'primary' | 'ghost' | 'danger'
/** 28, 32 and 40 px high. */
export type ButtonSize = 'sm' | 'md' | 'lg'

interface ButtonLook {
  readonly kind?: ButtonKind
  readonly size?: ButtonSize
  readonly block?: boolean
  readonly icon?: LucideIcon
  /** Behind a text that has a `busyText`, as an arrow that points onwards. */
  readonly isIconLast?: boolean
}

type ButtonProps = ButtonLook &
  ButtonFocusProps &
  ComponentProps<'button'> & {
    /** The wording while `busy`, such as "저장 중..."; the button keeps its width. */
    readonly busyText?: string
  }

export function Button({
  kind,
  size,
  block,
  icon,
  isIconLast,
  busyText,
  className,
  children,
  ...rest
}: ButtonProps) {
  return (
    <button
      type="button"
      {...useButtonFocus(rest)}
      className={buttonClassName({ kind, size, block }, className)}
    >
      {busyText === undefined ? (
        <ButtonContent icon={icon}>{children}</ButtonContent>
      ) : (
        <ButtonLabel other={rest.busy ? textOf(children) : busyText} isIconLast={isIconLast}>
          <ButtonContent icon={icon}>{rest.busy ? busyText : children}</ButtonContent>
        </ButtonLabel>
      )}
    </button>
  )
}

/** One of a button's two wordings, as wide as the wider of them. */
export function ButtonLabel({
  other,
  isIconLast = false,
  children,
}: {
  readonly other: string | undefined
  readonly isIconLast?: boolean
  readonly children: ReactNode
}) {
  return (
    <span
      className={joinClassNames('app-button-label', isIconLast && 'is-icon-last')}
      data-reserve={other}
    >
      {children}
    </span>
  )
}

/** A link that looks like a button. */
export function ButtonLink({
  kind,
  size,
  block,
  icon,
  className,
  children,
  ...rest
}: ButtonLook & ComponentProps<'a'>) {
  return (
    <a {...rest} className={buttonClassName({ kind, size, block }, className)}>
      <ButtonContent icon={icon}>{children}</ButtonContent>
    </a>
  )
}

function ButtonContent({ icon: Icon, children }: { icon?: LucideIcon; children: ReactNode }) {
  return (
    <>
      {Icon && <Icon />}
      {children}
    </>
  )
}

function buttonClassName({ kind, size, block }: ButtonLook, className?: string): string {
  return joinClassNames(
    'app-button',
    kind && kind !== 'default' && `app-button-${kind}`,
    size && size !== 'sm' && `app-button-${size}`,
    block && 'app-button-block',
    className,
  )
}

function textOf(children: ReactNode): string | undefined {
  return typeof children === 'string' ? children : undefined
}
