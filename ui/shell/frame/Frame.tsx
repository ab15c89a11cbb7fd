/*
 * Arranges everything around the screens of a signed-in user: header, navigation, notices, toasts,
 * assistant and dialogs, with ScreenHost in the middle. One Shell object is handed down, and the
 * callbacks lead back to it, so the components here keep no state of their own. When another page
 * covers the window, the frame stays mounted and is merely hidden, and HiddenScreenContext passes
 * that on to whatever is inside. Effects that matter only to a visible frame therefore follow
 * isHidden and not mounting.
 */
import { ArrowLeft } from 'lucide-react'
import { useEffect } from 'react'
import { HOME_PATHS } from '../../../contract/routes/paths.ts'
import { WorkspaceCenterDialog } from '../../admin/center/WorkspaceCenterDialog.tsx'
import { BrandLogo } from '../../core/brand/BrandLogo.tsx'
import { ButtonLink } from '../../core/components/Button.tsx'
import { joinClassNames } from '../../core/components/joinClassNames.ts'
import { desktopBridge } from '../../core/desktop.ts'
import { DialogPortal } from '../../core/dialogs/DialogPortal.tsx'
import { HiddenScreenContext } from '../../core/dialogs/hiddenScreen.ts'
import { catchLostFocus } from '../../core/keyboard/focusPlace.ts'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { useRootFlag } from '../../core/layout/useRootFlag.ts'
import { APP_VERSION } from '../../core/settings/buildSettings.ts'
import { isMenuVisible } from '../../core/workspaces/access.ts'
import { AiAssistantWidget } from '../../integrations/assistant/AiAssistantWidget.tsx'
import { DeveloperToolsDialog } from '../../tools/formatters/tools/DeveloperToolsDialog.tsx'
import { NotificationToastStack } from '../notifications/NotificationToastStack.tsx'
import { TakenAwayNotice } from '../places/TakenAwayNotice.tsx'
import { RecentWorkBar } from '../recentWork/RecentWorkBar.tsx'
import { ScreenHost } from '../screens/ScreenHost.tsx'
import { SCREENS } from '../screens/screens.ts'
import type { Shell } from '../useShell.ts'
import { AppHeader } from './AppHeader.tsx'
import { ErrorInquiry } from './ErrorInquiry.tsx'
import { CONTENT_ID, useFocusAtTop } from './focusRegion.ts'
import { SkipLink } from './SkipLink.tsx'
import { WorkspaceNavigation } from './WorkspaceNavigation.tsx'
import './Frame.css'

interface FrameProps {
  readonly shell: Shell
  /** Another page covers the window; the screens keep their state. */
  readonly isHidden: boolean
}

/** What surrounds every screen of a signed-in user. */
export function Frame({ shell, isHidden }: FrameProps) {
  useAppLanguage()
  const { activeMenu, places, live } = shell
  // When the frame comes back into view, this puts the focus on the outer div, but only if the
  // focus had fallen back to the body; a control that already holds it keeps it. The returned ref
  // has to stay on the element that encloses the whole frame.
  const frame = useFocusAtTop<HTMLDivElement>(!isHidden)
  // Hiding does not unmount the frame, so the flag has to be tied to isHidden; otherwise it would
  // remain on the root element while another page is shown.
  useRootFlag('data-app-frame', !isHidden)
  // The empty list runs catchLostFocus once per mount, hidden or not. React treats what it returns
  // as the cleanup for unmounting, so it may return nothing but a function or undefined.
  useEffect(catchLostFocus, [])
  return (
    <HiddenScreenContext value={isHidden}>
      <div
        ref={frame}
        hidden={isHidden}
        className={joinClassNames(
          'app-shell app-frame',
          shell.isDesktopMacWindow && 'app-frame-mac-window',
        )}
      >
        <SkipLink />
        <NotificationToastStack
          toasts={shell.announcements.toasts}
          onDismiss={shell.announcements.dismiss}
          onSelect={shell.announcements.selectToast}
        />
        <NarrowWindowNotice />
        <div className="app-surface">
          <AppHeader shell={shell} />
          {shell.user?.demoMode && (
            <aside className="app-demo-notice">
              {translate(
                '현재 앱 v{0}와 동일한 데모입니다. 기능은 자유롭게 체험할 수 있지만 변경 사항은 요청이 끝나면 저장되지 않고, 메일 발송도 실제로 전송되지 않습니다.',
                { 0: APP_VERSION },
              )}
            </aside>
          )}
          <RecentWorkBar places={places} />
          <div className="app-body">
            <WorkspaceNavigation
              activeMenu={activeMenu}
              visibleMenus={shell.visibleMenus}
              badgeCounts={{
                'review-center': live.badges.reviews.value,
                shared: live.badges.unseen.value,
                'received-shared': live.badges.requests.value,
              }}
              onNavigate={(menu) => void shell.navigate(menu)}
            />
            <main id={CONTENT_ID} className="app-main">
              <TakenAwayNotice shell={shell} />
              <ScreenHost shell={shell} screens={SCREENS} />
            </main>
          </div>
        </div>
        <Assistant shell={shell} />
        <FrameDialogs shell={shell} />
      </div>
    </HiddenScreenContext>
  )
}

