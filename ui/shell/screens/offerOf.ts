import type { DocsPagesOffer, FrameOffer } from '../../core/screens/frameOffer.ts'
import { isDocsMenu } from '../recentWork/items.ts'
import type { Shell } from '../useShell.ts'
import { changeInstance } from './docsEditors.ts'

/** The part of the shell that screens may have. */
export function offerOf(shell: Shell): FrameOffer {
  const { workspaces, recentWork } = shell
  const { badges } = shell.live
  return {
    workspace: workspaces.activeWorkspace,
    docs: docsOffer(shell),
    recentWorkOf: (menu) => {
      const request = recentWork.restoreFor(menu)
      return {
        recentRestore: request?.restore ?? null,
        recentRestoreKey: request?.key ?? 0,
        onRecentWorkChange: recentWork.record,
      }
    },
    openPublishedDocument: (id, title) => void recentWork.openPublishedDocument(id, title),
    openEndpointTest: (seed) => void shell.sendToEndpointTest(seed),
    endpointTest: shell.endpointTest,
    receivedFocus: shell.notificationTarget.received,
    badges: {
      reportWaitingReviews: badges.reviews.report,
      reportWaitingShares: badges.requests.report,
      markPublishedSeen: (ids) => void badges.markSeen(ids),
    },
    team: shell.membership,
    settings: workspaces.settings,
    usage: shell.usage,
  }
}

function docsOffer({ docs, activeMenu, showMenu, workspaces, recentWork }: Shell): DocsPagesOffer {
  return {
    pages: docs.value.instances,
    activePageId: docs.value.activeId,
    onSidebarModeChange: (pageId, sidebarMode) => {
      docs.update((editors) => changeInstance(editors, pageId, { sidebarMode }))
      const isDrafts = sidebarMode === 'drafts' && workspaces.activeWorkspace?.scope === 'TEAM'
      showMenu(isDrafts ? 'drafts' : 'docs')
    },
    onDirtyChange: (pageId, isDirty) =>
      docs.update((editors) => changeInstance(editors, pageId, { isDirty })),
    onRecentWorkChange: (pageId, report) => {
      const isShown = isDocsMenu(activeMenu) && pageId === docs.value.activeId
      if (isShown) recentWork.recordFromDocsPage(pageId, report)
    },
  }
}
