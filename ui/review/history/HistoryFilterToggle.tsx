import { SlidersHorizontal } from 'lucide-react'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { HISTORY_FILTERS_ID } from './HistoryFilterForm.tsx'
import { type HistoryFilter, hasProcessedReviewFilter } from './historyFilter.ts'
import './history.css'

interface HistoryFilterToggleProps {
  readonly applied: HistoryFilter
  readonly isOpen: boolean
  readonly onToggle: () => void
}

export function HistoryFilterToggle({ applied, isOpen, onToggle }: HistoryFilterToggleProps) {
  const t = useTranslator()
  return (
    <>
      <button
        type="button"
        className="review-history-toggle"
        aria-expanded={isOpen}
        aria-controls={isOpen ? HISTORY_FILTERS_ID : undefined}
        onClick={onToggle}
      >
        <SlidersHorizontal />
        <span>{t('기간·상태·작성자 필터')}</span>
        {hasProcessedReviewFilter(applied) && <strong>{t('적용 중')}</strong>}
      </button>
      <p className="review-history-period">
        {applied.dateFrom || t('전체 기간')} ~ {applied.dateTo || t('오늘')}
      </p>
    </>
  )
}
