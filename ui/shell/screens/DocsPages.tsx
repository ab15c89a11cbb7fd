/*
 * Renders all open documents pages of the active workspace at once and hides all but the current
 * one, so switching tabs keeps what each page holds. Changes of mode, unsaved changes and reports
 * flow from a page back into the shared pages state and the recent work.
 */
import { use } from 'react'
import { HiddenScreenContext } from '../../core/dialogs/hiddenScreen.ts'
import { DocsWorkspacePage } from '../../workspace/DocsWorkspacePage.tsx'
import { isDocsMenu } from '../recentWork/items.ts'
import type { Shell } from '../useShell.ts'
import { changeInstance } from './docsEditors.ts'
import { ScreenLayer } from './KeepMounted.tsx'

/** Every documents page of the workspace; the one shown last is visible while its menu is open. */
export function DocsPages({ shell }: { readonly shell: Shell }) {
  const { docs, activeMenu, user, workspaces, recentWork, live } = shell
  const workspace = workspaces.activeWorkspace
  const isFrameHidden = use(HiddenScreenContext)
  if (!workspace) return null
  // Keyed by the page's id, so a page keeps its state when others are added or removed.
  return docs.value.instances.map((page) => {
    const isShown = isDocsMenu(activeMenu) && page.id === docs.value.activeId
    return (
      <ScreenLayer key={page.id} isActive={isShown}>
        <DocsWorkspacePage
          isActive={isShown && !isFrameHidden}
          workspaceId={workspace.id}
          workspaceName={workspace.name}
          workspaceXmlEnabled={workspace.xmlEnabled}
          workspaceScope={workspace.scope}
          actorRole={workspace.currentUserRole}
          actorName={user?.username ?? ''}
          sidebarMode={page.sidebarMode}
          defaultOpenTopLevelCategories={user?.demoMode === true}
          teamWorkflowRefreshRequestKey={live.keys.workflow}
          onRequestSidebarModeChange={(sidebarMode) => {
            // The page's mode is set before the menu follows. Only a TEAM workspace goes to the
            // drafts menu; elsewhere drafts stay under docs.
            docs.update((editors) => changeInstance(editors, page.id, { sidebarMode }))
            const isDrafts = sidebarMode === 'drafts' && workspace.scope === 'TEAM'
            shell.showMenu(isDrafts ? 'drafts' : 'docs')
          }}
          onOpenEndpointTest={(seed) => void shell.sendToEndpointTest(seed)}
          onDirtyStateChange={(isDirty) =>
            docs.update((editors) => changeInstance(editors, page.id, { isDirty }))
          }
          recentRestore={page.restore}
          recentRestoreKey={page.restoreKey}
          onRecentWorkChange={(report) => {
            // Hidden pages are still mounted and may report late, which would otherwise make a
            // page in the background the current tab.
            if (isShown) recentWork.recordFromDocsPage(page.id, report)
          }}
        />
      </ScreenLayer>
    )
  })
}
