import { useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react'
import type { Workspace } from '../../../contract/api/workspaces.ts'
import type { AppMenuId } from '../../../contract/menus.ts'
import { showAlert } from '../../core/dialogs/decisionQueue.ts'
import { isOwnDeletion } from '../../core/events/ownDeletions.ts'
import {
  WORKSPACE_RESOURCES_DELETED_EVENT,
  type WorkspaceResourcesDeleted,
} from '../../core/events/workspaceEvents.ts'
import type { DocsPage } from '../../core/screens/frameOffer.ts'
import type { RecentWorkReport } from '../../core/screens/recentWork.ts'
import { isMenuVisible } from '../../core/workspaces/access.ts'
import { forgetDeletedSelection } from './deletedSelection.ts'
import { isDocsMenu, type Places, placeOnScreen, shownOnScreen } from './places.ts'
import {
  idsDeletedWith,
  idsLostWithRole,
  nextAfterLoss,
  type Taking,
  takeAway,
} from './takingAway.ts'
import { menuLossAlert, targetLossAlert } from './takingTexts.ts'

interface TakingAwayOptions {
  readonly workspace: Workspace | null
  readonly activeMenu: AppMenuId
  readonly pages: readonly DocsPage[]
  readonly read: () => Places
  readonly change: (step: (places: Places) => Places) => void
  readonly show: (target: RecentWorkReport) => void
  readonly goTo: (menu: AppMenuId) => void
}

/**
 * Follows deletions and the user's role. Whoever loses what is on the screen is told, and sees what
 * is left. Gives the way for all that is found to be lost otherwise.
 */
export function useTakingAway(options: TakingAwayOptions) {
  const { workspace, activeMenu, pages, read, change, show, goTo } = options
  /** The role has lost the open menu, which stays for the text in it and says so itself. */
  const isHeld = !isMenuVisible(activeMenu, workspace)

  /** `menu` is the one that was open when it happened. */
  const take = (taking: Omit<Taking, 'isOwn'>, menu = activeMenu) => {
    const place = placeOnScreen(read(), menu)
    const target = shownOnScreen(read(), menu)
    const isOwn = target !== null && isOwnDeletion(target.targetKey)
    change((places) => takeAway(places, { ...taking, isOwn }, place))
    if (!target || (isHeld && menu === activeMenu) || shownOnScreen(read(), menu)) return
    if (isDocsMenu(menu) || !isMenuVisible(menu, workspace)) openNext()
    if (!isOwn) void showAlert(targetLossAlert(target, taking.why))
  }

  const openNext = () => {
    const next = nextAfterLoss(read(), workspace)
    if (next) show(next)
    else goTo('docs')
  }

  const takeDeleted = useEffectEvent((deletion: WorkspaceResourcesDeleted) => {
    if (deletion.workspaceId !== workspace?.id) return
    forgetDeletedSelection(deletion)
    take({ ids: idsDeletedWith(read(), deletion), why: 'deleted' })
  })
  useEffect(() => {
    const onDeleted = (event: CustomEvent<WorkspaceResourcesDeleted>) => takeDeleted(event.detail)
    window.addEventListener(WORKSPACE_RESOURCES_DELETED_EVENT, onDeleted)
    return () => window.removeEventListener(WORKSPACE_RESOURCES_DELETED_EVENT, onDeleted)
  }, [])

  const before = useRef({ workspaceId: workspace?.id, menu: activeMenu, wasHeld: false })
  const followRole = useEffectEvent(() => {
    const { workspaceId, wasHeld } = before.current
    // Whoever has left a held screen knows why.
    const menu = wasHeld ? activeMenu : before.current.menu
    before.current = {
      workspaceId: workspace?.id,
      menu: activeMenu,
      wasHeld: isHeld && !isDocsMenu(activeMenu),
    }
    if (!workspace || workspace.id !== workspaceId) return
    const isEmptyScreen = !shownOnScreen(read(), menu)
    const ids = idsLostWithRole(read(), workspace)
    if (ids.length > 0) take({ ids, why: 'role' }, menu)
    if (!isEmptyScreen || menu === activeMenu || isMenuVisible(menu, workspace)) return
    openNext()
    void showAlert(menuLossAlert(menu))
  })
  // Before the menu is drawn that takes the place of a lost one.
  // biome-ignore lint/correctness/useExhaustiveDependencies: a save may end what had held a page
  useLayoutEffect(() => followRole(), [workspace, activeMenu, pages])

  return take
}
