import type { ComponentProps } from 'react'
import { Field, type FieldLook, type FieldSize, inputClassName, splitFieldLook } from './Field.tsx'

type OwnProps = FieldLook & {
  readonly value: string
  readonly onChange?: (value: string) => void
}

type TextFieldProps = OwnProps & { readonly size?: FieldSize } & Omit<
    ComponentProps<'input'>,
    keyof OwnProps | 'size'
  >

export function TextField(props: TextFieldProps) {
  const [look, { size, onChange, ...rest }] = splitFieldLook(props)
  return (
    <Field {...look}>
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
export function TextAreaField(props: TextAreaFieldProps) {
  const [look, { onChange, ...rest }] = splitFieldLook(props)
  return (
    <Field {...look}>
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
