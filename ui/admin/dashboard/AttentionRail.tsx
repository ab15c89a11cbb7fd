import { ChevronRight, Inbox, Share2 } from 'lucide-react'
import type { DashboardSummary } from '../../../contract/api/dashboard.ts'
import type { DirectShare } from '../../../contract/api/shares.ts'
import { RowFact, RowName } from '../../core/components/rowTexts.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { useScreenContext } from '../../core/screens/screenContext.ts'
import { showsDeliveries } from './deliveries.ts'
import { outgoingMetrics, receivedMetrics } from './figures.ts'
import { type DashboardTaskItem, taskCardsOf } from './taskCards.ts'

interface AttentionRailProps {
  readonly summary: DashboardSummary | null
  readonly shares: readonly DirectShare[] | null
}

/** What there is to do, and three figures about sharing. */
export function AttentionRail({ summary, shares }: AttentionRailProps) {
  const t = useTranslator()
  const { workspace } = useScreenContext()
  const sharing = showsDeliveries(workspace)
    ? { title: t('외부 공유 요약'), icon: Share2, metrics: outgoingMetrics(summary, shares) }
    : { title: t('받은 문서 요약'), icon: Inbox, metrics: receivedMetrics(summary) }
  return (
    <aside aria-label={t('확인이 필요한 작업')} className="app-dashboard-rail">
      <section>
        <h2>{t('확인할 일')}</h2>
        <p className="app-dashboard-rail-lead">{t('지금 이어서 처리할 수 있어요')}</p>
        {summary ? (
          taskCardsOf(workspace, summary).map((item) => (
            <DashboardTaskCard key={item.label} item={item} />
          ))
        ) : (
          <p className="app-dashboard-row">-</p>
        )}
      </section>
      <section>
        <h2>
          <sharing.icon />
          {sharing.title}
        </h2>
        <dl>
          {sharing.metrics.map(({ label, value, tone }) => (
            <div key={label}>
              <dt>{t(label)}</dt>
              <dd className="app-dashboard-value" data-tone={tone}>
                {value ?? '-'}
              </dd>
            </div>
          ))}
        </dl>
      </section>
    </aside>
  )
}

function DashboardTaskCard({ item }: { readonly item: DashboardTaskItem }) {
  const t = useTranslator()
  const { navigate } = useScreenContext()
  return (
    <button type="button" className="app-dashboard-row" onClick={() => navigate(item.destination)}>
      <item.icon />
      <span className="app-dashboard-row-text">
        <RowName>{t(item.label)}</RowName>
        {item.note && <RowFact>{t(item.note)}</RowFact>}
      </span>
      <span className="app-dashboard-value" data-tone={item.tone}>
        {item.value}
      </span>
      <ChevronRight role="img" aria-label={t(item.actionLabel)} />
    </button>
  )
}
