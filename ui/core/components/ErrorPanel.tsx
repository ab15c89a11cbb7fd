import { Banner } from './Banner.tsx'
import { RetryButton } from './RetryButton.tsx'

interface ErrorPanelProps {
  readonly message: string
  readonly onReload?: () => void
  /** Where the screen names its button differently. */
  readonly reloadLabel?: string
  readonly className?: string
}

/** In place of content that could not be loaded. */
export function ErrorPanel({ message, onReload, reloadLabel, className }: ErrorPanelProps) {
  return (
    <Banner
      tone="danger"
      className={className}
      action={onReload && <RetryButton label={reloadLabel} onRetry={onReload} />}
    >
      {message}
    </Banner>
  )
}
