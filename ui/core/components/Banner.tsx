import { CircleAlert, Info, TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import { joinClassNames } from './joinClassNames.ts'
import './Banner.css'

export type BannerTone = 'info' | 'warning' | 'danger'
/** `lg` is for public pages. */
export type BannerSize = 'md' | 'lg'

const ICONS = { info: Info, warning: TriangleAlert, danger: CircleAlert }

/** Something that holds until the user acts. `action` is the button that does it. */
export function Banner({
  tone = 'info',
  size = 'md',
  title,
  action,
  className,
  children,
}: {
  readonly tone?: BannerTone
  readonly size?: BannerSize
  readonly title?: string
  readonly action?: ReactNode
  readonly className?: string
  readonly children?: ReactNode
}) {
  const Icon = ICONS[tone]
  return (
    <div
      role={tone === 'danger' ? 'alert' : undefined}
      className={joinClassNames(
        'app-banner',
        tone !== 'info' && `app-banner-${tone}`,
        size !== 'md' && `app-banner-${size}`,
        className,
      )}
    >
      <Icon />
      <div className="app-banner-text">
        {title !== undefined && <strong className="app-banner-title">{title}</strong>}
        {children}
      </div>
      {action}
    </div>
  )
}
