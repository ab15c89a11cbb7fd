import { useCallback, useEffect, useState } from 'react'
import type { WorkspaceCreateBody } from '../../contract/api/workspaces.ts'
import { desktopBridge } from '../core/desktop.ts'
import { hasUnsavedOnScreen, mayLeaveUnsavedWork } from '../core/dialogs/unsavedWork.ts'
import { tellWorkspaceNews } from '../core/events/workspaceNews.ts'
import { replaceLocation } from '../core/routes/history.ts'
import { useRouteState } from '../core/routes/useRouteState.ts'
import type { EndpointTestSeed } from '../core/screens/endpointTestSeed.ts'
import { useReadableState } from '../core/state/useReadableState.ts'
import { useInvitationLink } from './links/useInvitationLink.ts'
import { useReceivedShareLink } from './links/useReceivedShareLink.ts'
import { useSocialAuthBackGuard } from './links/useSocialAuthBackGuard.ts'
import { useLiveUpdates } from './live/useLiveUpdates.ts'
import { useDesktopNotifications } from './notifications/useDesktopNotifications.ts'
import { useNotificationSelection } from './notifications/useNotificationSelection.ts'
import { useRecentWork } from './recentWork/useRecentWork.ts'
import { useRecentWorkTargetCheck } from './recentWork/useRecentWorkTargetCheck.ts'
import { hasUnsavedPages, NO_OWNED_DOCS_EDITORS, useDocsEditors } from './screens/useDocsEditors.ts'
import { useEndpointTestHandoff } from './screens/useEndpointTestHandoff.ts'
import { useAuthSession } from './session/useAuthSession.ts'
import { useFrameUser } from './session/useFrameUser.ts'
import { useDeveloperTools } from './tools/useDeveloperTools.ts'
import { useDesktopUpdateGate } from './update/useDesktopUpdateGate.ts'
import { useActiveMenu } from './useActiveMenu.ts'
import { useNavigation } from './useNavigation.ts'
import { useMembership } from './workspaces/useMembership.ts'
import { usePendingInvitations } from './workspaces/usePendingInvitations.ts'
import { useWorkspaces } from './workspaces/useWorkspaces.ts'
import { useWorkspaceUsage } from './workspaces/useWorkspaceUsage.ts'

export type Shell = ReturnType<typeof useShell>

