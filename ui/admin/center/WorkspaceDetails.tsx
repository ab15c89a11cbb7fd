import { ArrowRight, LayoutGrid } from 'lucide-react'
import type { Id } from '../../../contract/api/common.ts'
import type { Workspace, WorkspaceUsage } from '../../../contract/api/workspaces.ts'
import { Badge } from '../../core/components/Badge.tsx'
import { Button } from '../../core/components/Button.tsx'
import { EmptyState } from '../../core/components/EmptyState.tsx'
import { type Fact, FactList } from '../../core/components/FactList.tsx'
import { Figure, Figures } from '../../core/components/Figures.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { getRoleLabel } from '../../core/workspaces/roles.ts'
import {
  formatCountWithUnit,
  workspaceFormatLabel,
  workspaceScopeDescription,
  workspaceStatusTags,
} from '../labels.ts'
import type { MarkedWorkspaces } from './workspaceList.ts'

export interface WorkspaceActions {
  readonly onSelectWorkspace: (workspaceId: Id) => void
  readonly onSetDefaultWorkspace: (workspaceId: Id) => void
  readonly onClearDefaultWorkspace: () => void
}

interface WorkspaceDetailsProps {
  readonly workspace: Workspace | undefined
  readonly counts: WorkspaceUsage | undefined
  readonly marked: MarkedWorkspaces
  readonly actions: WorkspaceActions
}

export function WorkspaceDetails({ workspace, ...rest }: WorkspaceDetailsProps) {
  const t = useTranslator()
  return (
    <section aria-label={t('선택한 워크스페이스 상세')} className="admin-center-details">
      {workspace ? (
        <Details workspace={workspace} {...rest} />
      ) : (
        <EmptyState
          icon={LayoutGrid}
          title={t('선택된 워크스페이스가 없습니다.')}
          className="admin-center-nothing"
        >
          {t('왼쪽 목록에서 공간을 선택해 주세요.')}
        </EmptyState>
      )}
    </section>
  )
}

function Details({
  workspace,
  counts,
  marked: { activeWorkspaceId, defaultWorkspaceId },
  actions,
}: WorkspaceDetailsProps & { readonly workspace: Workspace }) {
  const t = useTranslator()
  const { id } = workspace
  const isTeam = workspace.scope === 'TEAM'
  const isActive = id === activeWorkspaceId
  const isDefault = id === defaultWorkspaceId
  const facts: readonly Fact[] = [
    [t('공간 유형'), isTeam ? t('협업 워크스페이스') : t('개인 워크스페이스')],
    [t('접근 권한'), isTeam ? getRoleLabel(workspace.currentUserRole) : t('나만 사용')],
    [t('문서 형식'), workspaceFormatLabel(workspace.xmlEnabled)],
    [t('상태'), workspaceStatusTags(workspace, activeWorkspaceId, defaultWorkspaceId)],
  ]
  return (
    <>
      <header>
        <p className="admin-center-caption">
          {isActive ? t('현재 작업 중') : t('선택한 공간')}
          {isDefault && <Badge tone="outline">{t('기본 공간')}</Badge>}
        </p>
        <h3>{workspace.name}</h3>
        <p>{workspaceScopeDescription(workspace)}</p>
        <div className="admin-center-actions">
          <Button
            size="md"
            kind="primary"
            icon={isActive ? undefined : ArrowRight}
            disabled={isActive}
            onClick={() => actions.onSelectWorkspace(id)}
          >
            {isActive ? t('현재 작업 공간') : t('이 공간으로 이동')}
          </Button>
          <Button
            size="md"
            onClick={() =>
              isDefault ? actions.onClearDefaultWorkspace() : actions.onSetDefaultWorkspace(id)
            }
          >
            {isDefault ? t('기본 공간 해제') : t('기본 공간으로 설정')}
          </Button>
        </div>
      </header>
      <div>
        <h4>
          {t('공간 정보')} <small>{t('기본 공간은 로그인 후 먼저 열립니다.')}</small>
        </h4>
        <FactList facts={facts} />
      </div>
      <div>
        <h4>{t('현재 운영 현황')}</h4>
        <Figures>
          <Figure label={t('문서')} value={formatCountWithUnit(counts?.documentCount, '{0}개')} />
          <Figure
            label={t('공개 URL')}
            value={formatCountWithUnit(counts?.publicLinkCount, '{0}개')}
          />
          {isTeam ? (
            <Figure
              label={t('구성원')}
              value={formatCountWithUnit(counts?.memberCount, '{0}명::figure')}
            />
          ) : (
            <Figure label={t('운영 방식')} value={t('나만 사용')} />
          )}
        </Figures>
      </div>
    </>
  )
}
