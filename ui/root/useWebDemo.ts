import { useEffect, useState } from 'react'
import { DEMO_PATH, HOME_PATHS } from '../../contract/routes/paths.ts'
import { createDemoUser, loadDemoLayer, resetDemoStore } from '../core/http/demoLayer.ts'
import { getCurrentAppLanguage } from '../core/language/languageStore.ts'
import { menuIdFromHash } from '../core/menus/menuIds.ts'
import { replaceLocation } from '../core/routes/history.ts'
import { enableAutoHideScrollbars } from './autoHideScrollbars.ts'

/**
 * Loads the demo beside the application and says when both are there. Who comes from a public page
 * starts afresh; a load of the demo's own address keeps the links that were created lately.
 */
export function useWebDemo(loadApp: () => Promise<unknown>, comesFromPublicPage: boolean): boolean {
  const [isReady, setIsReady] = useState(false)

  useEffect(() => {
    moveToDemoPath()
    return enableAutoHideScrollbars()
  }, [])

  useEffect(() => {
    let isWanted = true
    let endSession = () => {}
    const leave = () => {
      if (comesFromPublicPage) window.history.back()
      else replaceLocation(HOME_PATHS[getCurrentAppLanguage()])
    }
    // The public pages have no use for a session, so it comes with the application.
    Promise.all([import('../core/session/currentUser.ts'), loadDemoLayer(), loadApp()]).then(
      ([session]) => {
        if (!isWanted) return
        if (comesFromPublicPage) resetDemoStore()
        endSession = session.beginDemoSession(createDemoUser())
        setIsReady(true)
      },
      () => isWanted && leave(),
    )
    return () => {
      isWanted = false
      endSession()
    }
  }, [loadApp, comesFromPublicPage])

  return isReady
}

/** The demo may be named by the hash or with a trailing slash: it has one address. */
function moveToDemoPath(): void {
  if (window.location.pathname === DEMO_PATH) return
  const menu = menuIdFromHash(window.location.hash)
  replaceLocation(menu ? `${DEMO_PATH}#${menu}` : DEMO_PATH)
}
