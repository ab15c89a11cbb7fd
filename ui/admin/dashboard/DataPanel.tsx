import { ArrowRight, History } from 'lucide-react'
import { useState } from 'react'
import type { DashboardActivity } from '../../../contract/api/dashboard.ts'
import type { DirectShare } from '../../../contract/api/shares.ts'
import { Button } from '../../core/components/Button.tsx'
import { EmptyState } from '../../core/components/EmptyState.tsx'
import { SegmentedControl } from '../../core/components/SegmentedControl.tsx'
import { StatusLine } from '../../core/components/StatusLine.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { useScreenContext } from '../../core/screens/screenContext.ts'
import { DashboardActivityRow } from './DashboardActivityRow.tsx'
import { DeliveryStatusTable } from './DeliveryStatusTable.tsx'
import { showsDeliveries } from './deliveries.ts'
import { SHARES_NOT_LOADED } from './useDashboard.ts'

interface DataPanelProps {
  readonly activities: readonly DashboardActivity[] | undefined
  readonly shares: readonly DirectShare[] | null
  readonly haveSharesFailed: boolean
  readonly onShowAll: () => void
}

/** The deliveries, for those who may see them, or what happened lately. */
export function DataPanel({ activities, shares, haveSharesFailed, onShowAll }: DataPanelProps) {
  const t = useTranslator()
  const hasDeliveries = showsDeliveries(useScreenContext().workspace)
  const [chosen, choose] = useState<'deliveries' | 'activity'>('deliveries')
  const view = hasDeliveries ? chosen : 'activity'
  const deliveries = { value: 'deliveries', label: t('문서 전달 현황') } as const
  const activity = { value: 'activity', label: t('최근 활동') } as const
  return (
    <section aria-label={t('문서 운영 내역')} className="app-dashboard-data">
      <div className="app-dashboard-bar">
        <SegmentedControl
          label={t('운영 내역 보기')}
          options={hasDeliveries ? [deliveries, activity] : [activity]}
          value={view}
          onChange={choose}
        />
        {hasDeliveries && (
          <Button kind="ghost" onClick={onShowAll}>
            {t('전체 보기')}
            <ArrowRight />
          </Button>
        )}
      </div>
      {view === 'activity' && <Activities activities={activities} />}
      {view === 'deliveries' && shares && <DeliveryStatusTable shares={shares} />}
      {view === 'deliveries' && !shares && (
        <StatusLine className="app-dashboard-unknown">
          {t(haveSharesFailed ? SHARES_NOT_LOADED : '문서 전달 현황을 불러오는 중입니다.')}
        </StatusLine>
      )}
    </section>
  )
}

function Activities({ activities }: Pick<DataPanelProps, 'activities'>) {
  const t = useTranslator()
  if (!activities) return <p className="app-dashboard-unknown">-</p>
  if (activities.length === 0)
    return <EmptyState icon={History} title={t('최근 활동이 없습니다.')} />
  return (
    <ul className="app-dashboard-activities">
      {activities.map((activity) => (
        <li key={activity.id}>
          <DashboardActivityRow activity={activity} />
        </li>
      ))}
    </ul>
  )
}
