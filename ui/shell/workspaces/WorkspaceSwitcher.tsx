/*
 * Draws the control for the open workspace: a trigger for the list, a button for creating and, for
 * those who may, one for inviting. One state names the open part, so the list and the two dialogs
 * never show together. Workspaces, running actions and messages come in as props; the component
 * itself keeps just the open part and the invitation being written. The outcome of an action is
 * told in its dialog while that is open, and under the switcher otherwise.
 */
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
import type { FrameOffer } from '../../core/screens/frameOffer.ts'
import type { ActionChannel } from '../../core/state/useActionChannel.ts'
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
  /**
   * With 'known' the list stays usable while it is read anew; with 'awaited' the trigger shows no
   * text.
   */
  readonly list: FrameOffer['workspaceList']
  /** The list is on its way, perhaps anew. */
  readonly isReading: boolean
  readonly isInviting: boolean
  /** Of the list. */
  readonly error: string
  /**
   * As long as running is not null, the create button is busy. The message is shown in the dialog
   * or under the switcher, never in both.
   */
  readonly creation: Pick<ActionChannel<'create'>, 'running' | 'message' | 'clearMessage'>
  readonly invitationMessage: Message
  readonly onSelect: (workspaceId: number) => void
  readonly onRetry: () => void
  readonly onCloseInvitationMessage: () => void
  /** True when it was created. */
  readonly onCreate: (workspace: WorkspaceCreateBody) => Promise<boolean>
  /** True when the invitation exists. */
  readonly onInvite: (invitation: InvitationCreateBody) => Promise<boolean>
}

interface WrittenInvitation extends InvitationCreateBody {
  /** The team that it was written for; no other gets it. */
  readonly workspaceId: number | null
}

/**
 * A workspaceId of null equals no team's id, so the first opening replaces this with a draft for
 * the open team.
 */
const NO_INVITATION: WrittenInvitation = { email: '', role: 'WORKER', workspaceId: null }

type OpenPart = 'list' | 'create' | 'invite' | null

