import { useCallback, useEffect, useEffectEvent, useLayoutEffect, useState } from 'react'
import type { CurrentUser } from '../../contract/api/account.ts'
import type { Notification } from '../../contract/api/notifications.ts'
import type { WorkspaceCreateBody } from '../../contract/api/workspaces.ts'
import type { AppMenuId } from '../../contract/menus.ts'
import { logout } from '../core/api/account.ts'
import { markSharedDocumentsSeen } from '../core/api/publishedDocuments.ts'
import { desktopBridge } from '../core/desktop.ts'
import { translate } from '../core/language/translate.ts'
import { useAppLanguage } from '../core/language/useAppLanguage.ts'
import { replaceLocation } from '../core/routes/history.ts'
import { useRouteState } from '../core/routes/useRouteState.ts'
import type { EndpointTestSeed } from '../core/screens/endpointTestSeed.ts'
import { useColorTheme } from '../core/theme/useColorTheme.ts'
import { useInvitationLink } from './links/useInvitationLink.ts'
import { useReceivedShareLink } from './links/useReceivedShareLink.ts'
import { useSocialAuthBackGuard } from './links/useSocialAuthBackGuard.ts'
import { useLiveUpdates } from './live/useLiveUpdates.ts'
import { useDesktopNotifications } from './notifications/useDesktopNotifications.ts'
import { useNotificationTargets } from './notifications/useNotificationTargets.ts'
import { isDocsMenu } from './recentWork/items.ts'
import { useRecentWork } from './recentWork/useRecentWork.ts'
import { useRecentWorkTargetCheck } from './recentWork/useRecentWorkTargetCheck.ts'
import { activeInstance, addInstance, changeInstance } from './screens/docsEditors.ts'
import { mayLeaveUnsavedWork } from './screens/unsavedWork.ts'
import { hasUnsavedPages, NO_OWNED_DOCS_EDITORS, useDocsEditors } from './screens/useDocsEditors.ts'
import { useEndpointTestHandoff } from './screens/useEndpointTestHandoff.ts'
import { useAuthSession } from './session/useAuthSession.ts'
import { useFrameUser } from './session/useFrameUser.ts'
import { useDeveloperTools } from './tools/useDeveloperTools.ts'
import { useDesktopUpdateGate } from './update/useDesktopUpdateGate.ts'
import { useActiveMenu } from './useActiveMenu.ts'
import { useReadableState } from './useReadableState.ts'
import { useMembership } from './workspaces/useMembership.ts'
import { usePendingInvitations } from './workspaces/usePendingInvitations.ts'
import { useWorkspaces } from './workspaces/useWorkspaces.ts'
import { useWorkspaceUsage } from './workspaces/useWorkspaceUsage.ts'

export type Shell = ReturnType<typeof useShell>

