import { useCallback, useEffect, useState } from 'react'
import type { CurrentUser } from '../../contract/api/account.ts'
import type { Workspace } from '../../contract/api/workspaces.ts'
import type { AppMenuId } from '../../contract/menus.ts'
import { ACTIVE_MENU_STORAGE_KEY, isMainMenuId, menuIdFromHash } from '../core/menus/menuIds.ts'
import { readStoredText, writeStoredText } from '../core/storage.ts'
import { applyMenuRules, listVisibleMenus } from './menuRules.ts'

interface MenuContext {
  readonly user: CurrentUser | null
  readonly workspace: Workspace | null
  readonly isTopPageUnsaved: boolean
}

/** The open menu: kept between runs, and held to what the user may see. */
export function useActiveMenu() {
  const [menus, setMenus] = useState(readFirstMenus)
  useEffect(() => {
    writeStoredText(ACTIVE_MENU_STORAGE_KEY, menus.activeMenu)
  }, [menus.activeMenu])

  const showMenu = useCallback(
    (activeMenu: AppMenuId) => setMenus((current) => ({ ...current, activeMenu })),
    [],
  )
  const showStartMenu = useCallback(
    () => setMenus((current) => ({ ...current, activeMenu: current.startMenu ?? 'dashboard' })),
    [],
  )

  /** To be called on every render, once user and workspace are known. */
  const settle = ({ user, workspace, isTopPageUnsaved }: MenuContext) => {
    const isDemoUser = user?.demoMode === true
    const visibleMenus = listVisibleMenus(workspace, user)
    const settled = applyMenuRules({
      ...menus,
      workspace,
      visibleMenus: visibleMenus.map(({ id }) => id),
      isTopPageUnsaved,
      isSignedIn: user !== null,
      isDemoUser,
    })
    if (settled.activeMenu !== menus.activeMenu || settled.startMenu !== menus.startMenu) {
      setMenus(settled)
    }
    return { activeMenu: settled.activeMenu, visibleMenus }
  }

  return { showMenu, showStartMenu, settle }
}

function readFirstMenus(): { activeMenu: AppMenuId; startMenu: AppMenuId | null } {
  const startMenu = menuIdFromHash(window.location.hash)
  const stored = readStoredText(ACTIVE_MENU_STORAGE_KEY)
  return { activeMenu: startMenu ?? (isMainMenuId(stored) ? stored : 'dashboard'), startMenu }
}
