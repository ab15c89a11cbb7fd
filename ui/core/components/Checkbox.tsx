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

interface CheckboxProps extends CheckProps {
  /** Some, but not all, of what the box stands for is chosen. */
  readonly indeterminate?: boolean
}

export function Checkbox({ indeterminate = false, ...rest }: CheckboxProps) {
  return (
    <Check
      {...rest}
      look="app-checkbox"
      ref={(input) => {
        if (input) input.indeterminate = indeterminate
      }}
    />
  )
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
}: CheckProps & {
  readonly look: string
  readonly ref?: (input: HTMLInputElement | null) => void
}) {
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
