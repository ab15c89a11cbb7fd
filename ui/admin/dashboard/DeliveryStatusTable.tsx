import { useMemo, useState } from 'react'
import type { DirectShare } from '../../../contract/api/shares.ts'
import { Avatar } from '../../core/components/Avatar.tsx'
import { Badge } from '../../core/components/Badge.tsx'
import { type Column, ColumnTable } from '../../core/components/ColumnTable.tsx'
import { RowFact, RowName } from '../../core/components/rowTexts.tsx'
import { SearchField } from '../../core/components/SearchField.tsx'
import { FilterChips } from '../../core/components/SegmentedControl.tsx'
import { formatSeoulDateTime, formatSeoulDay } from '../../core/display/dates.ts'
import { documentTypeLabel } from '../../core/display/documentLabels.ts'
import { deliveryTime, shareStatusLabel } from '../../core/display/shareStatus.ts'
import { translate } from '../../core/language/translate.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import {
  type DeliveryFilter,
  type DeliveryGroup,
  deliveryTargetKey,
  groupDeliveries,
} from './deliveries.ts'

const MOST_ROWS = 8

/** What each recipient was given last. */
export function DeliveryStatusTable({ shares }: { readonly shares: readonly DirectShare[] }) {
  const t = useTranslator()
  const [filter, setFilter] = useState<DeliveryFilter>('ALL')
  const [search, setSearch] = useState('')
  const groups = useMemo(() => groupDeliveries(shares, filter, search), [shares, filter, search])
  const shown = groups.slice(0, MOST_ROWS)
  const emptyText =
    shares.length > 0 ? '조건에 맞는 전달 내역이 없습니다.' : '아직 직접 공유한 문서가 없습니다.'
  return (
    <>
      <div className="app-dashboard-bar">
        <FilterChips
          label={t('전달 상태 필터')}
          options={[
            { value: 'ALL', label: t('전체') },
            { value: 'PENDING', label: shareStatusLabel('PENDING') },
            { value: 'ACCEPTED', label: shareStatusLabel('ACCEPTED') },
          ]}
          value={filter}
          onChange={setFilter}
        />
        <SearchField
          className="app-dashboard-search"
          label={t('전달한 업체·문서 검색')}
          placeholder={t('업체·문서 검색')}
          value={search}
          onChange={setSearch}
        />
      </div>
      <ColumnTable
        label={t('공유 대상별로 가장 최근 전달한 문서의 버전과 수락 상태')}
        className="app-dashboard-deliveries"
        columns={deliveryColumns()}
        rows={shown}
        keyOf={({ latest }) => deliveryTargetKey(latest)}
        rowProps={() => ({ className: 'is-two-line' })}
        emptyText={shown.length === 0 && t(emptyText)}
      />
      <p className="app-dashboard-footnote">
        {t('공유 대상 {0}곳 중 {1}곳', { 0: groups.length, 1: shown.length })}
        {' · '}
        {t('조건에 맞는 대상별 최근 전달 기록이며, 실제 사용 버전을 뜻하지 않습니다.')}
      </p>
    </>
  )
}

function deliveryColumns(): Column<DeliveryGroup>[] {
  return [
    {
      key: 'target',
      title: translate('공유 대상'),
      width: '34%',
      cell: ({ latest: { targetLabel }, documentCount }) => (
        <div className="app-dashboard-recipient">
          <Avatar name={targetLabel} shape="square" />
          <div>
            <RowName truncated>{targetLabel}</RowName>
            <RowFact truncated>{translate('문서 {0}개', { 0: documentCount })}</RowFact>
          </div>
        </div>
      ),
    },
    {
      key: 'document',
      title: translate('최근 전달 문서'),
      width: '34%',
      cell: ({ latest }) => (
        <>
          <RowName truncated>{latest.title}</RowName>
          <RowFact truncated>
            {kindOf(latest)} · {latest.categoryPath.at(-1) ?? translate('미분류')}
          </RowFact>
        </>
      ),
    },
    {
      key: 'version',
      title: translate('전달 버전'),
      cell: ({ latest }) => `v${latest.versionNumber}`,
    },
    {
      key: 'status',
      title: translate('수락 상태'),
      cell: ({ latest: { shareStatus } }) => (
        <Badge tone={shareStatus === 'ACCEPTED' ? 'success' : 'warning'}>
          {shareStatusLabel(shareStatus)}
        </Badge>
      ),
    },
    {
      key: 'time',
      title: translate('최근 전달'),
      cell: ({ latest }) => {
        const time = deliveryTime(latest)
        return (
          <time dateTime={time} title={formatSeoulDateTime(time)}>
            {formatSeoulDay(time)}
          </time>
        )
      },
    },
  ]
}

function kindOf({ documentType, method }: DirectShare): string | null {
  const hasMethod = documentType !== 'TEXT' && documentType !== 'INTERFACE'
  return hasMethod ? method : documentTypeLabel(documentType)
}
