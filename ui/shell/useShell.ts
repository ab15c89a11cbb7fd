import { useCallback, useEffect, useState } from 'react'
import type { WorkspaceCreateBody } from '../../contract/api/workspaces.ts'
import { HOME_PATHS } from '../../contract/routes/paths.ts'
import { desktopBridge } from '../core/desktop.ts'
import {
  mayLeaveUnsavedWork,
  useUnsaved,
  useWouldDrop,
  wouldDrop,
} from '../core/dialogs/unsavedWork.ts'
import { tellWorkspaceNews } from '../core/events/workspaceNews.ts'
import { getCurrentAppLanguage } from '../core/language/languageStore.ts'
import { replaceLocation } from '../core/routes/history.ts'
import { useRouteState } from '../core/routes/useRouteState.ts'
import type { EndpointTestSeed } from '../core/screens/endpointTestSeed.ts'
import { forgetUnsentTexts, useHasUnsentText } from '../core/state/unsentTexts.ts'
import { useReadableState } from '../core/state/useReadableState.ts'
import { useInvitationLink } from './links/useInvitationLink.ts'
import { useReceivedShareLink } from './links/useReceivedShareLink.ts'
import { useSocialAuthBackGuard } from './links/useSocialAuthBackGuard.ts'
import { useLiveUpdates } from './live/useLiveUpdates.ts'
import { useDesktopNotifications } from './notifications/useDesktopNotifications.ts'
import { useNotificationSelection } from './notifications/useNotificationSelection.ts'
import { pageAt } from './places/places.ts'
import { NO_OWNED_PLACES, usePlaces } from './places/usePlaces.ts'
import { useTargetCheck } from './places/useTargetCheck.ts'
import { useEndpointTestHandoff } from './screens/useEndpointTestHandoff.ts'
import { useAuthSession } from './session/useAuthSession.ts'
import { useFrameUser } from './session/useFrameUser.ts'
import { useDeveloperTools } from './tools/useDeveloperTools.ts'
import { useDesktopUpdateGate } from './update/useDesktopUpdateGate.ts'
import { useActiveMenu } from './useActiveMenu.ts'
import { useMembership } from './workspaces/useMembership.ts'
import { usePendingInvitations } from './workspaces/usePendingInvitations.ts'
import { useWorkspaces } from './workspaces/useWorkspaces.ts'
import { useWorkspaceUsage } from './workspaces/useWorkspaceUsage.ts'

export type Shell = ReturnType<typeof useShell>

const isAnythingUnsaved = () => wouldDrop('workspace')
const mayLeave = () => mayLeaveUnsavedWork(isAnythingUnsaved())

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
  const ownedPlaces = useReadableState(NO_OWNED_PLACES)
  const session = useAuthSession({
    allowDemoSessionRestore: route.isDemoRoute && !route.publicLinkToken,
    isDesktopApp: isDesktop,
    onAuthenticated: () => {
      // Unsaved work that outlived the session is what the user comes back to.
      if (!wouldDrop('session')) menus.showStartMenu()
    },
    shouldSkipExternalSessionRefresh: tools.hasJustClosed,
  })
  const { value: placesNow } = ownedPlaces.value
  const isScreenUnsaved = useWouldDrop('screen')
  useUnsaved(useHasUnsentText(), 'session')
  const [user, dropFrame] = useFrameUser(session.currentUser, useWouldDrop('session'))
  const userId = user?.id ?? null
  // biome-ignore lint/correctness/useExhaustiveDependencies: nobody finds a dialog that another user left open
  useEffect(() => setOpenDialog(null), [userId])
  const workspaces = useWorkspaces(user, isAnythingUnsaved)
  const { activeWorkspace } = workspaces
  const workspaceId = activeWorkspace?.id ?? null
  const { activeMenu, visibleMenus } = menus.settle({
    user,
    workspace: activeWorkspace,
    unsavedMenus: [
      ...(pageAt(placesNow, placesNow.topPage)?.isUnsaved ? (['drafts'] as const) : []),
      ...(isScreenUnsaved ? (['review-center'] as const) : []),
    ],
  })
  const places = usePlaces({
    state: ownedPlaces,
    userId,
    workspace: activeWorkspace,
    activeMenu,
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
  })

  // News
  const selectNotification = useNotificationSelection({
    activeWorkspaceId: workspaceId,
    mayLeave,
    selectWorkspace: workspaces.select,
    markRead: (id) => live.feed.markRead(id),
    openDocument: places.openDocument,
    openReceived: (restore) => {
      // The list may be older than the notification.
      if (workspaceId !== null) tellWorkspaceNews(workspaceId, 'received')
      return places.openReceived(restore)
    },
  })
  const announcements = useDesktopNotifications(
    session.currentUser,
    (notification) => void selectNotification(notification),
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
    onRefused: () => void session.check(),
  })
  useTargetCheck(session.currentUser && workspaceId, places.uncertainTabs, places.takeDeletedDrafts)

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
    places,
    endpointTest,
    usage,
    invitations,
    membership,
    selectNotification,
    announcements,
    live,
    invitationLink,
    receivedShareLink,
    navigate: places.navigate,
    sendToEndpointTest: (seed: EndpointTestSeed) => {
      endpointTest.send(seed)
      return places.navigate('endpoint-test')
    },
    selectWorkspace: async (id: number) => {
      if (id === workspaceId || !(await mayLeave())) return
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
      if (!(await mayLeaveUnsavedWork(wouldDrop('session')))) return
      const isDemoUser = user?.demoMode === true
      workspaces.beginWithDefault()
      // The demo's session ends with its page.
      if (!isDemoUser) await session.signOut()
      ownedPlaces.update(() => NO_OWNED_PLACES)
      forgetUnsentTexts()
      dropFrame()
      showMenu('dashboard')
      if (!isDemoUser) return
      replaceLocation(HOME_PATHS[getCurrentAppLanguage()])
      window.scrollTo(0, 0)
    },
  }
}
