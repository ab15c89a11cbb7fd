import { ZoomIn } from 'lucide-react'
import type { AppLanguage } from '../../contract/desktop.ts'
import { SCREENSHOT_SIZE, type ScreenshotName, screenshotUrl } from './index.ts'

interface ScreenshotProps {
  readonly image: ScreenshotName
  readonly alt: string
  readonly language?: AppLanguage
  /** A lazy picture that is not displayed is never loaded. */
  readonly loading?: 'lazy' | 'eager'
}

export function Screenshot({ image, alt, language, loading = 'lazy' }: ScreenshotProps) {
  return (
    <img
      loading={loading}
      decoding="async"
      {...SCREENSHOT_SIZE}
      src={screenshotUrl(image, language)}
      alt={alt}
    />
  )
}

interface ScreenshotButtonProps extends ScreenshotProps {
  /** The name of the button. */
  readonly label: string
  /** Lies over the picture's corner. */
  readonly chip?: string
  readonly onClick: () => void
}

/** A screenshot that asks to be enlarged. Goes into a `figure.qv-shot`. */
export function ScreenshotButton({ label, chip, onClick, ...picture }: ScreenshotButtonProps) {
  return (
    <button type="button" className="qv-shot-button" aria-label={label} onClick={onClick}>
      {/* A reused element would show the last picture until the next has come. */}
      <Screenshot key={picture.image} {...picture} />
      {chip && (
        <span className="qv-shot-chip">
          <ZoomIn />
          {chip}
        </span>
      )}
    </button>
  )
}
