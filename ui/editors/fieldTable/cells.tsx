// The controls of editable tables: bare until they are pointed at or focused.
import { GripVertical, Trash2 } from 'lucide-react'
import type { ComponentProps, MouseEvent } from 'react'
import { IconButton } from '../../core/components/IconButton.tsx'
import { joinClassNames } from '../../core/components/joinClassNames.ts'
import { withBreakSigns, withLineBreaks } from '../../core/components/lineBreaks.ts'
import { showWholeText } from '../../core/components/showWholeText.ts'
import { rowOf } from './rowControls.ts'
import './cells.css'
import '../../core/components/SelectField.css'
import '../../core/components/Checkbox.css'

interface CellProps<Value> {
  /** The accessible name: a cell has no label to be seen. */
  readonly label: string
  readonly value: Value
  readonly onChange: (value: Value) => void
}

type Cell<Tag extends 'input' | 'textarea' | 'select', Value> = CellProps<Value> &
  Omit<ComponentProps<Tag>, keyof CellProps<Value> | 'children'>

export function CellInput({
  label,
  isCode = false,
  value,
  onChange,
  className,
  ...rest
}: Cell<'input', string> & { readonly isCode?: boolean }) {
  return (
    <input
      type="text"
      spellCheck={isCode ? false : undefined}
      onPointerMove={rest.title === undefined ? showWholeText : undefined}
      {...rest}
      value={withBreakSigns(value)}
      aria-label={label}
      className={joinClassNames('spec-cell', isCode && 'is-code', className)}
      onChange={(event) => onChange(withLineBreaks(event.currentTarget.value))}
    />
  )
}

/** Starts at one line and grows with its text. */
export function CellTextArea({
  label,
  isCode = false,
  onChange,
  className,
  ...rest
}: Cell<'textarea', string> & { readonly isCode?: boolean }) {
  return (
    <textarea
      rows={1}
      spellCheck={isCode ? false : undefined}
      {...rest}
      aria-label={label}
      className={joinClassNames('spec-cell', isCode && 'is-code', className)}
      onChange={(event) => onChange(event.currentTarget.value)}
    />
  )
}

/** A choice of codes, such as types, which are shown as they are. */
export function CellSelect<Value extends string>({
  label,
  options,
  onChange,
  className,
  ...rest
}: Cell<'select', Value> & { readonly options: readonly Value[] }) {
  return (
    <select
      {...rest}
      aria-label={label}
      className={joinClassNames('app-select spec-cell is-code is-type', className)}
      // Every option comes from `options`, so the value is one of them.
      onChange={(event) => onChange(event.currentTarget.value as Value)}
    >
      {options.map((option) => (
        <option key={option}>{option}</option>
      ))}
    </select>
  )
}

/** The whole cell takes the press. */
export function CellCheckbox({ label, value, onChange, ...rest }: Cell<'input', boolean>) {
  return (
    <label className="spec-cell-check">
      <input
        {...rest}
        type="checkbox"
        aria-label={label}
        className="app-checkbox"
        checked={value}
        onChange={(event) => onChange(event.currentTarget.checked)}
      />
    </label>
  )
}

/** Where a row is taken; `useRowDrag` does the rest. */
export function DragHandle({ label, title }: { readonly label: string; readonly title: string }) {
  return (
    <button
      type="button"
      draggable
      tabIndex={-1}
      className="spec-drag-handle"
      aria-label={label}
      title={title}
    >
      <GripVertical />
    </button>
  )
}

/** Among all rows, where a table leaves out some. */
function placeOf(button: HTMLElement): number {
  return Number(rowOf(button)?.ariaRowIndex ?? 0)
}

interface RemoveRowButtonProps {
  readonly label: string
  readonly title?: string
  readonly disabled?: boolean
  readonly tabIndex?: number
  readonly onRemove: () => void | Promise<void>
}

/** Leaves the focus on the table, and that of a keyboard on the same button of the row that moves up. */
export function RemoveRowButton({ label, title = label, onRemove, ...rest }: RemoveRowButtonProps) {
  async function remove({ currentTarget: button, detail }: MouseEvent<HTMLElement>) {
    const table = button.closest<HTMLElement>('[data-keyboard-group]')
    const buttons = () => [...(table?.querySelectorAll<HTMLElement>('.spec-remove-row') ?? [])]
    const before = buttons()
    // Not its place: rows may come and go at the edges of what is drawn.
    const above = before[before.indexOf(button) - 1]
    const place = placeOf(button)
    await onRemove()
    if (button.isConnected) return
    const left = buttons()
    const next = left[above ? left.indexOf(above) + 1 : 0] ?? above
    // The next press would delete a row that nobody looks at: where its neighbours are not drawn, and after
    // a click, when no mark shows the focus.
    const isBeside = next && Math.abs(placeOf(next) - place) < 2
    const isByKey = detail === 0
    const target = isByKey && isBeside ? next : table
    target?.focus({ preventScroll: true })
  }
  return (
    <IconButton
      {...rest}
      icon={Trash2}
      size="xs"
      className="spec-remove-row"
      label={label}
      title={title}
      onClick={remove}
    />
  )
}
