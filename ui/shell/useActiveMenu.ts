import { useCallback, useEffect, useState } from 'react'
import type { CurrentUser } from '../../contract/api/account.ts'
import type { Id } from '../../contract/api/common.ts'
import type { Workspace } from '../../contract/api/workspaces.ts'
import type { AppMenuId } from '../../contract/menus.ts'
import { hasSameMembers } from '../core/hasSameMembers.ts'
import { ACTIVE_MENU_STORAGE_KEY, isMainMenuId, menuIdFromHash } from '../core/menus/menuIds.ts'
import { readStoredText, writeStoredText } from '../core/storage.ts'
import { applyMenuRules, listVisibleMenus } from './menuRules.ts'

interface MenuContext {
  readonly user: CurrentUser | null
  readonly workspace: Workspace | null
  readonly unsavedMenus: readonly AppMenuId[]
}

interface MenuState {
  readonly activeMenu: AppMenuId
  readonly startMenu: AppMenuId | null
  /** Where `activeMenu` was open last. */
  readonly workspaceId: Id | null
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
  const settle = ({ user, workspace, unsavedMenus }: MenuContext) => {
    const isDemoUser = user?.demoMode === true
    const visibleMenus = listVisibleMenus(workspace, user)
    const workspaceId = workspace?.id ?? null
    const settled = applyMenuRules({
      ...menus,
      workspace,
      visibleMenus: visibleMenus.map(({ id }) => id),
      // Whoever has gone to another workspace has given up what was typed in the former.
      unsavedMenus: menus.workspaceId === workspaceId ? unsavedMenus : [],
      isSignedIn: user !== null,
      isDemoUser,
    })
    const next = { ...settled, workspaceId }
    if (!hasSameMembers(next, menus)) setMenus(next)
    return { activeMenu: settled.activeMenu, visibleMenus }
  }

  return { showMenu, showStartMenu, settle }
}

function readFirstMenus(): MenuState {
  const startMenu = menuIdFromHash(window.location.hash)
  const stored = readStoredText(ACTIVE_MENU_STORAGE_KEY)
  const activeMenu = startMenu ?? (isMainMenuId(stored) ? stored : 'dashboard')
  return { activeMenu, startMenu, workspaceId: null }
}
