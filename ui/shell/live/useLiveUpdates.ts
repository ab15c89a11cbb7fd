/*
 * Keeps one live stream open for a signed-in user and spreads what it says. Each event first drops
 * the cached reads it makes stale, then calls the owner's callbacks or schedules news in a batch
 * keyed by kind, so a burst leads to one reload. The handlers are effect events: they see the
 * current menu and workspace although the stream outlives changes of both. When events may have
 * been missed, after a break or a return to the window, everything is refreshed instead.
 */
import { useEffect, useEffectEvent } from 'react'
import type { CurrentUser } from '../../../contract/api/account.ts'
import type { Notification } from '../../../contract/api/notifications.ts'
import type { Workspace } from '../../../contract/api/workspaces.ts'
import type { AppMenuId } from '../../../contract/menus.ts'
import { desktopBridge } from '../../core/desktop.ts'
import { tellBackendSign } from '../../core/events/backendSigns.ts'
import { dispatchWorkspaceResourcesDeleted } from '../../core/events/workspaceEvents.ts'
import { NEWS_KINDS, type NewsKind, tellWorkspaceNews } from '../../core/events/workspaceNews.ts'
import { invalidateApiReadCache } from '../../core/http/readCache.ts'
import { KeyedBatchScheduler } from './batchScheduler.ts'
import { type LiveStreamEvent, runLiveStream } from './liveStream.ts'
import { useBadgeCounts } from './useBadgeCounts.ts'
import { useNotificationFeed } from './useNotificationFeed.ts'

interface LiveUpdateOptions {
  /**
   * Null while nobody is signed in: no list is loaded and no stream opened.
   */
  readonly user: CurrentUser | null
  readonly activeMenu: AppMenuId
  readonly workspace: Workspace | null
  /** Gets the list that was asked for: what is in it is no news. */
  readonly onNotificationsListed: (list: readonly Notification[]) => void
  /** Gets the list that the backend sent because something is new. */
  readonly onNotificationsArrived: (list: readonly Notification[]) => void
  /**
   * Called for events of any workspace, unlike `onTeamChanged`, which an event triggers only for
   * the open one.
   */
  readonly onInvitationsChanged: () => void
  readonly onTeamChanged: () => void
  readonly onWorkspacesChanged: () => void
  /** The stream stands. What was read while it was opening may have changed unheard. */
  readonly onListening: () => void
  /** The stream can't be opened: perhaps the session has ended. */
  readonly onRefused: () => void
}