/** Which workspace is open, and the ways to another one. */
export function WorkspaceSwitcher(props: WorkspaceSwitcherProps) {
  useAppLanguage()
  const { workspaces, activeWorkspace, creation, invitationMessage } = props
  // The switcher keeps its place and says nothing.
  const isAwaited = props.list === 'awaited'
  // Reading a list anew keeps nobody from choosing.
  const isLoading = props.isReading && props.list !== 'known'
  // Anchors the list, and is where the focus is sent from the message buttons, which may vanish
  // once pressed.
  const trigger = useRef<HTMLButtonElement>(null)
  const [openPart, setOpenPart] = useState<OpenPart>(null)
  const [invitation, setInvitation] = useState(NO_INVITATION)
  const close = () => setOpenPart(null)
  // Clears the last failure first, since the fresh dialog would show it at once. Called from the
  // list, it also closes the list, because 'create' takes the place of 'list'.
  const openCreation = () => {
    creation.clearMessage()
    setOpenPart('create')
  }
  // The arrow only ever opens the list, whereas a click toggles it. Preventing the default keeps
  // the page from scrolling.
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
  const openInvitation = (workspaceId: number) => {
    // A draft for team 2 is still there when the dialog opens again for team 2; for team 3 an
    // empty one with workspaceId 3 replaces it. React applies both updates in one render. A render
    // with 'invite' open and the old id would close the dialog again.
    if (invitation.workspaceId !== workspaceId) setInvitation({ ...NO_INVITATION, workspaceId })
    setOpenPart('invite')
  }
  const invite = async (record: InvitationCreateBody) => {
    // The draft is wiped only once the invitation exists. After a false answer the address and
    // role are still there when the dialog is opened again.
    if (await props.onInvite(record)) setInvitation(NO_INVITATION)
  }
  // Without an active workspace the first comparison already fails. As this is a const, TypeScript
  // takes a true value as proof that activeWorkspace is not null, and the code below relies on
  // that.
  const mayInvite =
    activeWorkspace?.scope === 'TEAM' &&
    !activeWorkspace.sampleWorkspace &&
    isAdminRole(activeWorkspace.currentUserRole)
  // The team may close under the open dialog, or its role be taken away.
  const isInvitationDue = mayInvite && activeWorkspace.id === invitation.workspaceId
  // Sets state while rendering, which React permits for a component's own state: it drops this
  // output and renders again at once. The next pass finds openPart null, so this cannot loop. Team
  // 3 thus never gets a dialog with the address typed for team 2.
  if (openPart === 'invite' && !isInvitationDue) close()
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
        <Avatar name={activeWorkspace?.name ?? ''} shape="square" size="sm" />
        {!isAwaited && <TriggerText {...props} />}
        <ChevronDown />
      </button>
      <Button
        kind="ghost"
        className="app-switcher-button app-switcher-create"
        icon={Plus}
        title={translate('새 워크스페이스 만들기')}
        busy={isLoading || creation.running !== null}
        onClick={openCreation}
      >
        <span className="app-switcher-button-text">{translate('새 공간')}</span>
      </Button>
      {mayInvite && (
        <Button
          kind="ghost"
          className="app-switcher-button"
          icon={UserPlus}
          title={translate('{0}에 초대', { 0: activeWorkspace.name })}
          busy={props.isInviting}
          onClick={() => openInvitation(activeWorkspace.id)}
        >
          <span className="app-switcher-button-text">{translate('현재 팀에 초대')}</span>
        </Button>
      )}
      <SwitcherMessages {...props} trigger={trigger} openPart={openPart} />
      {openPart === 'list' && (
        <WorkspaceList
          anchor={trigger}
          workspaces={workspaces}
          activeWorkspace={activeWorkspace}
          defaultWorkspaceId={props.defaultWorkspaceId}
          onSelect={(id) => {
            // The list does not close itself on a choice, so it is done here.
            close()
            props.onSelect(id)
          }}
          onCreate={openCreation}
          onClose={close}
        />
      )}
      {openPart === 'create' && (
        <DialogPortal>
          <WorkspaceCreateDialog
            workspaces={workspaces}
            isCreating={creation.running !== null}
            error={creation.message.text}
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
            onChange={(next) => setInvitation({ ...invitation, ...next })}
            onSubmit={(record) => void invite(record)}
            onClose={close}
          />
        </DialogPortal>
      )}
    </div>
  )
}

/**
 * Left out while the list is awaited; the trigger then has an aria-label to speak for it.
 */
function TriggerText({ activeWorkspace, defaultWorkspaceId }: WorkspaceSwitcherProps) {
  useAppLanguage()
  return (
    <span className="app-switcher-text">
      <span className="app-switcher-name">
        <Badge size="xs" className="app-switcher-scope">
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
  trigger,
  openPart,
  ...props
}: WorkspaceSwitcherProps & {
  readonly trigger: RefObject<HTMLElement | null>
  /**
   * Tells which dialog already shows its own message, so that it is not repeated here.
   */
  readonly openPart: OpenPart
}) {
  useAppLanguage()
  // One line serves both kinds of error, and that of the list wins: with 'later' from the list and
  // 'too many' from a creation, the user reads 'later'.
  const { creation, invitationMessage } = props
  const retry = () => {
    // Reading the list again would not take away the message of a failed creation, so it is
    // cleared separately.
    creation.clearMessage()
    props.onRetry()
  }
  // An open dialog says by itself how its action went.
  const error = props.error || (openPart === 'create' ? '' : creation.message.text)
  // Only the invitation's own dialog hides this message; it can stand next to an error.
  const showsInvitation = invitationMessage.text !== '' && openPart !== 'invite'
  if (!error && !showsInvitation) return null
  return (
    <div className="app-switcher-messages">
      {error && (
        <StatusLine tone="error">
          {translate(error)}{' '}
          <Button kind="ghost" busy={props.isReading} nextFocus={trigger} onClick={retry}>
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
            onClick={props.onCloseInvitationMessage}
          />
        </div>
      )}
    </div>
  )
}

/**
 * Joins the role and the marks that apply, such as "role · 기본 · 샘플" for a sample that is also the
 * default. Marks that do not apply are false and are filtered out, so no stray separator is left.
 */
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
