import type { LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import { joinClassNames } from '../../ui/core/components/joinClassNames.ts'
import './InquiryField.css'
import '../../ui/core/components/Field.css'

interface InquiryFieldProps {
  readonly label: string
  readonly icon?: LucideIcon
  /** The word that says so; a field without it is marked as required. */
  readonly optional?: string
  readonly isWide?: boolean
  readonly children: ReactNode
}

export function InquiryField({ label, icon: Icon, optional, isWide, children }: InquiryFieldProps) {
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the child is the control
    <label className={joinClassNames('app-field qv-inquiry-field', isWide && 'is-wide')}>
      <span className="app-field-head app-field-label">
        {Icon && <Icon />}
        {label} {optional ? <small>{optional}</small> : <i aria-hidden="true">*</i>}
      </span>
      {children}
    </label>
  )
}
