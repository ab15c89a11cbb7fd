import { createContext } from 'react'
import { CodeBlock } from '../../core/components/CodeBlock.tsx'
import { joinClassNames } from '../../core/components/joinClassNames.ts'
import type { FlagProps, InterfaceControls, TextProps, ValueProps } from './interfaceEditing.ts'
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
      {value}
    </span>
  )
}

function Type({ value }: ValueProps<string>) {
  return <span className="spec-value is-code is-type">{value || '-'}</span>
}

function Flag({ label, value, unsetText }: FlagProps) {
  return (
    // A word that only differs in its look would be read out as if it were set.
    <span className="spec-value spec-flag" data-set={value} aria-hidden={!value && !unsetText}>
      {value ? label : (unsetText ?? label)}
    </span>
  )
}

function Sample({ value }: ValueProps<string>) {
  return <CodeBlock className="spec-sample">{value.trim() ? value : '-'}</CodeBlock>
}
