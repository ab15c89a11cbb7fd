import type { CurrentUser } from '../../contract/api/account.ts'
import type { Workspace } from '../../contract/api/workspaces.ts'
import type { AppMenuId } from '../../contract/menus.ts'
import { MAIN_MENU_ITEMS, type MainMenuItem } from '../core/menus/mainMenu.ts'
import { isMenuOffered } from '../core/workspaces/access.ts'

interface MenuFacts {
  readonly activeMenu: AppMenuId
  /** The menu that the start address named, until it was used. */
  readonly startMenu: AppMenuId | null
  readonly workspace: Workspace | null
  readonly visibleMenus: readonly AppMenuId[]
  /** The menus whose screen holds text that a lost role must not take with it. */
  readonly unsavedMenus: readonly AppMenuId[]
  readonly isSignedIn: boolean
  readonly isDemoUser: boolean
}

type Menus = Pick<MenuFacts, 'activeMenu' | 'startMenu'>

export function listVisibleMenus(
  workspace: Workspace | null,
  user: CurrentUser | null,
): readonly MainMenuItem[] {
  return MAIN_MENU_ITEMS.filter(({ id }) => isMenuOffered(id, workspace, user))
}

/** Which menu is open once these facts hold. */
export function applyMenuRules(facts: MenuFacts): Menus {
  const { startMenu, workspace, visibleMenus, isSignedIn, isDemoUser } = facts
  const isTeamMenu = facts.activeMenu === 'drafts' || facts.activeMenu === 'review-center'
  let activeMenu = isTeamMenu && workspace?.scope !== 'TEAM' ? 'docs' : facts.activeMenu
  const isAwaited = isDemoUser && activeMenu === startMenu
  // Who loses the right to a menu while typing keeps the text in sight.
  const isHeld = facts.unsavedMenus.includes(activeMenu)
  if (!visibleMenus.includes(activeMenu) && !isAwaited && !isHeld) activeMenu = 'dashboard'
  if (!isSignedIn) return { activeMenu, startMenu }
  if (!isDemoUser) return { activeMenu, startMenu: null }
  return workspace && startMenu && visibleMenus.includes(startMenu)
    ? { activeMenu: startMenu, startMenu: null }
    : { activeMenu, startMenu }
}
