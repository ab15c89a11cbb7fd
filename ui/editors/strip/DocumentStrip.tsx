import { ChevronRight } from 'lucide-react'
import { Fragment, type ReactNode } from 'react'
import type { ReplacedSection } from '../../../contract/api/drafts.ts'
import { Banner } from '../../core/components/Banner.tsx'
import { TitleText } from '../../core/components/BreakingText.tsx'
import { joinClassNames } from '../../core/components/joinClassNames.ts'
import { StatusLine } from '../../core/components/StatusLine.tsx'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import type { Message } from '../../core/message.ts'
import { useIsPage } from '../pane/paneKind.ts'
import { paneOf } from '../pane/paneOf.ts'
import { ReplacedSections } from './ReplacedSections.tsx'
import './DocumentStrip.css'

interface DocumentStripProps {
  /** The way to what is shown; the last one says what it is. */
  readonly crumbs: readonly string[]
  /** A text is the page's heading; an editor gives its field. */
  readonly title: ReactNode
  readonly badges?: ReactNode
  /** Behind the badges: which colleagues wrote it. */
  readonly byline?: string | undefined
  readonly message?: Message
  /** A small text at the end of the breadcrumb's line, for a strip without messages. */
  readonly note?: string
  readonly actions?: ReactNode
  /** Why the draft was last rejected. */
  readonly reviewComment?: string | null
  readonly replacedSections?: readonly ReplacedSection[] | undefined
  readonly className?: string
}

/** The head of a document or category, which stays at the top of its `DocumentPane`. */
export function DocumentStrip({
  crumbs,
  title,
  badges,
  byline,
  message,
  note,
  actions,
  reviewComment,
  replacedSections,
  className,
}: DocumentStripProps) {
  useAppLanguage()
  const isRead = typeof title === 'string'
  return (
    <header
      ref={tellPaneOfHeight}
      className={joinClassNames(
        'docs-section-strip',
        isRead && 'docs-strip-read',
        useIsPage() && 'is-page',
        className,
      )}
    >
      <div className="docs-strip-main">
        <div className="docs-strip-way">
          <Breadcrumb crumbs={crumbs} />
          {note && <p className="docs-strip-note">{note}</p>}
        </div>
        <div className="docs-strip-title">
          {isRead ? (
            <h1 title={title}>
              <TitleText title={title} />
            </h1>
          ) : (
            title
          )}
          {badges && <div className="docs-strip-badges">{badges}</div>}
          {byline && (
            <span className="docs-strip-byline" title={byline}>
              {byline}
            </span>
          )}
          {message && <StripMessage message={message} />}
        </div>
      </div>
      {actions && <div className="docs-strip-actions">{actions}</div>}
      {reviewComment?.trim() && (
        <Banner tone="danger" title={translate('최근 반려 사유')} className="docs-strip-notice">
          <p>{reviewComment}</p>
        </Banner>
      )}
      <ReplacedSections sections={replacedSections} className="docs-strip-notice" />
    </header>
  )
}

export function Breadcrumb({ crumbs }: { readonly crumbs: readonly string[] }) {
  return (
    <p className="docs-breadcrumb">
      {crumbs.map((crumb, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: names repeat, and a crumb is its place
        <Fragment key={index}>
          {index > 0 && <ChevronRight />}
          <span title={crumb}>{crumb}</span>
        </Fragment>
      ))}
    </p>
  )
}

function StripMessage({ message }: { readonly message: Message }) {
  useAppLanguage()
  const text = translate(message.text)
  return (
    <StatusLine tone={message.tone} className="docs-strip-message">
      {text && (
        <span
          key={message.text}
          title={text}
          className={message.tone === 'muted' ? 'ui-status-confirm' : undefined}
        >
          {text}
        </span>
      )}
    </StatusLine>
  )
}

/** So that focus, jumps and other sticky things stop under the strip, however it wraps. */
function tellPaneOfHeight(strip: HTMLElement) {
  const pane = paneOf(strip)
  const observer = new ResizeObserver(() => {
    // A hidden page has no height, and keeps what it had.
    const height = strip.offsetHeight
    if (height === 0) return
    pane?.style.setProperty('--docs-strip-height', `${height}px`)
    // Where a pixel of the page is one and a half of the screen, its line lies between whole ones.
    const line = getComputedStyle(strip).borderBottomWidth
    const bottom = strip.getBoundingClientRect().height
    pane?.style.setProperty('--docs-strip-line', `calc(${bottom}px - ${line}) / 16px ${line}`)
  })
  observer.observe(strip)
  return () => observer.disconnect()
}
