/*
 * Draws the header of the application from one Shell object: where the user is, the workspace
 * switcher, the inboxes, and the help, tool and account buttons. Clicks go back to functions of
 * the shell or its parts, and the outcome returns as new props, so no state is kept here. An
 * effect clears the messages about invitations and workspace creation when the menu changes. Texts
 * of varying length also carry all their possible wordings in data-reserve, for the style sheet to
 * use.
 */
import { LifeBuoy, UserRound, Wrench } from 'lucide-react'
import { useEffect, useId } from 'react'
import type { WorkspaceScope } from '../../../contract/api/workspaces.ts'
import type { AppMenuId } from '../../../contract/menus.ts'
import { BrandLogo } from '../../core/brand/BrandLogo.tsx'
import { Avatar } from '../../core/components/Avatar.tsx'
import { Badge } from '../../core/components/Badge.tsx'
import { Button } from '../../core/components/Button.tsx'
import { AppLanguageSwitch } from '../../core/language/AppLanguageSwitch.tsx'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { MAIN_MENU_ITEMS } from '../../core/menus/mainMenu.ts'
import { ThemeButton } from '../../core/theme/ThemeButton.tsx'
import { getRoleLabel } from '../../core/workspaces/roles.ts'
import { workspaceScopeLabel } from '../../core/workspaces/workspaceChoice.ts'
import { NotificationInbox } from '../notifications/NotificationInbox.tsx'
import type { Shell } from '../useShell.ts'
import { InvitationInbox } from '../workspaces/InvitationInbox.tsx'
import { WorkspaceSwitcher } from '../workspaces/WorkspaceSwitcher.tsx'
import { HeaderText } from './HeaderText.tsx'
import './AppHeader.css'

/** The bar across the top. In the desktop application it also is the window's title bar. */
export function AppHeader({ shell }: { readonly shell: Shell }) {
  useAppLanguage()
  const { workspaces, membership, live, invitations } = shell
  const workspace = workspaces.activeWorkspace
  // While the list is awaited there may be no active workspace yet. The scope pill is drawn all
  // the same, empty, so that it does not push its neighbours aside when the scope arrives.
  const isAwaited = workspaces.list === 'awaited'
  // Both functions are taken out of their channels so that the effect can depend on them alone.
  // Depending on the channel objects would run it whenever one of those is rebuilt, for example
  // when a message is set, and the message would vanish at once.
  const { clearMessage: clearInvitation } = membership.invitationChannel
  const { clearMessage: clearCreation } = workspaces.creation
  // biome-ignore lint/correctness/useExhaustiveDependencies: what was told stays behind with its menu
  useEffect(() => {
    // Neither call reads the active menu; it is in the dependency list purely as the trigger. The
    // effect also runs after the first render, and again if one of the two functions changes its
    // identity, so both have to stay the same between renders for a message to last.
    clearInvitation()
    clearCreation()
  }, [clearInvitation, clearCreation, shell.activeMenu])
  return (
    <header className="app-header">
      <div className="app-header-brand">
        <BrandLogo className="app-header-logo" />
        {(workspace || isAwaited) && <ScopePill scope={workspace?.scope} />}
        <CurrentView menu={shell.activeMenu} />
        <WorkspaceSwitcher
          workspaces={workspaces.workspaces}
          activeWorkspace={workspace}
          defaultWorkspaceId={workspaces.defaultWorkspaceId}
          isReading={workspaces.isReading}
          list={workspaces.list}
          creation={workspaces.creation}
          isInviting={membership.invitationChannel.running?.kind === 'invite'}
          error={workspaces.error}
          invitationMessage={membership.invitationChannel.message}
          onSelect={(id) => void shell.selectWorkspace(id)}
          onRetry={workspaces.reload}
          onCloseInvitationMessage={clearInvitation}
          onCreate={shell.createWorkspace}
          onInvite={membership.invite}
        />
      </div>
      <div className="app-header-actions">
        <AppLanguageSwitch compact />
        <NotificationInbox
          notifications={live.feed.notifications}
          unreadCount={live.feed.unreadCount}
          isLoading={live.feed.isLoading}
          workspaceNameById={workspaces.workspaceNameById}
          onOpen={live.feed.reload}
          onRead={live.feed.markRead}
          onReadAll={live.feed.markAllRead}
          onSelect={(notification) => void shell.selectNotification(notification)}
        />
        <InvitationInbox
          invitations={invitations.list}
          isLoading={invitations.isLoading}
          updatingInvitationId={invitations.updatingId}
          onOpen={invitations.reload}
          onAccept={invitations.accept}
          onDecline={invitations.decline}
        />
        <Button
          kind="ghost"
          icon={LifeBuoy}
          title={translate('오류 문의 보내기')}
          onClick={() => shell.setOpenDialog('inquiry')}
        >
          <HeaderText>{translate('오류 문의')}</HeaderText>
        </Button>
        <Button
          kind="ghost"
          icon={Wrench}
          title={translate('JSON / SQL 도구를 별도 창으로 열기')}
          onClick={() => void shell.tools.open()}
        >
          <HeaderText>{translate('도구')}</HeaderText>
        </Button>
        <ThemeButton />
        <AccountButton shell={shell} />
        <Button kind="ghost" onClick={() => void shell.signOut()}>
          {translate('로그아웃')}
        </Button>
      </div>
    </header>
  )
}

