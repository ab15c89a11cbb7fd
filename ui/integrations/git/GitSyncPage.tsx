import { GitBranch, GitCommitHorizontal, Plus, RefreshCw, ShieldCheck } from 'lucide-react'
import { useRef, useState } from 'react'
import type { Id } from '../../../contract/api/common.ts'
import { Button } from '../../core/components/Button.tsx'
import { EmptyState } from '../../core/components/EmptyState.tsx'
import { IconButton } from '../../core/components/IconButton.tsx'
import { SectionCard } from '../../core/components/SectionCard.tsx'
import { desktopBridge } from '../../core/desktop.ts'
import { isDemo } from '../../core/http/demoLayer.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { Kicker } from '../../core/layout/Kicker.tsx'
import { ScrollingPage } from '../../core/layout/ScrollingPage.tsx'
import { useEarlyScreenContext } from '../../core/screens/screenContext.ts'
import { CommitAnalysisSection } from './analysis/CommitAnalysisSection.tsx'
import { useGitCommitAnalysis } from './analysis/useGitCommitAnalysis.ts'
import { ConnectPanel } from './connect/ConnectPanel.tsx'
import type { ConnectEdits } from './connect/form.ts'
import { ConnectionList } from './connections/ConnectionList.tsx'
import { PageBanners } from './PageBanners.tsx'
import { useGitPage } from './useGitPage.ts'
import './GitSyncPage.css'

export function GitSyncPage() {
  const t = useTranslator()
  const { workspace } = useEarlyScreenContext()
  if (!desktopBridge()?.isDesktop && !isDemo()) {
    return <EmptyState icon={GitBranch} title={t('Git 연결은 앱에서 사용할 수 있습니다')} />
  }
  if (!workspace) return <EmptyState title={t('워크스페이스를 선택해 주세요.')} />
  return <WorkspaceGitSync key={workspace.id} workspaceId={workspace.id} />
}

/** Each opening has its own key, and so a fresh form. */
interface PanelOpening {
  readonly key: number
  readonly filled: ConnectEdits
}

function WorkspaceGitSync({ workspaceId }: { readonly workspaceId: Id }) {
  const t = useTranslator()
  const page = useGitPage(workspaceId)
  const analysis = useGitCommitAnalysis(page)
  const [panel, setPanel] = useState<PanelOpening | null>(null)
  const connectButton = useRef<HTMLButtonElement>(null)
  const { value: summary, isLoading, reload } = page.summary
  const isBusy = isLoading || page.isRunning('connect') || page.isRunning('sync')

  function openConnectPanel(filled: ConnectEdits = {}): void {
    endPanelAction()
    page.showError('')
    page.showNotice('')
    setPanel((open) => ({ key: (open?.key ?? 0) + 1, filled }))
  }

  function closeConnectPanel(): void {
    endPanelAction()
    setPanel(null)
  }

  function endPanelAction(): void {
    if (page.isRunning('auth') || page.isRunning('local')) page.cancel()
  }

  return (
    <ScrollingPage
      width="form"
      caption={
        <Kicker>
          <GitBranch />
          GIT SYNC
        </Kicker>
      }
      title={t('Git 문서 동기화')}
      lead={t('OpenAPI 파일 또는 AI 코드 분석으로 커밋의 API 변경을 기존 문서에 반영하세요.')}
      actions={
        <div className="git-head-actions">
          <IconButton
            icon={RefreshCw}
            label={t('연결 상태 새로고침')}
            busy={isLoading}
            disabled={page.isLocked}
            onClick={reload}
          />
          {summary?.canManage === true && (
            <Button
              ref={connectButton}
              kind="primary"
              size="md"
              icon={Plus}
              disabled={page.isLocked || panel !== null || !summary.enabled}
              onClick={() => openConnectPanel()}
            >
              {t('저장소 연결')}
            </Button>
          )}
        </div>
      }
    >
      <div className="git-page" aria-busy={isBusy}>
        <Overview branchCount={summary?.branchCount} />
        <PageBanners page={page} />
        {panel && summary?.canManage === true && (
          <ConnectPanel
            key={panel.key}
            page={page}
            summary={summary}
            filled={panel.filled}
            nextFocus={connectButton}
            onClose={closeConnectPanel}
            onAnalyze={analysis.analyze}
          />
        )}
        <CommitAnalysisSection page={page} analysis={analysis} nextFocus={connectButton} />
        <ConnectionList
          page={page}
          panelKey={panel?.key ?? null}
          onOpenPanel={openConnectPanel}
          onAnalyze={analysis.analyze}
        />
        <SyncGuide />
      </div>
    </ScrollingPage>
  )
}

function Overview({ branchCount }: { readonly branchCount: number | undefined }) {
  const t = useTranslator()
  return (
    <p className="git-overview">
      <span>
        <GitBranch />
        {t('연결한 브랜치')} <b>{branchCount ?? '-'}</b>
      </span>
      <span>
        <GitCommitHorizontal />
        {t('커밋에 맞춰 문서 갱신')}
      </span>
      <span>
        <ShieldCheck />
        {t('외부 배포는 관리자 결정')}
      </span>
    </p>
  )
}

function SyncGuide() {
  const t = useTranslator()
  const [isOpen, setIsOpen] = useState(false)
  return (
    <SectionCard
      title={t('동기화 방식 안내')}
      expanded={isOpen}
      onToggle={() => setIsOpen(!isOpen)}
    >
      <div className="git-guide">
        <p>
          {t(
            'OpenAPI 파일은 Push마다 자동 반영합니다. AI 방식은 커밋의 코드를 분석하고, 결과를 확인해 신규 API 추가와 기존 문서 수정을 반영합니다. 같은 메서드·경로의 문서 ID와 버전 이력을 유지합니다.',
          )}
        </p>
        <p>
          {t(
            '외부 공유 문서는 배포 관리자가 새 버전을 선택하기 전까지 변경되지 않습니다. OpenAPI 파일 동기화는 PC가 꺼져 있어도 처리합니다. AI 분석은 연결한 AI가 있는 PC에서 실행하며, 앱이 꺼져 있으면 커밋을 분석 대기로 유지합니다. 원본 소스와 명세는 서버에 저장하지 않습니다.',
          )}
        </p>
      </div>
    </SectionCard>
  )
}
