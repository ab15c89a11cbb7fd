import { useState } from 'react'
import type { CurrentUser } from '../../../contract/api/account.ts'
import type { Id } from '../../../contract/api/common.ts'
import type { Workspace } from '../../../contract/api/workspaces.ts'
import { Badge } from '../../core/components/Badge.tsx'
import { Button } from '../../core/components/Button.tsx'
import { EmptyState } from '../../core/components/EmptyState.tsx'
import { ErrorPanel } from '../../core/components/ErrorPanel.tsx'
import { SegmentedControl } from '../../core/components/SegmentedControl.tsx'
import { Dialog } from '../../core/dialogs/Dialog.tsx'
import { accountName } from '../../core/display/accountName.ts'
import { useRovingFocus } from '../../core/keyboard/useRovingFocus.ts'
import { AppLanguageSwitch } from '../../core/language/AppLanguageSwitch.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import type { Usage } from '../../core/screens/administration.ts'
import { LaunchAtLoginSwitch } from './LaunchAtLoginSwitch.tsx'
import { WorkspaceCenterRow } from './WorkspaceCenterRow.tsx'
import { type WorkspaceActions, WorkspaceDetails } from './WorkspaceDetails.tsx'
import {
  listWorkspaces,
  type MarkedWorkspaces,
  type ScopeFilter,
  selectedOf,
} from './workspaceList.ts'
import '../columnsDialog.css'
import './WorkspaceCenterDialog.css'

interface WorkspaceCenterDialogProps extends MarkedWorkspaces, WorkspaceActions {
  readonly currentUser: CurrentUser
  readonly workspaces: readonly Workspace[]
  readonly usage: Usage
  readonly onClose: () => void
}

const ROWS = { items: '.admin-space' }

/** The account and the user's workspaces. Mounted while it is open. */
export function WorkspaceCenterDialog(props: WorkspaceCenterDialogProps) {
  const { currentUser, workspaces, activeWorkspaceId, defaultWorkspaceId, usage, onClose } = props
  const t = useTranslator()
  const rows = useRovingFocus(ROWS)
  const [filter, setFilter] = useState<ScopeFilter>('ALL')
  const [wantedId, setWantedId] = useState<Id | null>(
    activeWorkspaceId ?? defaultWorkspaceId ?? workspaces[0]?.id ?? null,
  )
  const listed = listWorkspaces(workspaces, filter, props)
  const selected = selectedOf(listed, wantedId)
  // What a filter has selected stays selected under the next one.
  if ((selected?.id ?? null) !== wantedId) setWantedId(selected?.id ?? null)

  const active = workspaces.find(({ id }) => id === activeWorkspaceId)
  const ownCount = workspaces.filter(({ sampleWorkspace }) => !sampleWorkspace).length
  return (
    <Dialog
      width="columns"
      header="line"
      hasPanes
      className="admin-columns-dialog admin-center"
      eyebrow={<span className="admin-center-account">{accountName(currentUser.username)}</span>}
      title={t('워크스페이스')}
      closeLabel={t('워크스페이스 센터 닫기')}
      initialFocus="panel"
      onClose={onClose}
      status={
        <>
          {active && (
            <div className="admin-center-active">
              <Badge tone="accent" title={active.name}>
                <span className="ui-truncate">{t('현재 {0}', { 0: active.name })}</span>
              </Badge>
            </div>
          )}
          <div className="admin-center-language">
            <AppLanguageSwitch compact />
          </div>
        </>
      }
    >
      <div className="admin-columns">
        <nav aria-label={t('워크스페이스 목록')}>
          <div className="admin-column-tools">
            <header className="admin-center-count">
              <h3>{t('내 공간')}</h3>
              <p>
                {usage.isLoading && usage.byId.size === 0
                  ? t('사용량을 확인하는 중')
                  : t('{0}개의 공간을 표시 중', { 0: listed.length })}
              </p>
              <p>{t('{0}개 운영', { 0: ownCount })}</p>
            </header>
            <SegmentedControl<ScopeFilter>
              label={t('공간 유형 필터')}
              className="admin-center-filter"
              options={[
                { value: 'ALL', label: t('전체') },
                { value: 'PERSONAL', label: t('개인') },
                { value: 'TEAM', label: t('협업') },
              ]}
              value={filter}
              onChange={setFilter}
            />
            {usage.message && <ErrorPanel message={t(usage.message)} onReload={usage.reload} />}
          </div>
          <div {...rows} className="admin-column-scroll">
            {listed.map((workspace) => (
              <WorkspaceCenterRow
                key={workspace.id}
                workspace={workspace}
                counts={usage.byId.get(workspace.id)}
                marked={props}
                isSelected={workspace === selected}
                onSelect={() => setWantedId(workspace.id)}
              />
            ))}
            {listed.length === 0 && (
              <EmptyState
                title={t('조건에 맞는 공간이 없습니다.')}
                action={
                  <Button kind="ghost" onClick={() => setFilter('ALL')}>
                    {t('전체 공간 보기')}
                  </Button>
                }
              />
            )}
          </div>
          <LaunchAtLoginSwitch />
        </nav>
        <WorkspaceDetails
          workspace={selected}
          counts={selected && usage.byId.get(selected.id)}
          marked={props}
          actions={props}
        />
      </div>
    </Dialog>
  )
}
