import type { ComponentProps } from 'react'
import { Field, type FieldLook, type FieldSize, inputClassName } from './Field.tsx'

type OwnProps = FieldLook & {
  readonly value: string
  readonly onChange?: (value: string) => void
}

type TextFieldProps = OwnProps & { readonly size?: FieldSize } & Omit<
    ComponentProps<'input'>,
    keyof OwnProps | 'size'
  >

export function TextField({
  label,
  hideLabel,
  labelAction,
  hint,
  error,
  counter,
  className,
  size,
  onChange,
  ...rest
}: TextFieldProps) {
  return (
    <Field {...{ label, hideLabel, labelAction, hint, error, counter, className }}>
      {(control) => (
        <input
          type="text"
          {...rest}
          {...control}
          className={inputClassName(size)}
          onChange={onChange && ((event) => onChange(event.currentTarget.value))}
        />
      )}
    </Field>
  )
}

type TextAreaFieldProps = OwnProps & Omit<ComponentProps<'textarea'>, keyof OwnProps>

/** Grows with its text. */
export function TextAreaField({
  label,
  hideLabel,
  labelAction,
  hint,
  error,
  counter,
  className,
  onChange,
  ...rest
}: TextAreaFieldProps) {
  return (
    <Field {...{ label, hideLabel, labelAction, hint, error, counter, className }}>
      {(control) => (
        <textarea
          {...rest}
          {...control}
          className={inputClassName('md', 'app-textarea')}
          onChange={onChange && ((event) => onChange(event.currentTarget.value))}
        />
      )}
    </Field>
  )
}
