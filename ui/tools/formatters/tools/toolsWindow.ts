import { isDeveloperToolsWindowLocation } from '../../../../contract/routes/locations.ts'
import { DEVELOPER_TOOLS_WINDOW_PATH } from '../../../../contract/routes/paths.ts'
import { desktopBridge } from '../../../core/desktop.ts'

export type ToolTab = 'json' | 'sql'

const POPUP_NAME = 'quorvane-developer-tools'
const DEVELOPER_TOOLS_POPUP_FEATURES =
  'popup=yes,width=1240,height=860,left=80,top=80,resizable=yes,scrollbars=yes'

/**
 * Brings the tools' own window to the front, on that tab. Null where none can open; the window of
 * the desktop application is the host's, so there is no `popup`.
 */
export async function openToolsWindow(tab: ToolTab): Promise<{ popup: Window | null } | null> {
  const bridge = desktopBridge()
  if (bridge?.isDesktop) {
    const isOpen = await bridge.openDeveloperToolsWindow({ tab }).catch(() => false)
    return isOpen ? { popup: null } : null
  }
  // With an address, a window that is open already would load anew and lose its texts.
  const popup = window.open('', POPUP_NAME, DEVELOPER_TOOLS_POPUP_FEATURES)
  if (!popup) return null
  if (showsTools(popup)) popup.location.hash = tab
  else popup.location.href = `${window.location.origin}${DEVELOPER_TOOLS_WINDOW_PATH}?tab=${tab}`
  popup.focus()
  return { popup }
}

function showsTools(popup: Window): boolean {
  try {
    return isDeveloperToolsWindowLocation(popup.location)
  } catch {
    // It has gone on to another site.
    return false
  }
}
