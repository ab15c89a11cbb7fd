import { Fragment } from 'react'
import type { SiteLink } from './SiteHeader.tsx'
import './ArticlePage.css'

interface BreadcrumbProps {
  /** What lies between the home page and this one. */
  readonly parents?: readonly SiteLink[]
  readonly current: string
}

export function Breadcrumb({ parents = [], current }: BreadcrumbProps) {
  return (
    <nav className="qv-shell qv-path" aria-label="현재 위치">
      {[{ href: '/', label: '홈' }, ...parents].map(({ href, label }) => (
        <Fragment key={href}>
          <a href={href}>{label}</a>
          <span aria-hidden="true">/</span>
        </Fragment>
      ))}
      <span>{current}</span>
    </nav>
  )
}
