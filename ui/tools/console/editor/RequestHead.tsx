import { Link } from 'lucide-react'
import { Badge } from '../../../core/components/Badge.tsx'
import { formatNearTime } from '../../../core/display/dates.ts'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import type { EndpointRequestRecord, RequestEdit } from '../requests/records.ts'
import './RequestHead.css'

interface RequestHeadProps {
  readonly request: EndpointRequestRecord
  readonly change: (edit: RequestEdit) => void
  readonly isSaved: boolean
}

export function RequestHead({ request, change, isSaved }: RequestHeadProps) {
  const t = useTranslator()
  const { title, linkedDocumentLabel, updatedAt, lastRunAt } = request
  const categories = request.categoryPath.join(' / ')
  return (
    <header className="app-test-head">
      <input
        type="text"
        aria-label={t('요청 이름')}
        placeholder={t('요청 이름')}
        value={title}
        onChange={({ currentTarget: { value } }) => change(() => ({ title: value }))}
      />
      <div className="app-test-facts">
        {linkedDocumentLabel ? (
          <Badge tone="accent" title={linkedDocumentLabel}>
            <Link />
            <span className="ui-truncate">{linkedDocumentLabel}</span>
          </Badge>
        ) : (
          <Badge>{t('수동 요청')}</Badge>
        )}
        {categories && (
          <Badge title={categories}>
            <span className="ui-truncate">{categories}</span>
          </Badge>
        )}
        <Badge role="status" tone={isSaved ? 'success' : 'danger'}>
          {isSaved ? t('자동 저장') : t('저장되지 않음')}
        </Badge>
      </div>
      <p>
        <span>{t('수정 {0}', { 0: formatEndpointTestTime(updatedAt) })}</span>
        {lastRunAt && <span>{t('실행 {0}', { 0: formatEndpointTestTime(lastRunAt) })}</span>}
      </p>
    </header>
  )
}

const TIME = { month: '2-digit', day: '2-digit', hour: '2-digit', minute: '2-digit' } as const

function formatEndpointTestTime(time: string): string {
  return formatNearTime(time, TIME, '-')
}
