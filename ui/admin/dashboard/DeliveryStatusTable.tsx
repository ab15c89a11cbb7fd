import { useMemo, useState } from 'react'
import type { DirectShare } from '../../../contract/api/shares.ts'
import { Avatar } from '../../core/components/Avatar.tsx'
import { Badge } from '../../core/components/Badge.tsx'
import { SearchField } from '../../core/components/SearchField.tsx'
import { FilterChips } from '../../core/components/SegmentedControl.tsx'
import { Table } from '../../core/components/Table.tsx'
import { formatSeoulDateTime, formatSeoulDay } from '../../core/display/dates.ts'
import { documentTypeLabel } from '../../core/display/documentLabels.ts'
import { shareStatusLabel } from '../../core/display/shareStatus.ts'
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
          label={t('전달한 업체·문서 검색')}
          placeholder={t('업체·문서 검색')}
          value={search}
          onChange={setSearch}
        />
      </div>
      <Table
        label={t('공유 대상별로 가장 최근 전달한 문서의 버전과 수락 상태')}
        className="app-dashboard-deliveries"
        columns={[
          { key: 'target', title: t('공유 대상'), width: '34%' },
          { key: 'document', title: t('최근 전달 문서'), width: '34%' },
          { key: 'version', title: t('전달 버전') },
          { key: 'status', title: t('수락 상태') },
          { key: 'time', title: t('최근 전달') },
        ]}
        emptyText={shown.length === 0 && t(emptyText)}
      >
        {shown.map((group) => (
          <DeliveryRow key={deliveryTargetKey(group.latest)} {...group} />
        ))}
      </Table>
      <p className="app-dashboard-footnote">
        {t('공유 대상 {0}곳 중 {1}곳', { 0: groups.length, 1: shown.length })}
        {' · '}
        {t('조건에 맞는 대상별 최근 전달 기록이며, 실제 사용 버전을 뜻하지 않습니다.')}
      </p>
    </>
  )
}

function DeliveryRow({ latest, documentCount }: DeliveryGroup) {
  const t = useTranslator()
  const { targetLabel, title, documentType, shareStatus, sharedAt } = latest
  const hasMethod = documentType !== 'TEXT' && documentType !== 'INTERFACE'
  const kind = hasMethod ? latest.method : documentTypeLabel(documentType)
  return (
    <tr className="is-two-line">
      <td>
        <div className="app-dashboard-recipient">
          <Avatar name={targetLabel} shape="square" />
          <div>
            <span className="app-row-name" title={targetLabel}>
              {targetLabel}
            </span>
            <span className="app-row-fact">{t('문서 {0}개', { 0: documentCount })}</span>
          </div>
        </div>
      </td>
      <td>
        <span className="app-row-name" title={title}>
          {title}
        </span>
        <span className="app-row-fact">
          {kind} · {latest.categoryPath.at(-1) ?? t('미분류')}
        </span>
      </td>
      <td>v{latest.versionNumber}</td>
      <td>
        <Badge tone={shareStatus === 'ACCEPTED' ? 'success' : 'warning'}>
          {shareStatusLabel(shareStatus)}
        </Badge>
      </td>
      <td>
        <time dateTime={sharedAt} title={formatSeoulDateTime(sharedAt)}>
          {formatSeoulDay(sharedAt)}
        </time>
      </td>
    </tr>
  )
}
