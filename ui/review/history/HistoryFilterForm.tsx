import { useState } from 'react'
import { Badge } from '../../core/components/Badge.tsx'
import { Button } from '../../core/components/Button.tsx'
import { Form } from '../../core/components/Form.tsx'
import { SelectField } from '../../core/components/SelectField.tsx'
import { TextField } from '../../core/components/TextField.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import type { ReviewTypeFilter } from '../entries.ts'
import {
  type HistoryChoice,
  type HistoryFilter,
  hasProcessedReviewFilter,
} from './historyFilter.ts'
import './history.css'

export const HISTORY_FILTERS_ID = 'review-history-filters'

interface HistoryFilterFormProps {
  /** A closed form keeps what was typed into it. */
  readonly isOpen: boolean
  readonly applied: HistoryFilter
  readonly typeFilter: ReviewTypeFilter
  readonly onApply: (chosen: HistoryChoice) => void
}

const TITLE_FIELD = {
  all: { label: '문서/카테고리 이름', example: '예: 회원 조회 또는 인증 공통 규칙' },
  documents: { label: '문서 제목', example: '예: 회원 조회' },
  categories: { label: '카테고리 이름', example: '예: 인증 공통 규칙' },
}

export function HistoryFilterForm({
  isOpen,
  applied,
  typeFilter,
  onApply,
}: HistoryFilterFormProps) {
  const t = useTranslator()
  const [chosen, setChosen] = useState<HistoryChoice>({})
  if (!isOpen) return null

  const filter = { ...applied, ...chosen }
  const { dateFrom, dateTo } = filter
  const change = (changed: HistoryChoice) => setChosen({ ...chosen, ...changed })
  const textOf = (name: Exclude<keyof HistoryFilter, 'status'>) => ({
    size: 'sm' as const,
    value: filter[name],
    onChange: (value: string) => change({ [name]: value }),
  })
  const dayOf = (name: 'dateFrom' | 'dateTo') => ({
    ...textOf(name),
    // One end alone would move away from the other.
    onChange: (day: string) => change({ dateFrom, dateTo, [name]: day }),
  })
  const reset = () => {
    setChosen({})
    onApply({})
  }
  return (
    <Form
      id={HISTORY_FILTERS_ID}
      className="review-history-filters"
      aria-label={t('기간·상태·작성자 필터')}
      onSubmit={() => onApply(chosen)}
    >
      <SelectField
        size="sm"
        className="review-history-filter is-state"
        label={t('처리 상태')}
        options={[
          { value: '', label: t('승인/반려 전체') },
          { value: 'MERGED', label: t('승인 반영') },
          { value: 'REJECTED', label: t('반려::state') },
        ]}
        value={filter.status}
        onChange={(status) => change({ status })}
      />
      <TextField
        className="review-history-filter is-title"
        label={t(TITLE_FIELD[typeFilter].label)}
        placeholder={t(TITLE_FIELD[typeFilter].example)}
        {...textOf('documentTitle')}
      />
      <TextField
        className="review-history-filter"
        label={t('작성자')}
        placeholder={t('예: 편집자A')}
        {...textOf('actorName')}
      />
      <div className="review-history-dates">
        <TextField type="date" label={t('시작일')} {...dayOf('dateFrom')} />
        <TextField type="date" label={t('종료일')} {...dayOf('dateTo')} />
      </div>
      <div className="review-history-actions">
        <Button kind="primary" type="submit">
          {t('조건 적용')}
        </Button>
        <Button onClick={reset}>{t('초기화')}</Button>
        {hasProcessedReviewFilter(applied) && <Badge tone="accent">{t('필터 적용중')}</Badge>}
      </div>
    </Form>
  )
}
