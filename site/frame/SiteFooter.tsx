import { ArrowRight } from 'lucide-react'
import type { ReactNode } from 'react'
import { BrandLogo } from '../../ui/core/brand/BrandLogo.tsx'
import type { SiteLink } from './SiteHeader.tsx'

interface SiteFooterProps {
  /** At most two lines beside the logo. */
  readonly tagline?: ReactNode
  /** The name of the navigation. */
  readonly label: string
  readonly links: readonly SiteLink[]
  /** After every link that leads away from this page. */
  readonly hasArrows?: boolean
}

export function SiteFooter({ tagline, label, links, hasArrows }: SiteFooterProps) {
  return (
    <footer className="qv-footer">
      <div className="qv-shell">
        <div className="qv-footer-row">
          <div className="qv-footer-brand">
            <BrandLogo />
            {tagline && <p>{tagline}</p>}
          </div>
          <nav className="qv-footer-links" aria-label={label}>
            {links.map(({ href, label, isCurrent }) => (
              <a key={href} href={href} aria-current={isCurrent ? 'page' : undefined}>
                {label}
                {hasArrows && !isCurrent && <ArrowRight />}
              </a>
            ))}
          </nav>
        </div>
      </div>
    </footer>
  )
}
