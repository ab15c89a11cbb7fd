import type { ReactNode } from 'react'
import { joinClassNames } from './joinClassNames.ts'
import './rowTexts.css'

interface RowTextProps {
  /** Keeps it in one line. A text that is cut off is shown whole by the tooltip. */
  readonly truncated?: boolean
  /** The tooltip, where the text is not the whole. */
  readonly title?: string
  /** A path or another text of code. */
  readonly isCode?: boolean
  readonly children: ReactNode
}

/** What a row of a table or list is about. */
export function RowName(props: RowTextProps) {
  return <RowText {...props} look="app-row-name" />
}

/** A smaller line under or over the name. */
export function RowFact(props: RowTextProps) {
  return <RowText {...props} look="app-row-fact" />
}

function RowText({
  look,
  truncated = false,
  isCode = false,
  children,
  title = truncated && typeof children === 'string' ? children : undefined,
}: RowTextProps & { readonly look: string }) {
  const Element = isCode ? 'code' : 'span'
  return (
    <Element className={joinClassNames(look, truncated && 'ui-truncate')} title={title}>
      {children}
    </Element>
  )
}