/**
 * Gives the assistant the open workspace, the menus it may lead to and the place that is shown.
 * Its requests to navigate take one of two ways: with a document, places.openDocument opens that
 * and the menu is not used; without one, shell.navigate opens the menu.
 */
function Assistant({ shell }: { readonly shell: Shell }) {
  const { visibleMenus, places } = shell
  const workspace = shell.workspaces.activeWorkspace
  // Needs an active workspace in which the 'ai-integration' menu is visible. When either is lost,
  // for example by switching workspaces, the widget is unmounted and loses the state it held.
  if (!workspace || !isMenuVisible('ai-integration', workspace)) return null
  return (
    <AiAssistantWidget
      workspace={workspace}
      activeMenu={shell.activeMenu}
      availableMenus={visibleMenus.map(({ id }) => id)}
      screenContext={places.shown}
      demoMode={shell.user?.demoMode === true}
      onNavigate={(menu, document) =>
        void (document ? places.openDocument(document) : shell.navigate(menu))
      }
      drafts={{
        isBeingWritten: places.isBeingWritten,
        // The void drops the promise, so the widget is not told when or whether the draft has
        // opened.
        onOpenDraft: (draft) => void places.openDraft(draft),
      }}
    />
  )
}

/**
 * shell.openDialog holds a single value, so the workspace center and the inquiry form exclude each
 * other. The developer tools have a flag of their own in tools and can be open along with either.
 * The workspace center also waits for a user, since it is handed one as currentUser.
 */
function FrameDialogs({ shell }: { readonly shell: Shell }) {
  const { user, workspaces, usage, tools } = shell
  return (
    <>
      {shell.openDialog === 'workspace-center' && user && (
        <DialogPortal>
          <WorkspaceCenterDialog
            currentUser={user}
            workspaces={workspaces.workspaces}
            activeWorkspaceId={workspaces.activeWorkspace?.id ?? null}
            defaultWorkspaceId={workspaces.defaultWorkspaceId}
            usage={usage}
            onClose={() => shell.setOpenDialog(null)}
            onSelectWorkspace={(id) => {
              // Closes before the switch starts, so the dialog is not left standing while the
              // promise of selectWorkspace is pending.
              shell.setOpenDialog(null)
              void shell.selectWorkspace(id)
            }}
            onSetDefaultWorkspace={workspaces.setDefault}
            onClearDefaultWorkspace={() => workspaces.setDefault(null)}
          />
        </DialogPortal>
      )}
      {shell.openDialog === 'inquiry' && <ErrorInquiry shell={shell} />}
      {tools.isDialogOpen && <DeveloperToolsDialog onClose={tools.closeDialog} />}
    </>
  )
}

/** Shown in place of the application where the window is too narrow for it. */
function NarrowWindowNotice() {
  // The language picks the matching home page for the link, which is left out where
  // desktopBridge() returns something. Nothing here measures the window: the notice is rendered at
  // every width, and the style sheet has to decide when it is seen.
  const language = useAppLanguage()
  return (
    <div className="app-narrow-notice">
      <BrandLogo />
      <p className="app-narrow-caption">Desktop Workspace</p>
      <h1>
        {translate('데스크톱 화면에서')}
        <br />
        {translate('이어가 주세요')}
      </h1>
      <p>{translate('문서 트리, 편집 본문, 실시간 미리보기를 함께 보는 작업 화면입니다.')}</p>
      {!desktopBridge() && (
        <ButtonLink kind="primary" size="lg" icon={ArrowLeft} href={HOME_PATHS[language]}>
          {translate('홈페이지로 돌아가기')}
        </ButtonLink>
      )}
      <p className="app-narrow-foot">{translate('최소 768px 이상 화면에 맞춰 표시됩니다.')}</p>
      <p className="app-narrow-foot">
        {translate('화면을 확대했다면 Ctrl+0(Mac은 ⌘0)으로 실제 크기로 돌아갈 수 있습니다.')}
      </p>
    </div>
  )
}