/** Everything that lives as long as the window of the signed-in application. */
export function useShell() {
  const isDesktop = desktopBridge()?.isDesktop === true
  const language = useAppLanguage()
  useLayoutEffect(() => {
    document.documentElement.lang = language
  }, [language])
  const theme = useColorTheme()
  const menus = useActiveMenu()
  const { showMenu } = menus
  const route = useRouteState(showMenu)
  const tools = useDeveloperTools()
  const gate = useDesktopUpdateGate(isDesktop && !route.isDeveloperToolsWindowRoute)
  const pages = useReadableState(NO_OWNED_DOCS_EDITORS)

  const session = useAuthSession({
    allowDemoSessionRestore: route.isDemoRoute && !route.publicLinkToken,
    isDesktopApp: isDesktop,
    takesDesktopTokens: !route.isDeveloperToolsWindowRoute,
    onAuthenticated: () => {
      // Unsaved work that outlived the session is what the user comes back to.
      if (!hasUnsavedPages(pages.read())) menus.showStartMenu()
    },
    shouldSkipExternalSessionRefresh: tools.hasJustClosed,
  })
  const user = useFrameUser(session.currentUser, hasUnsavedPages(pages.value))
  const userId = user?.id ?? null
  const workspaces = useWorkspaces(user)
  const { activeWorkspace } = workspaces
  const workspaceId = activeWorkspace?.id ?? null
  const { activeMenu, visibleMenus } = menus.settle({ user, workspace: activeWorkspace, isDesktop })

  const docs = useDocsEditors(pages, userId && workspaceId ? `${userId}:${workspaceId}` : null)
  const mayLeave = useCallback(
    () => mayLeaveUnsavedWork(hasUnsavedPages(pages.read())),
    [pages.read],
  )
  const recentWork = useRecentWork({
    userId,
    workspace: activeWorkspace,
    activeMenu,
    docs,
    showMenu,
  })
  const targets = useNotificationTargets({
    activeWorkspaceId: workspaceId,
    openDocument: recentWork.openDocument,
  })

  const selectNotification = async (notification: Notification) => {
    const { id, readAt, type, title, targetWorkspaceId, sourceDocumentId } = notification
    const isElsewhere = targetWorkspaceId !== null && targetWorkspaceId !== workspaceId
    if (isElsewhere && !(await mayLeave())) return
    if (!readAt) await live.feed.markRead(id).catch(() => undefined)
    if (isElsewhere && !(await workspaces.select(targetWorkspaceId))) return
    if (type === 'DOCUMENT_APPROVED') {
      targets.showDocument(targetWorkspaceId, {
        id: sourceDocumentId,
        title: title || translate('알림 문서'),
      })
      return
    }
    live.refresh('received')
    targets.showReceived(notification)
    recentWork.leave()
    showMenu('received-shared')
  }
  const announcements = useDesktopNotifications(
    session.currentUser,
    (notification) => void selectNotification(notification),
  )

  const [isCenterOpen, setIsCenterOpen] = useState(false)
  const [isInquiryOpen, setIsInquiryOpen] = useState(false)
  const usage = useWorkspaceUsage(
    userId,
    isCenterOpen || activeMenu === 'settings',
    workspaces.workspaces.map(({ id }) => id),
  )
  const invitations = usePendingInvitations({
    userId,
    mayLeave,
    onAccepted: workspaces.select,
    onAnswered: usage.reload,
  })
  const membership = useMembership({
    workspace: activeWorkspace,
    isShown: activeMenu === 'settings',
    onUsageChanged: usage.reload,
    onWorkspaceLeft: workspaces.drop,
    onProfileChanged: session.setCurrentUser,
  })
  const live = useLiveUpdates({
    user: session.currentUser,
    activeMenu,
    workspace: activeWorkspace,
    onNotifications: (list, isFirstList) => void announcements.receive(list, isFirstList),
    onInvitationsChanged: invitations.reload,
    onTeamChanged: membership.reload,
    onWorkspacesChanged: workspaces.reload,
  })
  useRecentWorkTargetCheck(workspaceId, recentWork.items, live.keys.workflow)

  const invitationLink = useInvitationLink({
    token: route.invitationToken,
    session,
    mayLeave,
    onAccepted: async (joinedId) => {
      await workspaces.select(joinedId)
      invitations.reload()
      usage.reload()
      showMenu('dashboard')
    },
  })
  const receivedShareLink = useReceivedShareLink({
    email: route.receivedShareEmail,
    session,
    hasActiveWorkspace: activeWorkspace !== null,
    showReceivedDocuments: useCallback(() => showMenu('received-shared'), [showMenu]),
  })
  useSocialAuthBackGuard(session.currentUser)

  /** The documents page of the menu: the one shown last, with the list that the menu asks for. */
  const showDocsPage = async (menu: 'docs' | 'drafts'): Promise<boolean> => {
    const sidebarMode = menu === 'drafts' ? 'drafts' : 'documents'
    const page = activeInstance(docs.read())
    const losesChanges = Boolean(page?.isDirty && page.sidebarMode !== sidebarMode)
    if (losesChanges && !(await mayLeaveUnsavedWork(true))) return false
    docs.update((editors) =>
      page
        ? changeInstance(editors, page.id, { sidebarMode })
        : addInstance(editors, { sidebarMode }),
    )
    return true
  }
  const hasDocsPage = activeInstance(docs.value) !== undefined
  const ensureDocsPage = useEffectEvent((menu: 'docs' | 'drafts') => void showDocsPage(menu))
  useEffect(() => {
    if (isDocsMenu(activeMenu) && workspaceId !== null && !hasDocsPage) ensureDocsPage(activeMenu)
  }, [activeMenu, workspaceId, hasDocsPage])

  const navigate = async (menu: AppMenuId) => {
    if (menu === activeMenu) return
    if (isDocsMenu(menu) && !(await showDocsPage(menu))) return
    targets.forgetReceived()
    recentWork.leave()
    showMenu(menu)
  }

  const endpointTest = useEndpointTestHandoff(workspaceId)

  const leaveDemo = () => {
    replaceLocation('/')
    window.scrollTo(0, 0)
  }

  return {
    isDesktop,
    isDesktopMacWindow: isDesktop && desktopBridge()?.platform === 'darwin',
    theme,
    route,
    gate,
    session,
    /** Whose frame is mounted; `session.currentUser` tells who is signed in. */
    user: user as CurrentUser | null,
    activeMenu,
    visibleMenus,
    workspaces,
    docs,
    recentWork,
    targets,
    announcements,
    usage,
    invitations,
    membership,
    live,
    invitationLink,
    receivedShareLink,
    tools,
    endpointTest,
    isCenterOpen,
    setIsCenterOpen,
    isInquiryOpen,
    setIsInquiryOpen,
    showMenu,
    navigate,
    selectNotification,
    sendToEndpointTest: (seed: EndpointTestSeed) => {
      endpointTest.send(seed)
      return navigate('endpoint-test')
    },
    markPublishedDocumentsSeen: async (ids: readonly number[]) => {
      const { unseen } = live.badges
      if (workspaceId === null) {
        unseen.report(0)
        return
      }
      try {
        unseen.report((await markSharedDocumentsSeen(workspaceId, ids)).count)
      } catch {
        unseen.reload()
      }
    },
    selectWorkspace: async (id: number) => {
      if (id === workspaceId || !(await mayLeave())) return
      targets.forgetReceived()
      await workspaces.select(id)
    },
    createWorkspace: async (record: WorkspaceCreateBody): Promise<boolean> => {
      if (!(await mayLeave()) || !(await workspaces.create(record))) return false
      usage.reload()
      return true
    },
    signOut: async () => {
      if (!(await mayLeave())) return
      const isDemoUser = user?.demoMode === true
      await logout().catch(() => undefined)
      pages.update(() => NO_OWNED_DOCS_EDITORS)
      session.setCurrentUser(null)
      session.setError('')
      session.setNotice('')
      setIsCenterOpen(false)
      endpointTest.clear()
      if (isDemoUser) leaveDemo()
    },
  }
}
