import { ChevronRight } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { AnimatedCollapse } from '../../core/components/AnimatedCollapse.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import './ReviewPreviewSection.css'

interface ReviewPreviewSectionProps {
  readonly title: string
  readonly description: string
  readonly children: ReactNode
}

export function ReviewPreviewSection({ title, description, children }: ReviewPreviewSectionProps) {
  const t = useTranslator()
  const [isOpen, setOpen] = useState(true)
  return (
    <section className="review-preview">
      <h3>
        <button type="button" aria-expanded={isOpen} onClick={() => setOpen(!isOpen)}>
          <span className="ui-visually-hidden">{t('승인 결과')} </span>
          <strong>{title}</strong>
          <ChevronRight className="ui-disclosure-icon" data-open={isOpen} />
          <small> {description}</small>
        </button>
      </h3>
      <AnimatedCollapse open={isOpen}>
        <div className="review-preview-body">{children}</div>
      </AnimatedCollapse>
    </section>
  )
}
