import { CircleCheck } from 'lucide-react'
import { Banner } from '../../ui/core/components/Banner.tsx'
import './InquiryFeedback.css'

export interface Feedback {
  readonly tone: 'success' | 'error'
  readonly text: string
}

/** Keep it mounted: a success is only read out in a region that was there before. */
export function InquiryFeedback({
  id,
  feedback,
}: {
  readonly id?: string
  readonly feedback: Feedback | null
}) {
  return (
    <div id={id}>
      <div role="status">
        {feedback?.tone === 'success' && (
          <p className="app-banner qv-plain-contact-feedback is-success">
            <CircleCheck />
            {feedback.text}
          </p>
        )}
      </div>
      {feedback?.tone === 'error' && (
        <Banner tone="danger" className="qv-plain-contact-feedback is-error">
          {feedback.text}
        </Banner>
      )}
    </div>
  )
}
