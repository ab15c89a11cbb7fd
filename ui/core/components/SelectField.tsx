import { ChevronDown } from 'lucide-react'
import type { ComponentProps } from 'react'
import { Field, type FieldLook, type FieldSize, inputClassName, splitFieldLook } from './Field.tsx'
import './SelectField.css'

export interface SelectOption<Value extends string = string> {
  readonly value: Value
  readonly label: string
  readonly disabled?: boolean
  /** The language of the label, where it is not the one of the page. */
  readonly lang?: string
  /** A CSS colour, where the colour has a meaning. */
  readonly color?: string
}

type OwnProps<Value extends string> = FieldLook & {
  readonly options: readonly SelectOption<Value>[]
  readonly value: Value
  readonly onChange: (value: Value) => void
}

type SelectFieldProps<Value extends string> = OwnProps<Value> & {
  readonly size?: FieldSize
  /** The last choice is being carried out: others are ignored, but the keyboard focus stays. */
  readonly busy?: boolean
} & Omit<ComponentProps<'select'>, keyof OwnProps<Value> | 'size' | 'children'>

export function SelectField<Value extends string>(props: SelectFieldProps<Value>) {
  const [look, { size, busy = false, options, onChange, ...rest }] = splitFieldLook(props)
  return (
    <Field {...look}>
      {(control) => (
        <span className="app-input-box">
          <select
            {...rest}
            {...control}
            className={inputClassName(size, 'app-select')}
            data-choice={options.find(({ value }) => value === rest.value)?.label}
            aria-disabled={busy || undefined}
            onChange={(event) => {
              // Every option comes from `options`, so the value is one of theirs.
              if (!busy) onChange(event.currentTarget.value as Value)
            }}
          >
            {options.map((option) => (
              <option
                key={option.value}
                value={option.value}
                disabled={option.disabled}
                lang={option.lang}
                style={option.color ? { color: option.color } : undefined}
              >
                {option.label}
              </option>
            ))}
          </select>
          <ChevronDown />
        </span>
      )}
    </Field>
  )
}