/**
 * ScopePill joins the labels of these scopes with line breaks into data-reserve. The labels are
 * looked up while rendering and not here, so they are not frozen in the language that was set when
 * the module loaded.
 */
const SCOPES: readonly WorkspaceScope[] = ['PERSONAL', 'TEAM']

/** Without a scope it only keeps its place. */
function ScopePill({ scope }: { readonly scope: WorkspaceScope | undefined }) {
  useAppLanguage()
  return (
    <Badge tone="outline" className="app-header-scope">
      <span className="app-header-steady" data-reserve={SCOPES.map(workspaceScopeLabel).join('\n')}>
        {scope && workspaceScopeLabel(scope)}
      </span>
    </Badge>
  )
}

/**
 * A menu that is missing from MAIN_MENU_ITEMS leaves the name undefined: the span then has no text
 * and no title, but still carries the labels of the main menu in data-reserve.
 */
function CurrentView({ menu }: { readonly menu: AppMenuId }) {
  useAppLanguage()
  const name = MAIN_MENU_ITEMS.find(({ id }) => id === menu)?.label
  return (
    <span
      className="app-header-view app-header-steady"
      aria-current="page"
      title={name}
      data-reserve={MAIN_MENU_ITEMS.map(({ label }) => label).join('\n')}
    >
      {name}
    </span>
  )
}

/**
 * The aria-label replaces the content of the button as its accessible name, so the user's name and
 * role inside would not be announced by it. The aria-describedby brings them back as the
 * description.
 */
function AccountButton({ shell: { user, workspaces, setOpenDialog } }: { readonly shell: Shell }) {
  useAppLanguage()
  // With || an empty display name falls back to the general word too, which ?? would not do.
  const name = user?.displayName || translate('사용자')
  // False while the list is awaited, so that no role is shown before the active workspace is
  // known. Both uses below skip a false or empty role.
  const role =
    workspaces.list !== 'awaited' && getRoleLabel(workspaces.activeWorkspace?.currentUserRole)
  // 'kim' with the role 'Owner' gives 'kim · Owner'. The filter drops a missing part together with
  // its separator, so without a role it is just 'kim'.
  const account = [user?.username, role].filter(Boolean).join(' · ')
  const label = translate('계정 정보 열기')
  // Ties the button to its text with an id that no other component on the page gets from useId.
  const textId = useId()
  return (
    <button
      type="button"
      className="app-header-account"
      aria-label={label}
      aria-describedby={textId}
      title={label}
      onClick={() => setOpenDialog('workspace-center')}
    >
      <Avatar size="sm">
        <UserRound />
      </Avatar>
      <span id={textId} className="app-header-account-text">
        <strong title={name}>{name}</strong>
        <span className="app-header-account-facts" title={account}>
          <span className="ui-truncate">{user?.username}</span>
          {role && <span>{` · ${role}`}</span>}
        </span>
      </span>
    </button>
  )
}
