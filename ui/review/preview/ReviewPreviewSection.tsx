import { ChevronRight } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import type { DraftStatus } from '../../../contract/api/drafts.ts'
import { AnimatedCollapse } from '../../core/components/AnimatedCollapse.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import './ReviewPreviewSection.css'

interface ReviewPreviewSectionProps {
  readonly status: DraftStatus
  /** What the approval will bring, as long as the request waits for it. */
  readonly title: string
  readonly description: string
  readonly children: ReactNode
}

const OUTCOMES: Partial<Readonly<Record<DraftStatus, string>>> = {
  MERGED: '승인되어 공식 버전에 반영된 내용입니다.',
  REJECTED: '반려되어 공식 버전에 반영되지 않은 내용입니다.',
}

export function ReviewPreviewSection({
  status,
  title,
  description,
  children,
}: ReviewPreviewSectionProps) {
  const t = useTranslator()
  const [isOpen, setOpen] = useState(true)
  const outcome = OUTCOMES[status]
  return (
    <section className="review-preview">
      <h3>
        <button type="button" aria-expanded={isOpen} onClick={() => setOpen(!isOpen)}>
          {!outcome && <span className="ui-visually-hidden">{t('승인 결과')} </span>}
          <strong>{outcome ? t('검토한 내용') : title}</strong>
          <ChevronRight className="ui-disclosure-icon" data-open={isOpen} />
          <small> {outcome ? t(outcome) : description}</small>
        </button>
      </h3>
      <AnimatedCollapse open={isOpen}>
        <div className="review-preview-body">{children}</div>
      </AnimatedCollapse>
    </section>
  )
}
