import type { LucideIcon } from 'lucide-react'
import type { ComponentProps, ReactNode } from 'react'
import { joinClassNames } from './joinClassNames.ts'

export type ButtonKind = 'default' | 'primary' | 'ghost' | 'danger'
/** 28, 32 and 40 px high. */
export type ButtonSize = 'sm' | 'md' | 'lg'

interface ButtonLook {
  readonly kind?: ButtonKind
  readonly size?: ButtonSize
  readonly block?: boolean
  readonly icon?: LucideIcon
}

type ButtonProps = ButtonLook &
  ComponentProps<'button'> & {
    /** The wording while `busy`, such as "저장 중..."; the button is disabled and keeps its width. */
    readonly busyText?: string
    readonly busy?: boolean
  }

export function Button({
  kind,
  size,
  block,
  icon,
  busyText,
  busy = false,
  disabled = false,
  className,
  children,
  ...rest
}: ButtonProps) {
  return (
    <button
      type="button"
      {...rest}
      className={buttonClassName({ kind, size, block }, className)}
      disabled={disabled || busy}
      aria-busy={busy || undefined}
    >
      <ButtonContent icon={icon}>
        {busyText === undefined ? (
          children
        ) : (
          <span className="app-button-label" data-reserve={busy ? textOf(children) : busyText}>
            {busy ? busyText : children}
          </span>
        )}
      </ButtonContent>
    </button>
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
