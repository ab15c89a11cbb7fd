import type { ReactNode } from 'react'
import { joinClassNames } from '../../core/components/joinClassNames.ts'
import { useIsPage } from './paneKind.ts'
import './DocumentPane.css'

interface DocumentPaneProps {
  /** A `DocumentStrip`, or one of the headers made of it. */
  readonly strip: ReactNode
  /** A column beside the sections; in a narrow pane it lies on top of them. */
  readonly rail?: ReactNode
  /** How wide the sections may grow without a rail: a guide's text, a form, or the whole pane. */
  readonly width?: 'text' | 'form' | 'full'
  readonly className?: string
  /** The sections, which get the same distance from each other. */
  readonly children: ReactNode
}

/** The scrolling pane in which one document or category is read or edited. */
export function DocumentPane({
  strip,
  rail,
  width = 'full',
  className,
  children,
}: DocumentPaneProps) {
  return (
    <div className={joinClassNames('docs-content-area', useIsPage() && 'is-page', className)}>
      {strip}
      <div className={joinClassNames('docs-document-columns', Boolean(rail) && 'has-rail')}>
        <div className="docs-sections" data-width={width}>
          {children}
        </div>
        {rail}
      </div>
    </div>
  )
}
