import { type ComponentProps, type FocusEvent, useRef } from 'react'
import { Field, type FieldLook, type FieldSize, inputClassName, splitFieldLook } from './Field.tsx'

type OwnProps = FieldLook & {
  /** Of the control itself; `className` is that of the whole field. */
  readonly controlClassName?: string
  readonly value: string
  readonly onChange?: (value: string) => void
}

type TextFieldProps = OwnProps & { readonly size?: FieldSize } & Omit<
    ComponentProps<'input'>,
    keyof OwnProps | 'size'
  >

export function TextField(props: TextFieldProps) {
  const [look, { size, controlClassName = '', onChange, onFocus, ...rest }] = splitFieldLook(props)
  const handleFocus = useSelectionAtFirstFocus(onFocus)
  return (
    <Field {...look}>
      {(control) => (
        <input
          type="text"
          {...rest}
          {...control}
          className={inputClassName(size, controlClassName)}
          onFocus={handleFocus}
          onChange={onChange && ((event) => onChange(event.currentTarget.value))}
        />
      )}
    </Field>
  )
}

type TextAreaFieldProps = OwnProps & {
  /** Nobody has written the text for this: it is selected at first, ready to be typed over. */
  readonly isSample?: boolean
} & Omit<ComponentProps<'textarea'>, keyof OwnProps>

/** Grows with its text. */
export function TextAreaField(props: TextAreaFieldProps) {
  const [look, { controlClassName = '', isSample, onChange, onFocus, ...rest }] =
    splitFieldLook(props)
  const selectAtFirst = useSelectionAtFirstFocus(onFocus)
  return (
    <Field {...look}>
      {(control) => (
        <textarea
          {...rest}
          {...control}
          className={inputClassName('md', 'app-textarea', controlClassName)}
          onFocus={isSample ? selectAtFirst : onFocus}
          onChange={onChange && ((event) => onChange(event.currentTarget.value))}
        />
      )}
    </Field>
  )
}

/** A prefilled text is selected, ready to be typed over; a press into it still places the caret. */
export function useSelectionAtFirstFocus<Control extends HTMLInputElement | HTMLTextAreaElement>(
  onFocus?: (event: FocusEvent<Control>) => void,
) {
  const hadFocus = useRef(false)
  return (event: FocusEvent<Control>) => {
    const control = event.currentTarget
    if (!hadFocus.current && !control.matches(':active:hover')) control.select()
    hadFocus.current = true
    onFocus?.(event)
  }
}
