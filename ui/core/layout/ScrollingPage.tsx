import type { ReactNode, Ref } from 'react'
import { joinClassNames } from '../components/joinClassNames.ts'
import './ScrollingPage.css'

interface ScrollingPageProps {
  /** At most 960 or 1360 px. */
  readonly width: 'form' | 'wide'
  readonly caption: ReactNode
  readonly title: string
  readonly lead: string
  /** Buttons at the end of the head. */
  readonly actions?: ReactNode
  /** Stays at the bottom edge while the page scrolls. */
  readonly bar?: ReactNode
  /** The box that scrolls. */
  readonly ref?: Ref<HTMLDivElement>
  readonly children: ReactNode
}

/** A screen that is one column under a head. */
export function ScrollingPage({
  width,
  caption,
  title,
  lead,
  actions,
  bar,
  ref,
  children,
}: ScrollingPageProps) {
  return (
    <div className={joinClassNames('app-page', width === 'wide' && 'is-wide')}>
      <div ref={ref} className="app-page-scroll">
        <div className="app-page-column">
          <header className="app-page-head">
            <div>
              <p className="app-page-caption">{caption}</p>
              <h1>{title}</h1>
              <p className="app-page-lead">{lead}</p>
            </div>
            {actions}
          </header>
          {children}
        </div>
      </div>
      {bar && (
        <div className="app-page-bar">
          <div className="app-page-column">{bar}</div>
        </div>
      )}
    </div>
  )
}
