import { type ComponentProps, type SyntheticEvent, useState } from 'react'
import { NameText } from '../../core/components/BreakingText.tsx'
import { Checkbox } from '../../core/components/Checkbox.tsx'
import { codeClassName } from '../../core/components/CodeBlock.tsx'
import { withBreakSigns, withLineBreaks } from '../../core/components/lineBreaks.ts'
import { EMPTY_SAMPLE, INTERFACE_FIELD_TYPES } from '../../model/interface/content.ts'
import { CellCheckbox, CellInput, CellSelect, CellTextArea } from '../fieldTable/cells.tsx'
import { cellAt } from '../fieldTable/tableKeys.ts'
import type {
  FlagProps,
  InterfaceControls,
  TextProps,
  TypeProps,
  ValueProps,
} from './interfaceEditing.ts'
import './editingControls.css'

export const EDITING_CONTROLS: InterfaceControls = {
  Text,
  Type,
  Flag,
  Sample,
}

function Text({ isMultiline, isName, isUpperCase, cell, previousValue: _, ...field }: TextProps) {
  if (isMultiline) return <CellTextArea {...field} className="spec-text" />
  if (isName) return <NameField {...field} {...(cell && cellAt(...cell))} />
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

/** A field breaks a name anywhere, so the text under it is seen until the field is typed in. */
function NameField({ value, onChange, ...rest }: ComponentProps<typeof CellTextArea>) {
  const name = withBreakSigns(value)
  return (
    <span className="spec-name-field">
      <span className="spec-value is-code" aria-hidden>
        <NameText name={name} />
      </span>
      <CellTextArea
        {...rest}
        value={name}
        autoComplete="off"
        onInput={removeLineBreaks}
        onChange={(text) => onChange(withLineBreaks(text))}
      />
    </span>
  )
}

/** Cells of a spreadsheet end in one. */
function removeLineBreaks({ currentTarget: area }: SyntheticEvent<HTMLTextAreaElement>): void {
  const { value, selectionEnd } = area
  if (!value.includes('\n')) return
  const caret = value.slice(0, selectionEnd).replaceAll('\n', '').length
  area.value = value.replaceAll('\n', '')
  area.setSelectionRange(caret, caret)
}

/** In the field itself, before the change is read: a value that comes back changed sends the caret to the end. */
function turnToUpperCase({ currentTarget: input }: SyntheticEvent<HTMLInputElement>): void {
  const { value, selectionStart, selectionEnd } = input
  if (value === value.toUpperCase()) return
  input.value = value.toUpperCase()
  input.setSelectionRange(selectionStart, selectionEnd)
}

function Type({ isRequired: _, ...field }: TypeProps) {
  // Stored content may hold a type that is not on the list.
  return <CellSelect {...field} options={[...new Set([...INTERFACE_FIELD_TYPES, field.value])]} />
}

function Flag({ label, value, onChange, isCell }: FlagProps) {
  if (isCell) return <CellCheckbox {...{ label, value, onChange }} />
  return <Checkbox className="spec-field-flag" {...{ label, onChange }} checked={value} />
}

/** Empty braces only show what belongs here: a sample that is pasted into them would be no JSON. */
function Sample({ label, value, onChange }: ValueProps<string>) {
  // Braces that somebody types stay under the caret.
  const [isTyped, setTyped] = useState(false)
  return (
    <textarea
      className={codeClassName('spec-sample')}
      aria-label={label}
      spellCheck={false}
      placeholder={EMPTY_SAMPLE}
      value={value === EMPTY_SAMPLE && !isTyped ? '' : value}
      onChange={({ currentTarget }) => {
        setTyped(true)
        onChange(currentTarget.value)
      }}
    />
  )
}
