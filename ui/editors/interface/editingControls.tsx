import type { SyntheticEvent } from 'react'
import { Checkbox } from '../../core/components/Checkbox.tsx'
import { codeClassName } from '../../core/components/CodeBlock.tsx'
import { INTERFACE_FIELD_TYPES } from '../../model/interface/content.ts'
import { CellCheckbox, CellInput, CellSelect, CellTextArea } from '../fieldTable/cells.tsx'
import { cellAt } from '../fieldTable/tableKeys.ts'
import type { FlagProps, InterfaceControls, TextProps, ValueProps } from './interfaceEditing.ts'
import './editingControls.css'

export const EDITING_CONTROLS: InterfaceControls = { Text, Type, Flag, Sample }

function Text({ isMultiline, isUpperCase, cell, previousValue: _, ...field }: TextProps) {
  if (isMultiline) return <CellTextArea {...field} className="spec-text" />
  return (
    <CellInput
      {...field}
      {...(cell && cellAt(...cell))}
      className="spec-text"
      autoComplete="off"
      onInput={isUpperCase ? turnToUpperCase : undefined}
    />
  )
}

/** In the field itself, before the change is read: a value that comes back changed sends the caret to the end. */
function turnToUpperCase({ currentTarget: input }: SyntheticEvent<HTMLInputElement>): void {
  const { value, selectionStart, selectionEnd } = input
  if (value === value.toUpperCase()) return
  input.value = value.toUpperCase()
  input.setSelectionRange(selectionStart, selectionEnd)
}

function Type(field: ValueProps<string>) {
  // Stored content may hold a type that is not on the list.
  return <CellSelect {...field} options={[...new Set([...INTERFACE_FIELD_TYPES, field.value])]} />
}

function Flag({ label, value, onChange, isCell }: FlagProps) {
  if (isCell) return <CellCheckbox {...{ label, value, onChange }} />
  return <Checkbox className="spec-field-flag" {...{ label, onChange }} checked={value} />
}

function Sample({ label, value, onChange }: ValueProps<string>) {
  return (
    <textarea
      className={codeClassName('spec-sample')}
      aria-label={label}
      spellCheck={false}
      value={value}
      onChange={(event) => onChange(event.currentTarget.value)}
    />
  )
}
