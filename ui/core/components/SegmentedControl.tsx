import type { KeyedList } from '../keyboard/listKeys.ts'
import { useRovingFocus } from '../keyboard/useRovingFocus.ts'
import { joinClassNames } from './joinClassNames.ts'
import './SegmentedControl.css'

export interface SegmentOption<Value extends string = string> {
  readonly value: Value
  /** Counts stand inside the label. */
  readonly label: string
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

const CHIPS: KeyedList = {
  items: 'button',
  chosen: '[aria-pressed="true"]',
  axis: 'horizontal',
  ignoresLetters: true,
}

/** Filters over a list, one of them chosen. There may be many: they are one stop for the Tab key. */
export function FilterChips<Value extends string>(props: SegmentsProps<Value>) {
  const keys = useRovingFocus(CHIPS)
  return <PressedButtons {...props} keys={keys} groupLook="app-chips" buttonLook="app-chip" />
}

interface PressedButtonsProps<Value extends string> extends SegmentsProps<Value> {
  readonly keys?: ReturnType<typeof useRovingFocus>
  readonly groupLook: string
  readonly buttonLook: string
}

function PressedButtons<Value extends string>({
  label,
  options,
  value,
  onChange,
  className,
  keys,
  groupLook,
  buttonLook,
}: PressedButtonsProps<Value>) {
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring a form's box and legend
    <div {...keys} role="group" aria-label={label} className={joinClassNames(groupLook, className)}>
      {options.map((option) => (
        <button
          key={option.value}
          type="button"
          className={buttonLook}
          aria-pressed={option.value === value}
          disabled={option.disabled}
          onClick={() => onChange(option.value)}
        >
          {option.label}
        </button>
      ))}
    </div>
  )
}
