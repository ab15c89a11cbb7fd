import type { LucideIcon } from 'lucide-react'
import { joinClassNames } from './joinClassNames.ts'

export interface SegmentOption<Value extends string = string> {
  readonly value: Value
  /** Counts stand inside the label. */
  readonly label: string
  readonly icon?: LucideIcon
  readonly disabled?: boolean
}

export interface SegmentsProps<Value extends string> {
  /** The accessible name of the group. */
  readonly label: string
  readonly options: readonly SegmentOption<Value>[]
  readonly value: Value
  readonly onChange: (value: Value) => void
  readonly className?: string
}

/** Two to four views of the same thing. */
export function SegmentedControl<Value extends string>(props: SegmentsProps<Value>) {
  return <PressedButtons {...props} groupLook="app-segmented" buttonLook="app-segment" />
}

/** Filters over a list, one of them chosen. */
export function FilterChips<Value extends string>(props: SegmentsProps<Value>) {
  return <PressedButtons {...props} groupLook="app-chips" buttonLook="app-chip" />
}

function PressedButtons<Value extends string>({
  label,
  options,
  value,
  onChange,
  className,
  groupLook,
  buttonLook,
}: SegmentsProps<Value> & { readonly groupLook: string; readonly buttonLook: string }) {
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring a form's box and legend
    <div role="group" aria-label={label} className={joinClassNames(groupLook, className)}>
      {options.map((option) => (
        <button
          key={option.value}
          type="button"
          className={buttonLook}
          aria-pressed={option.value === value}
          disabled={option.disabled}
          onClick={() => onChange(option.value)}
        >
          {option.icon && <option.icon />}
          {option.label}
        </button>
      ))}
    </div>
  )
}
