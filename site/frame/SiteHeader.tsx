import type { ReactNode } from 'react'
import { BrandLogo } from '../../ui/core/brand/BrandLogo.tsx'

export interface SiteLink {
  readonly href: string
  readonly label: string
  readonly isCurrent?: boolean
}

interface SiteHeaderProps {
  /** Says what becomes of the links in a narrow window. `flowing` scrolls away with the page. */
  readonly kind: 'home' | 'topic' | 'tools' | 'policy' | 'blog' | 'flowing'
  /** The name of the navigation. */
  readonly label: string
  readonly links: readonly SiteLink[]
  readonly home?: SiteLink
  /** Below the logo's word. */
  readonly subtitle?: string
  /** At the right: what the page wants done. */
  readonly children?: ReactNode
}

const KOREAN_HOME: SiteLink = { href: '/', label: 'Quorvane 홈으로 이동' }

export function SiteHeader({
  kind,
  label,
  links,
  home = KOREAN_HOME,
  subtitle,
  children,
}: SiteHeaderProps) {
  return (
    <header className={`qv-header is-${kind}`}>
      <div className="qv-shell qv-header-inner">
        <a className="qv-brand" href={home.href} aria-label={home.label}>
          <BrandLogo subtitle={subtitle} />
        </a>
        <nav className={kind === 'home' ? 'qv-nav qv-plain-nav' : 'qv-nav'} aria-label={label}>
          {links.map((link) => (
            <a key={link.href} href={link.href} aria-current={link.isCurrent ? 'page' : undefined}>
              {link.label}
            </a>
          ))}
        </nav>
        {children && <div className="qv-header-actions">{children}</div>}
      </div>
    </header>
  )
}
