import { useEffect, useEffectEvent } from 'react'
import type { AppMenuId } from '../../contract/menus.ts'
import { hasUnsavedOnScreen, mayLeaveUnsavedWork } from '../core/dialogs/unsavedWork.ts'
import type { ReadableState } from '../core/state/useReadableState.ts'
import { isDocsMenu } from './recentWork/items.ts'
import {
  activeInstance,
  addInstance,
  changeInstance,
  type DocsEditors,
} from './screens/docsEditors.ts'

interface NavigationOptions {
  readonly activeMenu: AppMenuId
  readonly showMenu: (menu: AppMenuId) => void
  readonly workspaceId: number | null
  readonly docs: ReadableState<DocsEditors>
  /** The user leaves what a tab or a notification had opened. */
  readonly onLeave: () => void
}

/** Goes to another menu as the user asks. */
export function useNavigation({
  activeMenu,
  showMenu,
  workspaceId,
  docs,
  onLeave,
}: NavigationOptions): (menu: AppMenuId) => Promise<void> {
  const hasDocsPage = activeInstance(docs.value) !== undefined
  const ensureDocsPage = useEffectEvent((menu: DocsMenu) => void showDocsPage(docs, menu))
  useEffect(() => {
    if (isDocsMenu(activeMenu) && workspaceId !== null && !hasDocsPage) ensureDocsPage(activeMenu)
  }, [activeMenu, workspaceId, hasDocsPage])

  return async (menu) => {
    if (menu === activeMenu) return
    if (hasUnsavedOnScreen() && !(await mayLeaveUnsavedWork(true))) return
    if (isDocsMenu(menu) && !(await showDocsPage(docs, menu))) return
    onLeave()
    showMenu(menu)
  }
}

type DocsMenu = 'docs' | 'drafts'

/**
 * Shows the page that was open last, with the list that the menu asks for. False when the user
 * keeps unsaved changes that another list would drop.
 */
async function showDocsPage(docs: ReadableState<DocsEditors>, menu: DocsMenu): Promise<boolean> {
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
