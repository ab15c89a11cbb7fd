import { LayoutDashboard } from 'lucide-react'
import type { CurrentUser } from '../../../contract/api/account.ts'
import type { DashboardSummary } from '../../../contract/api/dashboard.ts'
import type { Workspace } from '../../../contract/api/workspaces.ts'
import { Button } from '../../core/components/Button.tsx'
import { EmptyState } from '../../core/components/EmptyState.tsx'
import { ErrorPanel } from '../../core/components/ErrorPanel.tsx'
import { Figure, Figures } from '../../core/components/Figures.tsx'
import { Skeleton } from '../../core/components/Skeleton.tsx'
import { translate } from '../../core/language/translate.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { ScrollingPage } from '../../core/layout/ScrollingPage.tsx'
import type { FrameOffer } from '../../core/screens/frameOffer.ts'
import { useEarlyScreenContext, useScreenContext } from '../../core/screens/screenContext.ts'
import { canManageSharing, isMenuVisible } from '../../core/workspaces/access.ts'
import { getRoleLabel } from '../../core/workspaces/roles.ts'
import { AttentionRail } from './AttentionRail.tsx'
import { DataPanel } from './DataPanel.tsx'
import { headerMetricsOf } from './figures.ts'
import { useDashboard } from './useDashboard.ts'
import './WorkspaceDashboard.css'

const TILE = [50, 30]
const PANEL = [40, 86, 72, 78]
const TILES = [TILE, TILE, TILE, TILE]
const PANELS = [PANEL, PANEL, PANEL, PANEL]

/** What needs attention in the workspace, what it has delivered, and what happened lately. */
export function WorkspaceDashboard({ workspaceList }: Pick<FrameOffer, 'workspaceList'>) {
  const t = useTranslator()
  const { workspace } = useEarlyScreenContext()
  if (workspace) return <Dashboard key={workspace.id} />
  if (workspaceList === 'awaited') {
    return <Skeleton label={t('워크스페이스를 불러오는 중입니다.')} isHeldBack isPage />
  }
  return (
    <div className="app-dashboard-without">
      <p className="app-page-caption">{t('대시보드')}</p>
      {workspaceList === 'failed' ? (
        // The header tells why, and lets the user try again.
        <EmptyState icon={LayoutDashboard} title={t('워크스페이스를 불러오지 못했습니다.')} />
      ) : (
        <EmptyState icon={LayoutDashboard} title={t('워크스페이스 선택 필요')}>
          {t('선택 후 확인할 수 있습니다.')}
        </EmptyState>
      )}
    </div>
  )
}

function Dashboard() {
  const t = useTranslator()
  const { user, workspace, navigate } = useScreenContext()
  const { summary, shares, isLoading, haveSharesFailed, failure, reload } = useDashboard(workspace)
  const { scope, title, lead } = headingOf(workspace, user)
  // Before anything is shared, the button leads to an empty page. What isn't known yet counts as shared.
  const isShared = shares?.length !== 0 || summary?.activePublicLinkCount !== 0
  const openShares = () => navigate(canManageSharing(workspace) ? 'share-management' : 'shared')
  return (
    <ScrollingPage
      width="wide"
      caption={`${scope} · ${getRoleLabel(workspace.currentUserRole)}`}
      title={title}
      lead={lead}
      actions={
        <Button
          // Another element, or its colour would fade once the shares are known.
          key={shares === null ? 'awaited' : 'known'}
          kind={isShared ? 'primary' : 'default'}
          size="md"
          onClick={openShares}
        >
          {t('공유 버전 현황')}
        </Button>
      }
    >
      <div className="app-dashboard">
        {failure && <ErrorPanel message={t(failure)} onReload={reload} />}
        {isLoading ? (
          <div className="app-dashboard-loading">
            <Skeleton
              label={t('대시보드를 불러오는 중입니다.')}
              className="app-dashboard-loading-tiles"
              paragraphs={TILES}
              hasFrames
            />
            <Skeleton
              label=""
              className="app-dashboard-loading-panels"
              paragraphs={PANELS}
              hasFrames
            />
          </div>
        ) : (
          <>
            <SummaryTiles summary={summary} />
            <div className="app-dashboard-columns">
              <DataPanel
                activities={summary?.recentActivities}
                shares={shares}
                haveSharesFailed={haveSharesFailed}
                onShowAll={openShares}
              />
              <AttentionRail summary={summary} shares={shares} />
            </div>
          </>
        )}
      </div>
    </ScrollingPage>
  )
}

function SummaryTiles({ summary }: { readonly summary: DashboardSummary | null }) {
  const t = useTranslator()
  const { workspace, navigate } = useScreenContext()
  return (
    <section aria-label={t('워크스페이스 요약')}>
      <Figures size="lg">
        {headerMetricsOf(workspace).map(({ label, note, count, destination }) => (
          <Figure
            key={label}
            label={t(label)}
            note={t(note)}
            value={
              summary ? (
                <>
                  {summary[count]}
                  <small>{t('건')}</small>
                </>
              ) : (
                '-'
              )
            }
            tone={summary?.[count] ? 'attention' : 'quiet'}
            onOpen={isMenuVisible(destination, workspace) ? () => navigate(destination) : undefined}
          />
        ))}
      </Figures>
    </section>
  )
}

function headingOf(workspace: Workspace, user: CurrentUser) {
  if (workspace.scope !== 'PERSONAL') {
    return {
      scope: translate('팀 워크스페이스'),
      title: translate('API 변경 운영 현황'),
      lead: translate('검토부터 외부 제공까지, 지금 확인할 항목'),
    }
  }
  return {
    scope: translate('개인 워크스페이스'),
    title: workspace.sampleWorkspace
      ? translate('샘플 API 변경 운영 현황')
      : translate('{0}님의 API 변경 운영 현황', { 0: user.displayName || translate('사용자') }),
    lead: translate('지금 확인이 필요한 변경과 외부 제공 상태'),
  }
}
