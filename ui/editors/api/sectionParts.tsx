import type { ReactNode } from 'react'
import { MarkedText } from '../../core/components/MarkedText.tsx'
import '../pane/subheading.css'

interface SubheadProps {
  readonly title: string
  /** Beside the title, such as a count. */
  readonly badge?: ReactNode
  readonly note?: string
  /** The buttons at the end of the line. */
  readonly children?: ReactNode
}

/** The line above a table or a group of cards. */
export function Subhead({ title, badge, note, children }: SubheadProps) {
  return (
    <div className="docs-api-subhead">
      <div>
        <div className="docs-api-subhead-title">
          <h3 className="docs-subheading">{title}</h3>
          {badge}
        </div>
        {note && <Note>{note}</Note>}
      </div>
      <Actions>{children}</Actions>
    </div>
  )
}

export function Actions({ children }: { readonly children: ReactNode }) {
  return <div className="docs-api-actions">{children}</div>
}

export function Note({ children }: { readonly children: string }) {
  return (
    <p className="docs-api-note">
      <MarkedText>{children}</MarkedText>
    </p>
  )
}

/** In place of a body or of cards that are not there. */
export function NothingHere({ title, hint }: { readonly title: string; readonly hint: string }) {
  return (
    <div className="docs-api-nothing">
      <Note>{title}</Note>
      <Note>{hint}</Note>
    </div>
  )
}
