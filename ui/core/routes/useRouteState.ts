import { useEffect, useState } from 'react'
import type { AppMenuId } from '../../../contract/menus.ts'
import { type RouteState, readRoute } from '../../../contract/routes/readRoute.ts'
import { menuIdFromHash } from '../menus/menuIds.ts'

/** Follows the location; `onHashMenuChange` hears of each change that names a menu. */
export function useRouteState(onHashMenuChange: (menu: AppMenuId) => void): RouteState {
  const [route, setRoute] = useState(() => readRoute(window.location))

  useEffect(() => {
    const follow = () => {
      setRoute(readRoute(window.location))
      const menu = menuIdFromHash(window.location.hash)
      if (menu) onHashMenuChange(menu)
    }
    window.addEventListener('hashchange', follow)
    window.addEventListener('popstate', follow)
    return () => {
      window.removeEventListener('hashchange', follow)
      window.removeEventListener('popstate', follow)
    }
  }, [onHashMenuChange])

  return route
}
