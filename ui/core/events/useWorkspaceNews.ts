import { useEffect, useEffectEvent, useRef } from 'react'
import { getApiReadCacheRevision } from '../http/readCache.ts'
import { useEarlyScreenContext, useIsScreenShown } from '../screens/screenContext.ts'
import {
  WORKSPACE_RESOURCES_DELETED_EVENT,
  type WorkspaceResourcesDeleted,
} from './workspaceEvents.ts'
import { listenToWorkspaceNews, type NewsKind } from './workspaceNews.ts'

/**
 * Calls `reload` when something of the kind may have changed in the active workspace: by a
 * colleague, while the user was away, or in this window. A hidden screen hears of it once, when it
 * is shown again.
 */
export function useWorkspaceNews(kind: NewsKind, reload: () => void): void {
  const workspaceId = useEarlyScreenContext().workspace?.id
  const isShown = useIsScreenShown()
  /** How things stood at the last reload; null once news went unheard. */
  const knownRevision = useRef<number | null>(getApiReadCacheRevision())

  const catchUp = useEffectEvent(() => {
    knownRevision.current = getApiReadCacheRevision()
    reload()
  })
  const onNews = useEffectEvent(() => {
    if (isShown) catchUp()
    else knownRevision.current = null
  })

  useEffect(() => {
    if (workspaceId !== undefined) return listenToWorkspaceNews(workspaceId, kind, () => onNews())
  }, [workspaceId, kind])

  // What another screen of this window has saved is told by no event, but it moves the revision.
  useEffect(() => {
    if (isShown && knownRevision.current !== getApiReadCacheRevision()) catchUp()
  }, [isShown])
}

/** Deletions in the active workspace. They reach a hidden screen at once, too. */
export function useWorkspaceDeletions(
  onDeleted: (deletion: WorkspaceResourcesDeleted) => void,
): void {
  const workspaceId = useEarlyScreenContext().workspace?.id
  const onDeletion = useEffectEvent(onDeleted)
  useEffect(() => {
    const listener = ({ detail }: CustomEvent<WorkspaceResourcesDeleted>) => {
      if (detail.workspaceId === workspaceId) onDeletion(detail)
    }
    window.addEventListener(WORKSPACE_RESOURCES_DELETED_EVENT, listener)
    return () => window.removeEventListener(WORKSPACE_RESOURCES_DELETED_EVENT, listener)
  }, [workspaceId])
}
