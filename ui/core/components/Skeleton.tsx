import { useHoldArrival } from '../screens/arrival.ts'
import { joinClassNames } from './joinClassNames.ts'
import './Skeleton.css'

interface SkeletonProps {
  /** What loads, for screen readers. */
  readonly label: string
  /** The shape of what comes: the width of each bar in percent, paragraph by paragraph. */
  readonly paragraphs?: readonly (readonly number[])[]
  /** Unseen at first, where most answers come sooner than bars can be taken in. */
  readonly isHeldBack?: boolean
  /** It takes the place of a whole screen. */
  readonly isPage?: boolean
  /** Each paragraph stands for a box. */
  readonly hasFrames?: boolean
  readonly className?: string
}

const DOCUMENT_SHAPE = [
  [38, 82, 56],
  [30, 70, 48],
  [34, 88, 40],
]

export function Skeleton({
  label,
  paragraphs = DOCUMENT_SHAPE,
  isHeldBack = false,
  isPage = false,
  hasFrames = false,
  className,
}: SkeletonProps) {
  useHoldArrival(true)
  return (
    <div
      role="status"
      className={joinClassNames(
        'app-skeleton',
        isHeldBack && 'is-held-back',
        isPage && 'is-page',
        hasFrames && 'has-frames',
        className,
      )}
    >
      <span className="ui-visually-hidden">{label}</span>
      {paragraphs.map((bars, paragraph) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the bars never move
        <div key={paragraph} className="app-skeleton-paragraph">
          {bars.map((width, bar) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the bars never move
            <span key={bar} className="app-skeleton-bar" style={{ width: `${width}%` }} />
          ))}
        </div>
      ))}
    </div>
  )
}
