import { ChevronDown, Plus, UserPlus, X } from 'lucide-react'
import { type KeyboardEvent, type RefObject, useRef, useState } from 'react'
import type {
  InvitationCreateBody,
  Workspace,
  WorkspaceCreateBody,
} from '../../../contract/api/workspaces.ts'
import { Avatar } from '../../core/components/Avatar.tsx'
import { Badge } from '../../core/components/Badge.tsx'
import { Button } from '../../core/components/Button.tsx'
import { CopyButton } from '../../core/components/CopyButton.tsx'
import { IconButton } from '../../core/components/IconButton.tsx'
import { joinClassNames } from '../../core/components/joinClassNames.ts'
import { StatusLine } from '../../core/components/StatusLine.tsx'
import { useButtonFocus } from '../../core/components/useButtonFocus.ts'
import { DialogPortal } from '../../core/dialogs/DialogPortal.tsx'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import type { Message } from '../../core/message.ts'
import { getRoleLabel, isAdminRole } from '../../core/workspaces/roles.ts'
import { workspaceScopeLabel } from '../../core/workspaces/workspaceChoice.ts'
import { WorkspaceCreateDialog } from './WorkspaceCreateDialog.tsx'
import { WorkspaceInviteDialog } from './WorkspaceInviteDialog.tsx'
import { WorkspaceList } from './WorkspaceList.tsx'
import './WorkspaceSwitcher.css'

interface WorkspaceSwitcherProps {
  readonly workspaces: readonly Workspace[]
  readonly activeWorkspace: Workspace | null
  readonly defaultWorkspaceId: number | null
  readonly isLoading: boolean
  /** Nothing is known yet: the switcher keeps its place and says nothing. */
  readonly isAwaited: boolean
  readonly isCreating: boolean
  readonly isInviting: boolean
  readonly error: string
  readonly invitationMessage: Message
  readonly onSelect: (workspaceId: number) => void
  readonly onRetry: () => void
  readonly onCloseInvitationMessage: () => void
  /** True when it was created. */
  readonly onCreate: (workspace: WorkspaceCreateBody) => Promise<boolean>
  /** True when the invitation exists. */
  readonly onInvite: (invitation: InvitationCreateBody) => Promise<boolean>
}

const NO_INVITATION: InvitationCreateBody = { email: '', role: 'WORKER' }

type OpenPart = 'list' | 'create' | 'invite' | null

