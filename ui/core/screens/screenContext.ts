import { createContext, use } from 'react'
import type { CurrentUser } from '../../../contract/api/account.ts'
import type { Workspace } from '../../../contract/api/workspaces.ts'
import type { AppMenuId } from '../../../contract/menus.ts'
import { HiddenScreenContext } from '../dialogs/hiddenScreen.ts'

/** It reaches hidden screens, too. So nothing belongs here that changes more often than these. */
export interface ScreenContextValue<ActiveWorkspace = Workspace> {
  readonly user: CurrentUser
  readonly workspace: ActiveWorkspace
  readonly navigate: (menu: AppMenuId) => void
}

export const ScreenContext = createContext<ScreenContextValue<Workspace | null> | null>(null)

/** Who is signed in, where, and the way to another menu. */
export function useScreenContext(): ScreenContextValue {
  const context = useEarlyScreenContext()
  if (!hasWorkspace(context)) throw new Error('This screen needs a workspace')
  return context
}

/** For the dashboard, the one screen that opens before there is a workspace. */
export function useEarlyScreenContext(): ScreenContextValue<Workspace | null> {
  const context = use(ScreenContext)
  if (!context) throw new Error('This belongs inside a screen')
  return context
}

/** False while the screen waits behind another screen, or behind the sign-in page. */
export function useIsScreenShown(): boolean {
  return !use(HiddenScreenContext)
}

function hasWorkspace(
  context: ScreenContextValue<Workspace | null>,
): context is ScreenContextValue {
  return context.workspace !== null
}
