import { useId } from 'react'
import './RadioRows.css'
import './Checkbox.css'
import './Field.css'

interface RadioRowsProps<Value extends string> {
  readonly label: string
  readonly options: readonly {
    readonly value: Value
    readonly title: string
    readonly description: string
  }[]
  readonly value: Value
  readonly onChange: (value: Value) => void
  readonly disabled?: boolean
}

/** One of a few ways, side by side, each with a line that explains it. */
export function RadioRows<Value extends string>({
  label,
  options,
  value,
  onChange,
  disabled,
}: RadioRowsProps<Value>) {
  const id = useId()
  return (
    <div role="radiogroup" aria-labelledby={id} className="app-field">
      <div className="app-field-head">
        <span id={id} className="app-field-label">
          {label}
        </span>
      </div>
      <div className="app-radio-rows">
        {options.map((option) => (
          <label key={option.value} className="app-radio-row">
            <input
              type="radio"
              name={id}
              className="app-checkbox app-radio"
              checked={option.value === value}
              disabled={disabled}
              onChange={() => onChange(option.value)}
            />
            <span>
              <b>{option.title}</b>
              <small>{option.description}</small>
            </span>
          </label>
        ))}
      </div>
    </div>
  )
}
