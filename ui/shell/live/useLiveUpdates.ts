import { useEffect, useEffectEvent } from 'react'
import type { CurrentUser } from '../../../contract/api/account.ts'
import type { Notification } from '../../../contract/api/notifications.ts'
import type { Workspace } from '../../../contract/api/workspaces.ts'
import type { AppMenuId } from '../../../contract/menus.ts'
import { desktopBridge } from '../../core/desktop.ts'
import {
  dispatchWorkspaceResourcesDeleted,
  WORKSPACE_DOCUMENTS_UPDATED_EVENT,
  type WorkspaceDocumentsUpdated,
} from '../../core/events/workspaceEvents.ts'
import { invalidateApiReadCache } from '../../core/http/readCache.ts'
import { KeyedBatchScheduler } from './batchScheduler.ts'
import { type LiveStreamEvent, runLiveStream } from './liveStream.ts'
import { useBadgeCounts } from './useBadgeCounts.ts'
import { useNotificationFeed } from './useNotificationFeed.ts'
import { useRefreshKeys } from './useRefreshKeys.ts'

interface LiveUpdateOptions {
  readonly user: CurrentUser | null
  readonly activeMenu: AppMenuId
  readonly workspace: Workspace | null
  /** Gets the list that was asked for: what is in it is no news. */
  readonly onNotificationsListed: (list: readonly Notification[]) => void
  /** Gets the list that the backend sent because something is new. */
  readonly onNotificationsArrived: (list: readonly Notification[]) => void
  readonly onInvitationsChanged: () => void
  readonly onTeamChanged: () => void
  readonly onWorkspacesChanged: () => void
}

/** Keeps the open screen, the badges and the notifications current while others work. */
export function useLiveUpdates({
  user,
  activeMenu,
  workspace,
  onNotificationsListed,
  onNotificationsArrived,
  onInvitationsChanged,
  onTeamChanged,
  onWorkspacesChanged,
}: LiveUpdateOptions) {
  const userId = user?.id ?? null
  const { keys, refresh } = useRefreshKeys()
  const badges = useBadgeCounts({ userId, workspace, activeMenu })
  const feed = useNotificationFeed(userId, onNotificationsListed)

  /** Reloads the open screen of the menu, or else the number beside the menu. */
  const refreshScreenOrBadge = {
    review: () => (activeMenu === 'review-center' ? refresh('review') : badges.reviews.reload()),
    received: () =>
      activeMenu === 'received-shared' ? refresh('received') : badges.requests.reload(),
    published: () => (activeMenu === 'shared' ? refresh('published') : badges.unseen.reload()),
  }

  const handleEvent = useEffectEvent((event: LiveStreamEvent, batch: KeyedBatchScheduler) => {
    if (event.name === 'heartbeat') return
    if (event.name === 'notifications') {
      onNotificationsArrived(event.data.notifications)
      invalidateApiReadCache()
      feed.replace(event.data)
      batch.schedule('received', () => refreshLatest('received'))
      if (activeMenu === 'share-management' || activeMenu === 'shared') {
        batch.schedule('shares', () => refresh('shares'))
      }
      return
    }
    invalidateApiReadCache(event.data.workspaceId)
    const isActive = event.data.workspaceId === workspace?.id
    switch (event.name) {
      case 'review-updated':
        if (isActive) batch.schedule('review', () => refreshLatest('review'))
        return
      case 'workspace-collaboration-updated':
        if (event.data.refreshPendingInvitations) onInvitationsChanged()
        if (event.data.refreshWorkspaceCollaboration && isActive) {
          onTeamChanged()
          batch.schedule('workflow', () => refresh('workflow'))
        }
        if (event.data.refreshWorkspaces) onWorkspacesChanged()
        return
      case 'team-workflow-updated': {
        const { workspaceId, deletedCategoryIds = [], deletedDocumentIds = [] } = event.data
        if (deletedCategoryIds.length + deletedDocumentIds.length > 0) {
          dispatchWorkspaceResourcesDeleted({ workspaceId, deletedCategoryIds, deletedDocumentIds })
        } else if (isActive) {
          batch.schedule('workflow', () => refresh('workflow'))
        }
        return
      }
      case 'share-management-updated':
        if (isActive) batch.schedule('shares', () => refresh('shares'))
        return
      case 'published-documents-updated':
        if (!isActive) return
        if (activeMenu === 'shared') batch.schedule('published', () => refresh('published'))
        else badges.unseen.reload()
        return
    }
  })
  /** By the time a batch runs, another screen may be open. */
  const refreshLatest = useEffectEvent((target: keyof typeof refreshScreenOrBadge) =>
    refreshScreenOrBadge[target](),
  )

  const refreshEverything = useEffectEvent(() => {
    invalidateApiReadCache()
    if (workspace) refresh('workflow')
    if (activeMenu === 'share-management') refresh('shares')
    refreshScreenOrBadge.review()
    refreshScreenOrBadge.published()
    refreshScreenOrBadge.received()
  })

  const streamUserId = user && !user.demoMode ? user.id : null
  useEffect(() => {
    if (streamUserId === null || typeof EventSource === 'undefined') return
    const batch = new KeyedBatchScheduler()
    const endStream = runLiveStream({
      isKeptWhileHidden: Boolean(desktopBridge()?.isDesktop),
      onEvent: (event) => handleEvent(event, batch),
      onReturn: () => refreshEverything(),
    })
    return () => {
      endStream()
      batch.dispose()
    }
  }, [streamUserId])

  const workspaceId = workspace?.id
  useEffect(() => {
    const onUpdated = ({ detail }: CustomEvent<WorkspaceDocumentsUpdated>) => {
      if (detail.workspaceId === workspaceId) refresh('workflow')
    }
    window.addEventListener(WORKSPACE_DOCUMENTS_UPDATED_EVENT, onUpdated)
    return () => window.removeEventListener(WORKSPACE_DOCUMENTS_UPDATED_EVENT, onUpdated)
  }, [workspaceId, refresh])

  return { keys, refresh, badges, feed }
}
