import { useMemo } from 'react'
import type { CurrentUser } from '../../../contract/api/account.ts'
import { APP_MENU_IDS, type AppMenuId } from '../../../contract/menus.ts'
import { useArrival } from '../../core/screens/arrival.ts'
import { ScreenContext } from '../../core/screens/screenContext.ts'
import { useSteadyInputs } from '../../core/screens/steadyInputs.tsx'
import { isMenuVisible } from '../../core/workspaces/access.ts'
import { useFocusInNext } from '../frame/focusRegion.ts'
import type { Shell } from '../useShell.ts'
import { DemoBoot } from './DemoBoot.tsx'
import { MenuEntrance } from './MenuEntrance.tsx'
import { offerOf } from './offerOf.ts'
import { ScreenPlace } from './ScreenPlace.tsx'
import type { ScreensByMenu } from './screens.ts'

interface ScreenHostProps {
  readonly shell: Shell
  readonly screens: ScreensByMenu
}

/** The main area: the screen of the open menu, and the hidden ones that keep their state. */
export function ScreenHost({ shell, screens }: ScreenHostProps) {
  if (shell.workspaces.shouldShowDemoBootScreen) {
    return (
      <MenuEntrance menu="">
        <DemoBoot />
      </MenuEntrance>
    )
  }
  return shell.user && <Screens shell={shell} screens={screens} user={shell.user} />
}

function Screens({ shell, screens, user }: ScreenHostProps & { readonly user: CurrentUser }) {
  const workspace = shell.workspaces.activeWorkspace
  const context = useSteadyInputs({
    user: useSameWhileEqual(user),
    workspace: useSameWhileEqual(workspace),
    navigate: (menu: AppMenuId) => void shell.navigate(menu),
  })
  const frame = offerOf(shell)
  const owner = `${user.id}:${workspace?.id}`
  // The open menu is also there when the role has lost it, and it is held for the text in it.
  const isThere = (menu: AppMenuId) =>
    isMenuVisible(menu, workspace) || (workspace !== null && menu === shell.activeMenu)
  const allowedScreens = new Set(APP_MENU_IDS.filter(isThere).map((menu) => screens[menu]))
  const { inSight: shownMenu, hold } = useArrival(shell.activeMenu, isThere)
  useFocusInNext(shownMenu)
  return (
    <ScreenContext value={context}>
      <MenuEntrance menu={shownMenu}>
        {[...allowedScreens].map((screen) => {
          const menu = APP_MENU_IDS.find((one) => screens[one] === screen) ?? 'dashboard'
          return (
            <ScreenPlace
              key={screen.identityKey === 'owner' ? `${menu}:${owner}` : menu}
              menu={menu}
              screen={screen}
              frame={frame}
              isActive={screen === screens[shell.activeMenu]}
              isInSight={screen === screens[shownMenu]}
              hold={hold}
            />
          )
        })}
      </MenuEntrance>
    </ScreenContext>
  )
}

/** Each check of the session and each reading of the workspaces brings equal records anew. */
function useSameWhileEqual<Value>(value: Value): Value {
  const content = useMemo(() => JSON.stringify(value), [value])
  // biome-ignore lint/correctness/useExhaustiveDependencies: the content stands for the value
  return useMemo(() => value, [content])
}
