import { createContext } from 'react'
import { NameText } from '../../core/components/BreakingText.tsx'
import { CodeBlock } from '../../core/components/CodeBlock.tsx'
import { joinClassNames } from '../../core/components/joinClassNames.ts'
import { RequiredMark } from '../fieldTable/RequiredMark.tsx'
import type {
  FlagProps,
  InterfaceControls,
  TextProps,
  TypeProps,
  ValueProps,
} from './interfaceEditing.ts'
import './readingControls.css'

export const READING_CONTROLS: InterfaceControls = { Text, Type, Flag, Sample }

export const ControlsContext = createContext(READING_CONTROLS)

function Text({ value, title = value, isCode }: TextProps) {
  if (!value.trim())
    return (
      <span className="spec-value is-empty" title={title}>
        -
      </span>
    )
  return (
    <span className={joinClassNames('spec-value', isCode && 'is-code')} title={title}>
      {isCode ? <NameText name={value} /> : value}
    </span>
  )
}

function Type({ value, isRequired }: TypeProps) {
  return (
    <span className="spec-value is-code is-type">
      {value || '-'}
      {isRequired && (
        <>
          {' '}
          <RequiredMark />
        </>
      )}
    </span>
  )
}

function Flag({ label, value, unsetText }: FlagProps) {
  const text = value ? label : unsetText
  // Only "required" has a word for its contrary.
  const isRequired = value && unsetText !== undefined
  return (
    text && (
      <span
        className={joinClassNames('spec-value spec-flag', isRequired && 'is-required')}
        data-set={value}
      >
        {text}
      </span>
    )
  )
}

function Sample({ value }: ValueProps<string>) {
  return <CodeBlock className="spec-sample">{value.trim() ? value : '-'}</CodeBlock>
}