/** Turns what others do into news for the screens, and keeps badges and notifications current. */
export function useLiveUpdates({
  user,
  activeMenu,
  workspace,
  onNotificationsListed,
  onNotificationsArrived,
  onInvitationsChanged,
  onTeamChanged,
  onWorkspacesChanged,
  onListening,
  onRefused,
}: LiveUpdateOptions) {
  const userId = user?.id ?? null
  const badges = useBadgeCounts({ userId, workspace, activeMenu })
  const feed = useNotificationFeed(userId, onNotificationsListed)

  const tell = useEffectEvent((kind: NewsKind) => {
    if (workspace) tellWorkspaceNews(workspace.id, kind)
  })
  /** By the time a batch runs, another screen may be open. An open screen reports its own number. */
  const recount = useEffectEvent((kind: NewsKind) => {
    // 'workflow' and 'shares' have no badge and pass through without effect.
    if (kind === 'review' && activeMenu !== 'review-center') badges.reviews.reload()
    if (kind === 'received' && activeMenu !== 'received-shared') badges.requests.reload()
    if (kind === 'published' && activeMenu !== 'shared') badges.unseen.reload()
  })

  const handleEvent = useEffectEvent((event: LiveStreamEvent, batch: KeyedBatchScheduler) => {
    // The kind is the key, so further events of that kind join the run that already waits.
    const schedule = (kind: NewsKind) =>
      batch.schedule(kind, () => {
        tell(kind)
        recount(kind)
      })
    // Returns before the cache is touched, as a heartbeat says nothing about data.
    if (event.name === 'heartbeat') return tellBackendSign()
    if (event.name === 'notifications') {
      onNotificationsArrived(event.data.notifications)
      // The event names no workspace, so the whole cache goes. It must be gone before the news is
      // told, or screens would reload their old answers.
      invalidateApiReadCache()
      feed.replace(event.data)
      schedule('received')
      schedule('shares')
      return
    }
    // Done for workspaces that are not open, too, so that a later visit doesn't show an old
    // answer.
    invalidateApiReadCache(event.data.workspaceId)
    const isActive = event.data.workspaceId === workspace?.id
    switch (event.name) {
      case 'review-updated': {
        const { workspaceId } = event.data
        // For another workspace the id is kept in the closure, since `tell` speaks to the open one
        // only. A key such as 'review:2' keeps it apart from the open workspace's 'review'.
        if (isActive) schedule('review')
        // Reasons that were put aside wait there, too.
        else batch.schedule(`review:${workspaceId}`, () => tellWorkspaceNews(workspaceId, 'review'))
        return
      }
      case 'workspace-collaboration-updated':
        if (event.data.refreshPendingInvitations) onInvitationsChanged()
        if (event.data.refreshWorkspaceCollaboration && isActive) {
          onTeamChanged()
          schedule('workflow')
        }
        if (event.data.refreshWorkspaces) onWorkspacesChanged()
        return
      case 'team-workflow-updated': {
        // The lists may be absent and then count as empty. Deletions go out at once and for any
        // workspace; only without them is 'workflow' scheduled, and only for the open one.
        const { workspaceId, deletedCategoryIds = [], deletedDocumentIds = [] } = event.data
        if (deletedCategoryIds.length + deletedDocumentIds.length > 0) {
          dispatchWorkspaceResourcesDeleted({ workspaceId, deletedCategoryIds, deletedDocumentIds })
        } else if (isActive) {
          schedule('workflow')
        }
        return
      }
      case 'share-management-updated':
        if (isActive) schedule('shares')
        return
      case 'published-documents-updated':
        if (!isActive) return
        // The badge is counted at once. The batch then calls `tell` alone, because `schedule`
        // would count a second time.
        recount('published')
        batch.schedule('published', () => tell('published'))
        return
    }
  })

  const refreshEverything = useEffectEvent(() => {
    // Must come before the loop, whose reloads would otherwise be answered from the cache.
    invalidateApiReadCache()
    for (const kind of NEWS_KINDS) {
      tell(kind)
      recount(kind)
    }
  })

  const catchUp = useEffectEvent((isAfterBreak: boolean) => {
    // On the first opening the data has just been loaded, so a full refresh is left out.
    if (!isAfterBreak) return onListening()
    refreshEverything()
    onWorkspacesChanged()
    onInvitationsChanged()
    onTeamChanged()
  })

  const refuse = useEffectEvent(onRefused)

  // Demo users get no stream. The effect depends on the id rather than the user object, so a fresh
  // object for the same user doesn't reopen it.
  const streamUserId = user && !user.demoMode ? user.id : null
  useEffect(() => {
    if (streamUserId === null || typeof EventSource === 'undefined') return
    const batch = new KeyedBatchScheduler()
    const endStream = runLiveStream({
      isKeptWhileHidden: Boolean(desktopBridge()?.isDesktop),
      onEvent: (event) => handleEvent(event, batch),
      onOpen: (isAfterBreak) => catchUp(isAfterBreak),
      onRefused: () => refuse(),
      onReturn: () => refreshEverything(),
    })
    return () => {
      // The stream ends before the batch is disposed, so no late event can be scheduled in it.
      endStream()
      batch.dispose()
    }
  }, [streamUserId])

  return { badges, feed }
}
