import { type ReactNode, useId } from 'react'
import { joinClassNames } from './joinClassNames.ts'
import './Field.css'

/** What every field has around its control. */
export interface FieldLook {
  /** Of the control, where it is to have a name of its own. */
  readonly id?: string
  readonly label: string
  /** Only where the surroundings say what the field is for; screen readers still get the label. */
  readonly hideLabel?: boolean
  /** Where height is scarce the label stands beside the control; `quiet` is for a filter. */
  readonly labelPlace?: 'above' | 'beside' | 'quiet'
  /** A link or button at the end of the label's line. */
  readonly labelAction?: ReactNode
  readonly hint?: ReactNode
  /** What is wrong with the value; takes the place of the hint. */
  readonly error?: string | null
  /** Marks the control as wrong where the message stands elsewhere, such as in a form's panel. */
  readonly isInvalid?: boolean
  /** How much of the allowed length is used, such as "12 / 200". */
  readonly counter?: string
  readonly className?: string
}

/** 28, 32, 40 and 48 px high. */
export type FieldSize = 'sm' | 'md' | 'lg' | 'xl'

export interface FieldControlProps {
  readonly id: string
  readonly 'aria-invalid': boolean | undefined
  readonly 'aria-describedby': string | undefined
}

interface FieldProps extends FieldLook {
  readonly children: (control: FieldControlProps) => ReactNode
}

export function Field({
  id: givenId,
  label,
  hideLabel = false,
  labelPlace = 'above',
  labelAction,
  hint,
  error,
  isInvalid,
  counter,
  className,
  children,
}: FieldProps) {
  const ownId = useId()
  const id = givenId ?? ownId
  const note = error || hint
  return (
    <div
      className={joinClassNames(
        'app-field',
        labelPlace !== 'above' && `has-label-${labelPlace}`,
        className,
      )}
    >
      {hideLabel ? (
        <label htmlFor={id} className="ui-visually-hidden">
          {label}
        </label>
      ) : (
        <div className="app-field-head">
          <label htmlFor={id} className="app-field-label">
            {label}
          </label>
        </div>
      )}
      {children({
        id,
        'aria-invalid': error || isInvalid ? true : undefined,
        'aria-describedby': note ? `${id}-note` : undefined,
      })}
      {/* Behind the control, so that Tab goes from field to field. */}
      {labelAction && <div className="app-field-action">{labelAction}</div>}
      {(note || counter) && (
        <div className="app-field-foot">
          {note && (
            <span id={`${id}-note`} className={error ? 'app-field-error' : undefined}>
              {note}
            </span>
          )}
          {counter && <span className="app-field-counter">{counter}</span>}
        </div>
      )}
    </div>
  )
}

/** Parts the properties of a whole field into those of `Field` and those of its control. */
export function splitFieldLook<Props extends FieldLook>({
  id,
  label,
  hideLabel,
  labelPlace,
  labelAction,
  hint,
  error,
  isInvalid,
  counter,
  className,
  ...control
}: Props) {
  const look: FieldLook = {
    id,
    label,
    hideLabel,
    labelPlace,
    labelAction,
    hint,
    error,
    isInvalid,
    counter,
    className,
  }
  return [look, control] as const
}

export function inputClassName(size: FieldSize = 'md', ...more: readonly string[]): string {
  return joinClassNames('app-input', size !== 'md' && `app-input-${size}`, ...more)
}
