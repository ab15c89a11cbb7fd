import { CircleCheck } from 'lucide-react'
import { Banner, type BannerSize } from '../../ui/core/components/Banner.tsx'
import { joinClassNames } from '../../ui/core/components/joinClassNames.ts'
import './InquiryFeedback.css'

export interface Feedback {
  readonly tone: 'success' | 'error'
  readonly text: string
}

/** Keep it mounted: a success is only read out in a region that was there before. */
export function InquiryFeedback({
  id,
  size,
  feedback,
}: {
  readonly id?: string
  readonly size?: BannerSize
  readonly feedback: Feedback | null
}) {
  return (
    <div id={id}>
      <div role="status">
        {feedback?.tone === 'success' && (
          <p
            className={joinClassNames(
              'app-banner qv-plain-contact-feedback is-success',
              size === 'lg' && 'app-banner-lg',
            )}
          >
            <CircleCheck />
            {feedback.text}
          </p>
        )}
      </div>
      {feedback?.tone === 'error' && (
        <Banner tone="danger" size={size} className="qv-plain-contact-feedback is-error">
          {feedback.text}
        </Banner>
      )}
    </div>
  )
}
