import type { ReactNode } from 'react'
import { UrlText } from '../../core/components/BreakingText.tsx'
import { joinClassNames } from '../../core/components/joinClassNames.ts'
import { useIsPage } from '../pane/paneKind.ts'
import './UrlBox.css'

interface UrlBoxProps {
  readonly label: string
  readonly url: string
  /** A button at its end. */
  readonly children?: ReactNode
}

/** An address in full. */
export function UrlBox({ label, url, children }: UrlBoxProps) {
  return (
    <div className={joinClassNames('docs-url-box', useIsPage() && 'is-page')}>
      <span>{label}</span>
      <code>
        <UrlText text={url} />
      </code>
      {children}
    </div>
  )
}
