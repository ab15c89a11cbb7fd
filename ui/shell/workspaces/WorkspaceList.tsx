import { Plus } from 'lucide-react'
import type { RefObject } from 'react'
import type { Workspace } from '../../../contract/api/workspaces.ts'
import { Badge } from '../../core/components/Badge.tsx'
import { Button } from '../../core/components/Button.tsx'
import { Popover } from '../../core/dialogs/Popover.tsx'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { getRoleLabel } from '../../core/workspaces/roles.ts'
import { countWorkspaces, workspaceCountLabel } from './workspaceNames.ts'
import './WorkspaceList.css'

interface WorkspaceListProps {
  readonly anchor: RefObject<HTMLElement | null>
  readonly workspaces: readonly Workspace[]
  readonly activeWorkspace: Workspace | null
  readonly defaultWorkspaceId: number | null
  readonly onSelect: (workspaceId: number) => void
  readonly onCreate: () => void
  readonly onClose: () => void
}

/** The popover with the user's personal and team workspaces. */
export function WorkspaceList(props: WorkspaceListProps) {
  useAppLanguage()
  const { anchor, workspaces, activeWorkspace, onCreate, onClose } = props
  const count = countWorkspaces(workspaces)
  return (
    <Popover
      anchor={anchor}
      label={translate('워크스페이스 선택')}
      width={340}
      align="start"
      className="app-workspace-list"
      onClose={onClose}
    >
      <div className="app-workspace-current">
        <span>{translate('현재 작업 공간')}</span>
        <strong>{activeWorkspace?.name ?? translate('선택된 워크스페이스 없음')}</strong>
        <Badge tone="accent">{spaceLabel(activeWorkspace)}</Badge>
        <p>
          {activeWorkspace
            ? translate('{0} 권한으로 작업 중입니다.', {
                0: getRoleLabel(activeWorkspace.currentUserRole),
              })
            : translate('문서 작업을 시작할 공간을 선택해 주세요.')}
        </p>
      </div>
      <WorkspaceGroup
        {...props}
        scope="PERSONAL"
        label={translate('개인 공간')}
        count={count.personal}
      />
      <WorkspaceGroup {...props} scope="TEAM" label={translate('팀 공간')} count={count.team} />
      <Button kind="primary" size="md" icon={Plus} block onClick={onCreate}>
        {translate('새 공간 만들기')}
      </Button>
    </Popover>
  )
}

function WorkspaceGroup({
  workspaces,
  activeWorkspace,
  defaultWorkspaceId,
  onSelect,
  scope,
  label,
  count,
}: WorkspaceListProps & {
  readonly scope: Workspace['scope']
  readonly label: string
  readonly count: number
}) {
  useAppLanguage()
  const own = workspaces.filter((workspace) => workspace.scope === scope)
  return (
    <section className="app-workspace-group" aria-label={label}>
      <header>
        <h3>{label}</h3>
        <span>{workspaceCountLabel(count)}</span>
      </header>
      {own.length === 0 && <p>{translate('아직 만든 공간이 없습니다.')}</p>}
      {own.map((workspace) => {
        const isActive = workspace.id === activeWorkspace?.id
        return (
          <button
            key={workspace.id}
            type="button"
            className="app-workspace-row"
            aria-current={isActive || undefined}
            onClick={() => onSelect(workspace.id)}
          >
            <strong>{workspace.name}</strong>
            <span>{getRoleLabel(workspace.currentUserRole)}</span>
            {workspace.sampleWorkspace && <span>{translate('샘플')}</span>}
            {workspace.id === defaultWorkspaceId && <span>{translate('기본')}</span>}
            {isActive && <Badge tone="accent">{translate('현재')}</Badge>}
          </button>
        )
      })}
    </section>
  )
}

function spaceLabel(workspace: Workspace | null): string {
  if (!workspace) return translate('공간 선택')
  return workspace.scope === 'PERSONAL' ? translate('개인 공간::one') : translate('팀 공간::one')
}
