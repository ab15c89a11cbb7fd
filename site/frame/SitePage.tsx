import type { ReactNode, Ref } from 'react'
import type { AppLanguage } from '../../contract/desktop.ts'
import { joinClassNames } from '../../ui/core/components/joinClassNames.ts'
import { useRootFlag } from '../../ui/core/layout/useRootFlag.ts'
import './SitePage.css'
import '../parts.css'
import './waitingFonts.css'

interface SitePageProps {
  readonly ref?: Ref<HTMLDivElement>
  /** On the page itself: inside the English application a screen reader would mispronounce it. */
  readonly language?: AppLanguage
  /** Only the tools do; every other page is always light. */
  readonly followsTheme?: boolean
  readonly className?: string
  readonly mainId?: string
  readonly skipLabel?: string
  readonly header: ReactNode
  readonly footer: ReactNode
  readonly children: ReactNode
}

/** The one frame of all public pages. Its styles bring the `qv-` classes that every page shares. */
export function SitePage({
  ref,
  language = 'ko',
  followsTheme = false,
  className,
  mainId = 'main-content',
  skipLabel = '본문으로 이동',
  header,
  footer,
  children,
}: SitePageProps) {
  useRootFlag('data-always-light', !followsTheme)
  const look = !followsTheme && 'auth-shell-force-light'
  return (
    <div
      ref={ref}
      lang={language}
      className={joinClassNames('qv-site public-site-page', look, className)}
    >
      <a className="qv-skip qv-button qv-button-sm" href={`#${mainId}`}>
        {skipLabel}
      </a>
      {header}
      <main id={mainId} tabIndex={-1}>
        {children}
      </main>
      {footer}
    </div>
  )
}
