import { RetryButton } from '../components/RetryButton.tsx'
import './PaneFailure.css'

interface PaneFailureProps {
  /** What went wrong, a line each. */
  readonly texts: readonly string[]
  /** For a list that could not be read. */
  readonly onRetry?: () => void
}

/** For the status place of a navigation pane. */
export function PaneFailure({ texts, onRetry }: PaneFailureProps) {
  return (
    // Without a button the place itself reads it out.
    <div role={onRetry && 'alert'} className="app-pane-failure">
      {texts.map((text) => (
        <p key={text}>{text}</p>
      ))}
      {onRetry && <RetryButton onRetry={onRetry} />}
    </div>
  )
}
