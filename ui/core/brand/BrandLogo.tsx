import { joinClassNames } from '../components/joinClassNames.ts'
import { MARK_PATHS, WORDMARK_PATHS } from './brandPaths.ts'
import './BrandLogo.css'

interface WordmarkProps {
  /** Below the word, already translated. */
  readonly subtitle?: string
  readonly subtitleLook?: SubtitleLook
}

/** A `name` tells people where they are; the other look is a motto of the brand. */
type SubtitleLook = 'motto' | 'name'

/** The mark beside the word. */
export function BrandLogo({
  className,
  ...wordmark
}: WordmarkProps & { readonly className?: string }) {
  return (
    <span className={joinClassNames('quorvane-logo', className)}>
      <BrandMark />
      <BrandWordmark {...wordmark} />
    </span>
  )
}

export function BrandWordmark({ subtitle, subtitleLook }: WordmarkProps) {
  return (
    <span>
      <span className="quorvane-wordmark" role="img" aria-label="Quorvane">
        <svg
          aria-hidden="true"
          focusable="false"
          viewBox={WORDMARK_PATHS.viewBox}
          style={{ aspectRatio: WORDMARK_PATHS.aspectRatio }}
        >
          <path className="quorvane-wordmark-first" d={WORDMARK_PATHS.firstRun} />
          <path className="quorvane-wordmark-second" d={WORDMARK_PATHS.secondRun} />
        </svg>
      </span>
      {subtitle && <BrandSubtitle look={subtitleLook}>{subtitle}</BrandSubtitle>}
    </span>
  )
}

export function BrandSubtitle({
  look = 'motto',
  children,
}: {
  readonly look?: SubtitleLook
  readonly children: string
}) {
  return <span className={joinClassNames('quorvane-logo-subtitle', `is-${look}`)}>{children}</span>
}

export function BrandMark({ className }: { readonly className?: string }) {
  return (
    <span className={joinClassNames('quorvane-mark', className)} aria-hidden="true">
      <svg focusable="false" viewBox={MARK_PATHS.viewBox} aria-hidden="true">
        <path fillRule="evenodd" d={MARK_PATHS.ring} />
        <path d={MARK_PATHS.vane} />
      </svg>
    </span>
  )
}
