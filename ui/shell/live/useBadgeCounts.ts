import { useCallback, useEffect, useEffectEvent, useRef, useState } from 'react'
import type { Workspace } from '../../../contract/api/workspaces.ts'
import type { AppMenuId } from '../../../contract/menus.ts'
import { listWorkspaceCategoryReviewDrafts } from '../../core/api/categoryDrafts.ts'
import { listWorkspaceReviewDrafts } from '../../core/api/documentDrafts.ts'
import {
  getSharedDocumentUnseenCount,
  markSharedDocumentsSeen,
} from '../../core/api/publishedDocuments.ts'
import { getPendingReceivedShareRequestCount } from '../../core/api/receivedShares.ts'
import {
  roleCanReviewCategoryDrafts,
  roleCanReviewDocumentDrafts,
} from '../../core/workspaces/roles.ts'

interface BadgeOptions {
  readonly userId: number | null
  readonly workspace: Workspace | null
  readonly activeMenu: AppMenuId
}

export interface BadgeCount {
  readonly value: number
  /** The open screen knows its own number best. */
  readonly report: (value: number) => void
  readonly reload: () => void
}

/** The numbers beside the menus, read anew with every change of the menu. */
export function useBadgeCounts({ userId, workspace, activeMenu }: BadgeOptions) {
  const owner = userId !== null && workspace ? `${userId}:${workspace.id}` : null
  const role = workspace?.currentUserRole
  const mayReview = workspace?.canAccessReviewCenter ?? false
  const isOverview = activeMenu === 'dashboard'

  const reviews = useCount(
    workspace?.scope === 'TEAM' && !isOverview ? `${owner}:${role}:${mayReview}` : null,
    activeMenu,
    'review-center',
    async () => {
      if (!workspace) return 0
      const [documents, categories] = await Promise.all([
        mayReview || roleCanReviewDocumentDrafts(role)
          ? listWorkspaceReviewDrafts(workspace.id)
          : [],
        mayReview || roleCanReviewCategoryDrafts(role)
          ? listWorkspaceCategoryReviewDrafts(workspace.id)
          : [],
      ])
      return documents.length + categories.length
    },
  )
  const requests = useCount(isOverview ? null : owner, activeMenu, 'received-shared', async () =>
    workspace ? (await getPendingReceivedShareRequestCount(workspace.id)).count : 0,
  )
  const unseen = useCount(owner, activeMenu, 'shared', async () =>
    workspace ? (await getSharedDocumentUnseenCount(workspace.id)).count : 0,
  )
  const markSeen = async (publishedDocumentIds: readonly number[]) => {
    if (!workspace) return
    try {
      unseen.report((await markSharedDocumentsSeen(workspace.id, publishedDocumentIds)).count)
    } catch {
      unseen.reload()
    }
  }
  return { reviews, requests, unseen, markSeen }
}

/** The count of `owner`, 0 without one. While its own screen is open, that screen reports it. */
function useCount(
  owner: string | null,
  activeMenu: AppMenuId,
  ownScreen: AppMenuId,
  read: () => Promise<number>,
): BadgeCount {
  const [state, setState] = useState({ owner, value: 0 })
  const [reloadCount, setReloadCount] = useState(0)
  const latestRead = useRef(0)
  const readNow = useEffectEvent(() => {
    if (owner === null) return
    latestRead.current += 1
    const number = latestRead.current
    const show = (value: number) => {
      if (number === latestRead.current) setState({ owner, value })
    }
    read().then(show, () => show(0))
  })

  // biome-ignore lint/correctness/useExhaustiveDependencies: another owner has another count
  useEffect(() => {
    if (activeMenu !== ownScreen) readNow()
    return () => {
      latestRead.current += 1
    }
  }, [owner, activeMenu, ownScreen])
  useEffect(() => {
    if (reloadCount > 0) readNow()
  }, [reloadCount])

  return {
    value: owner !== null && state.owner === owner ? state.value : 0,
    report: useCallback((value: number) => setState({ owner, value }), [owner]),
    reload: useCallback(() => setReloadCount((count) => count + 1), []),
  }
}