/** Which workspace is open, and the ways to another one. */
export function WorkspaceSwitcher(props: WorkspaceSwitcherProps) {
  useAppLanguage()
  const { workspaces, activeWorkspace, isLoading, isAwaited, invitationMessage } = props
  const trigger = useRef<HTMLButtonElement>(null)
  const [openPart, setOpenPart] = useState<OpenPart>(null)
  const [invitation, setInvitation] = useState(NO_INVITATION)
  const [invitingId, setInvitingId] = useState<number | null>(null)
  const close = () => setOpenPart(null)
  const openByKey = (event: KeyboardEvent) => {
    if (event.key !== 'ArrowDown' || isLoading) return
    event.preventDefault()
    setOpenPart('list')
  }
  const triggerFocus = useButtonFocus({
    ref: trigger,
    busy: isLoading,
    disabled: workspaces.length === 0,
    onClick: () => setOpenPart(openPart === 'list' ? null : 'list'),
  })
  const invite = async (record: InvitationCreateBody) => {
    if (await props.onInvite(record)) setInvitation(NO_INVITATION)
  }
  const mayInvite =
    activeWorkspace?.scope === 'TEAM' &&
    !activeWorkspace.sampleWorkspace &&
    isAdminRole(activeWorkspace.currentUserRole)
  // The team may close under the open dialog, and another one would get whom this one was to invite.
  if (openPart === 'invite' && activeWorkspace?.id !== invitingId) close()
  return (
    <div className={joinClassNames('app-switcher', isAwaited && 'is-awaited')}>
      <button
        {...triggerFocus}
        type="button"
        className="app-switcher-trigger"
        title={activeWorkspace?.name}
        aria-label={isAwaited ? translate('워크스페이스를 불러오는 중입니다.') : undefined}
        aria-expanded={openPart === 'list'}
        onKeyDown={openByKey}
      >
        <Avatar name={activeWorkspace?.name ?? ''} shape="square" />
        {!isAwaited && <TriggerText {...props} />}
        <ChevronDown />
      </button>
      <Button
        kind="ghost"
        icon={Plus}
        title={translate('새 워크스페이스 만들기')}
        busy={isLoading || props.isCreating}
        onClick={() => setOpenPart('create')}
      >
        <span className="app-switcher-button-text">{translate('새 공간')}</span>
      </Button>
      {mayInvite && (
        <Button
          kind="ghost"
          icon={UserPlus}
          title={translate('{0}에 초대', { 0: activeWorkspace.name })}
          busy={props.isInviting}
          onClick={() => {
            setInvitingId(activeWorkspace.id)
            setOpenPart('invite')
          }}
        >
          <span className="app-switcher-button-text">{translate('현재 팀에 초대')}</span>
        </Button>
      )}
      <SwitcherMessages {...props} trigger={trigger} isInviteDialogOpen={openPart === 'invite'} />
      {openPart === 'list' && (
        <WorkspaceList
          anchor={trigger}
          workspaces={workspaces}
          activeWorkspace={activeWorkspace}
          defaultWorkspaceId={props.defaultWorkspaceId}
          onSelect={(id) => {
            close()
            props.onSelect(id)
          }}
          onCreate={() => setOpenPart('create')}
          onClose={close}
        />
      )}
      {openPart === 'create' && (
        <DialogPortal>
          <WorkspaceCreateDialog
            workspaces={workspaces}
            isCreating={props.isCreating}
            error={props.error}
            onCreate={props.onCreate}
            onClose={close}
          />
        </DialogPortal>
      )}
      {openPart === 'invite' && activeWorkspace && (
        <DialogPortal>
          <WorkspaceInviteDialog
            workspaceName={activeWorkspace.name}
            isInviting={props.isInviting}
            message={invitationMessage}
            invitation={invitation}
            onChange={setInvitation}
            onSubmit={(record) => void invite(record)}
            onClose={close}
          />
        </DialogPortal>
      )}
    </div>
  )
}

function TriggerText({ activeWorkspace, defaultWorkspaceId }: WorkspaceSwitcherProps) {
  useAppLanguage()
  return (
    <span className="app-switcher-text">
      <span className="app-switcher-name">
        <Badge>
          {activeWorkspace ? workspaceScopeLabel(activeWorkspace.scope) : translate('선택::action')}
        </Badge>
        <strong>{activeWorkspace?.name ?? translate('워크스페이스 선택')}</strong>
      </span>
      <span className="app-switcher-role">
        {describeActive(activeWorkspace, defaultWorkspaceId)}
      </span>
    </span>
  )
}

/** What went wrong, or what is left to do, under the switcher. */
function SwitcherMessages({
  error,
  invitationMessage,
  isLoading,
  trigger,
  isInviteDialogOpen,
  onRetry,
  onCloseInvitationMessage,
}: WorkspaceSwitcherProps & {
  readonly trigger: RefObject<HTMLElement | null>
  readonly isInviteDialogOpen: boolean
}) {
  useAppLanguage()
  const showsInvitation = invitationMessage.text !== '' && !isInviteDialogOpen
  if (!error && !showsInvitation) return null
  return (
    <div className="app-switcher-messages">
      {error && (
        <StatusLine tone="error">
          {translate(error)}{' '}
          <Button kind="ghost" busy={isLoading} nextFocus={trigger} onClick={onRetry}>
            {translate('다시 불러오기')}
          </Button>
        </StatusLine>
      )}
      {showsInvitation && (
        <div className="app-switcher-invitation">
          <StatusLine tone={invitationMessage.tone}>{translate(invitationMessage.text)}</StatusLine>
          {invitationMessage.link && (
            <CopyButton value={invitationMessage.link} label={translate('초대 링크 복사')} />
          )}
          <IconButton
            icon={X}
            label={translate('메시지 닫기')}
            nextFocus={trigger}
            onClick={onCloseInvitationMessage}
          />
        </div>
      )}
    </div>
  )
}

function describeActive(workspace: Workspace | null, defaultId: number | null): string {
  if (!workspace) return translate('작업 공간을 선택해 주세요')
  return [
    getRoleLabel(workspace.currentUserRole),
    workspace.id === defaultId && translate('기본'),
    workspace.sampleWorkspace && translate('샘플'),
  ]
    .filter(Boolean)
    .join(' · ')
}
