/*
 * Shows the popover in which a user picks a workspace or starts a new one. Its head tells which
 * workspace is open and with which role; below, the workspaces are split by scope into a personal
 * and a team group, whose rows are buttons. A click on a row passes the id up through onSelect,
 * and it is the caller who closes the list and changes the active workspace.
 */
import { Plus } from 'lucide-react'
import { type RefObject, useEffect, useRef } from 'react'
import type { Workspace } from '../../../contract/api/workspaces.ts'
import { Badge } from '../../core/components/Badge.tsx'
import { Button } from '../../core/components/Button.tsx'
import { Popover } from '../../core/dialogs/Popover.tsx'
import { useRovingFocus } from '../../core/keyboard/useRovingFocus.ts'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { getRoleLabel } from '../../core/workspaces/roles.ts'
import { countWorkspaces, workspaceCountLabel } from './workspaceNames.ts'
import './WorkspaceList.css'

interface WorkspaceListProps {
  readonly anchor: RefObject<HTMLElement | null>
  readonly workspaces: readonly Workspace[]
  /**
   * When null, the head asks the user to choose and no row is marked as current.
   */
  readonly activeWorkspace: Workspace | null
  /**
   * Null matches no row, as the ids are numbers.
   */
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
  // These props go on the element around both groups, so one set of keys covers personal and team
  // rows alike. The selector must stay the same as the class name in WorkspaceRow.
  const rows = useRovingFocus({
    items: '.app-workspace-row',
    // The title is the bare name, whereas the text of a row also holds the role and the marks
    // behind it.
    textOf: (row) => row.title,
  })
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
      <div className="app-workspace-groups" {...rows}>
        <WorkspaceGroup
          {...props}
          scope="PERSONAL"
          label={translate('개인 공간')}
          count={count.personal}
        />
        <WorkspaceGroup {...props} scope="TEAM" label={translate('팀 공간')} count={count.team} />
      </div>
      <Button kind="primary" size="md" icon={Plus} block onClick={onCreate}>
        {translate('새 공간 만들기')}
      </Button>
    </Popover>
  )
}

/**
 * Gets the full list and picks out its own scope, so both groups can be given the same props.
 */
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
  /**
   * Worked out by countWorkspaces for the heading; the text for an empty group goes by the
   * filtered rows instead.
   */
  readonly count: number
}) {
  useAppLanguage()
  const own = workspaces.filter((workspace) => workspace.scope === scope)
  return (
    <section className="app-workspace-group" aria-label={label}>
      <header>
        <h2>{label}</h2>
        <span>{workspaceCountLabel(count)}</span>
      </header>
      {own.length === 0 && <p>{translate('아직 만든 공간이 없습니다.')}</p>}
      {own.map((workspace) => (
        <WorkspaceRow
          key={workspace.id}
          workspace={workspace}
          isActive={workspace.id === activeWorkspace?.id}
          isDefault={workspace.id === defaultWorkspaceId}
          onSelect={() => onSelect(workspace.id)}
        />
      ))}
    </section>
  )
}

/**
 * A false isActive is passed on as undefined, which leaves aria-current out instead of writing it
 * as "false".
 */
function WorkspaceRow({
  workspace,
  isActive,
  isDefault,
  onSelect,
}: {
  readonly workspace: Workspace
  readonly isActive: boolean
  readonly isDefault: boolean
  readonly onSelect: () => void
}) {
  useAppLanguage()
  const row = useRef<HTMLButtonElement>(null)
  // The keys start from the open workspace.
  useEffect(() => {
    // Runs after mounting and whenever isActive changes, so a row that becomes the open one under
    // a shown list takes the focus too. Other rows leave the focus alone.
    if (isActive) row.current?.focus()
  }, [isActive])
  return (
    <button
      ref={row}
      type="button"
      className="app-workspace-row"
      title={workspace.name}
      aria-current={isActive || undefined}
      onClick={onSelect}
    >
      <strong>{workspace.name}</strong>
      <span>{getRoleLabel(workspace.currentUserRole)}</span>
      {workspace.sampleWorkspace && <span>{translate('샘플')}</span>}
      {isDefault && <span>{translate('기본')}</span>}
      {isActive && <Badge tone="accent">{translate('현재')}</Badge>}
    </button>
  )
}

/**
 * Names the kind of a single workspace. Its translation keys end in "::one" to keep them apart
 * from the group headings, which use the same Korean words.
 */
function spaceLabel(workspace: Workspace | null): string {
  if (!workspace) return translate('공간 선택')
  return workspace.scope === 'PERSONAL' ? translate('개인 공간::one') : translate('팀 공간::one')
}
