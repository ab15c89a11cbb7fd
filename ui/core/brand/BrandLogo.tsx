import { joinClassNames } from '../components/joinClassNames.ts'
import { MARK_PATHS, WORDMARK_PATHS } from './brandPaths.ts'

/** The mark beside the word. `subtitle` stands below the word, already translated. */
export function BrandLogo({
  className,
  subtitle,
}: {
  readonly className?: string
  readonly subtitle?: string
}) {
  return (
    <span className={joinClassNames('quorvane-logo', className)}>
      <BrandMark />
      <BrandWordmark subtitle={subtitle} />
    </span>
  )
}

export function BrandWordmark({ subtitle }: { readonly subtitle?: string }) {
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
      {subtitle && <span className="quorvane-logo-subtitle">{subtitle}</span>}
    </span>
  )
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
