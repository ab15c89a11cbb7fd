import { APP_MENU_IDS, type AppMenuId } from '../../../contract/menus.ts'

export const ACTIVE_MENU_STORAGE_KEY = 'lumidrift-active-menu'

export function isMainMenuId(value: unknown): value is AppMenuId {
  return APP_MENU_IDS.some((id) => id === value)
}

/** "#/docs", "#docs", "#/docs/123" and "#docs?x=1" all name the menu "docs". */
export function menuIdFromHash(hash: string): AppMenuId | null {
  const [name] = hash.replace(/^#?\/?/, '').split(/[/?#]/, 1)
  return isMainMenuId(name) ? name : null
}
