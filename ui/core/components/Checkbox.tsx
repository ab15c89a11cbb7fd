import type { ComponentProps, ReactNode } from 'react'
import { joinClassNames } from './joinClassNames.ts'
import './Checkbox.css'

interface CheckProps
  extends Omit<ComponentProps<'input'>, 'checked' | 'onChange' | 'type' | 'ref' | 'children'> {
  readonly label: ReactNode
  /** Only where a table head or the row says what the box is for. */
  readonly hideLabel?: boolean
  readonly checked: boolean
  readonly onChange: (checked: boolean) => void
}

export function Checkbox(props: CheckProps) {
  return <Check {...props} look="app-checkbox" />
}

export function Switch(props: CheckProps) {
  return <Check {...props} look="app-switch" role="switch" />
}

function Check({
  label,
  hideLabel = false,
  onChange,
  look,
  className,
  ...rest
}: CheckProps & { readonly look: string }) {
  return (
    <label className={joinClassNames('app-check', className)}>
      <input
        {...rest}
        type="checkbox"
        className={look}
        onChange={(event) => onChange(event.currentTarget.checked)}
      />
      <span className={hideLabel ? 'ui-visually-hidden' : undefined}>{label}</span>
    </label>
  )
}