/** Everything that lives as long as the window of the signed-in application. */
export function useShell() {
  // The window
  const isDesktop = desktopBridge()?.isDesktop === true
  const menus = useActiveMenu()
  const { showMenu } = menus
  const route = useRouteState(showMenu)
  const gate = useDesktopUpdateGate(isDesktop)
  const tools = useDeveloperTools()
  const [openDialog, setOpenDialog] = useState<'workspace-center' | 'inquiry' | null>(null)

  // Who is signed in, where, and what is open there
  const pages = useReadableState(NO_OWNED_DOCS_EDITORS)
  const isAnythingUnsaved = useCallback(
    () => hasUnsavedOnScreen() || hasUnsavedPages(pages.read()),
    [pages.read],
  )
  const mayLeave = useCallback(() => mayLeaveUnsavedWork(isAnythingUnsaved()), [isAnythingUnsaved])
  const session = useAuthSession({
    allowDemoSessionRestore: route.isDemoRoute && !route.publicLinkToken,
    isDesktopApp: isDesktop,
    onAuthenticated: () => {
      // Unsaved work that outlived the session is what the user comes back to.
      if (!hasUnsavedPages(pages.read())) menus.showStartMenu()
    },
    shouldSkipExternalSessionRefresh: tools.hasJustClosed,
  })
  const hasUnsavedWork = hasUnsavedPages(pages.value)
  const user = useFrameUser(session.currentUser, hasUnsavedWork)
  const userId = user?.id ?? null
  // biome-ignore lint/correctness/useExhaustiveDependencies: nobody finds a dialog that another user left open
  useEffect(() => setOpenDialog(null), [userId])
  const workspaces = useWorkspaces(user, isAnythingUnsaved)
  const { activeWorkspace } = workspaces
  const workspaceId = activeWorkspace?.id ?? null
  const { activeMenu, visibleMenus } = menus.settle({
    user,
    workspace: activeWorkspace,
    hasUnsavedWork,
  })
  const docs = useDocsEditors(pages, userId && workspaceId ? `${userId}:${workspaceId}` : null)
  const recentWork = useRecentWork({
    userId,
    workspace: activeWorkspace,
    activeMenu,
    docs,
    showMenu,
  })
  const endpointTest = useEndpointTestHandoff(workspaceId)

  // The people
  const usage = useWorkspaceUsage(
    userId,
    openDialog === 'workspace-center' || activeMenu === 'settings',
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
    mayLeave,
    onUsageChanged: usage.reload,
    onWorkspaceLeft: workspaces.drop,
    onProfileChanged: session.setCurrentUser,
  })

  // News
  const notificationTarget = useNotificationSelection({
    activeWorkspaceId: workspaceId,
    mayLeave,
    selectWorkspace: workspaces.select,
    markRead: (id) => live.feed.markRead(id),
    openDocument: (document) => void recentWork.openDocument(document),
    showReceivedDocuments: () => {
      if (workspaceId !== null) tellWorkspaceNews(workspaceId, 'received')
      recentWork.leave()
      showMenu('received-shared')
    },
  })
  const announcements = useDesktopNotifications(
    session.currentUser,
    (notification) => void notificationTarget.select(notification),
  )
  const live = useLiveUpdates({
    user: session.currentUser,
    activeMenu,
    workspace: activeWorkspace,
    onNotificationsListed: announcements.seed,
    onNotificationsArrived: (list) => void announcements.receive(list),
    onInvitationsChanged: invitations.reload,
    onTeamChanged: () => {
      membership.reload()
      usage.reload()
    },
    onWorkspacesChanged: workspaces.reload,
    onListening: () => {
      void workspaces.recheck()
      invitations.reload()
    },
  })
  useRecentWorkTargetCheck(session.currentUser && workspaceId, recentWork.items, recentWork.forget)

  // The links of e-mails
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

  const navigate = useNavigation({
    activeMenu,
    showMenu,
    workspaceId,
    docs,
    onLeave: () => {
      notificationTarget.forgetReceived()
      recentWork.leave()
    },
  })

  return {
    isDesktopMacWindow: isDesktop && desktopBridge()?.platform === 'darwin',
    route,
    gate,
    tools,
    openDialog,
    setOpenDialog,
    session,
    /** Whose frame is mounted; `session.currentUser` tells who is signed in. */
    user,
    workspaces,
    activeMenu,
    visibleMenus,
    docs,
    recentWork,
    endpointTest,
    usage,
    invitations,
    membership,
    notificationTarget,
    announcements,
    live,
    invitationLink,
    receivedShareLink,
    /** Changes nothing but the menu. */
    showMenu,
    navigate,
    sendToEndpointTest: (seed: EndpointTestSeed) => {
      endpointTest.send(seed)
      return navigate('endpoint-test')
    },
    selectWorkspace: async (id: number) => {
      if (id === workspaceId || !(await mayLeave())) return
      notificationTarget.forgetReceived()
      await workspaces.select(id)
    },
    closeLostWorkspace: async () => {
      if (workspaceId !== null && (await mayLeave())) workspaces.drop(workspaceId)
    },
    createWorkspace: async (record: WorkspaceCreateBody): Promise<boolean> => {
      if (!(await mayLeave()) || !(await workspaces.create(record))) return false
      usage.reload()
      return true
    },
    signOut: async () => {
      if (!(await mayLeave())) return
      const isDemoUser = user?.demoMode === true
      await session.signOut()
      pages.update(() => NO_OWNED_DOCS_EDITORS)
      if (!isDemoUser) return
      replaceLocation('/')
      window.scrollTo(0, 0)
    },
  }
}
