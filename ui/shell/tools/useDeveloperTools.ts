import { useCallback, useEffect, useRef, useState } from 'react'
import { desktopBridge } from '../../core/desktop.ts'
import {
  DEVELOPER_TOOLS_CLOSED_AT_STORAGE_KEY,
  DEVELOPER_TOOLS_WINDOW_PATH,
} from '../../core/routes/paths.ts'

const GRACE_MS = 1000
const WINDOW_FEATURES =
  'popup=yes,width=1240,height=860,left=80,top=80,resizable=yes,scrollbars=yes'

/** Opens the formatter tools in a window of their own, or in a dialog where none can open. */
export function useDeveloperTools() {
  const [isDialogOpen, setIsDialogOpen] = useState(false)
  const popup = useRef<Window | null>(null)
  const graceUntil = useRef(0)

  const noteClosing = useCallback(() => {
    popup.current = null
    graceUntil.current = Math.max(graceUntil.current, Date.now() + GRACE_MS)
  }, [])

  useEffect(() => {
    const onStorage = ({ key }: StorageEvent) => {
      if (key === DEVELOPER_TOOLS_CLOSED_AT_STORAGE_KEY) noteClosing()
    }
    window.addEventListener('storage', onStorage)
    return () => window.removeEventListener('storage', onStorage)
  }, [noteClosing])

  const open = useCallback(async () => {
    const bridge = desktopBridge()
    if (bridge?.isDesktop) {
      const isOpen = await bridge.openDeveloperToolsWindow({ tab: 'json' }).catch(() => false)
      if (!isOpen) setIsDialogOpen(true)
      return
    }
    const address = `${window.location.origin}${DEVELOPER_TOOLS_WINDOW_PATH}?tab=json`
    popup.current = window.open(address, 'quorvane-developer-tools', WINDOW_FEATURES)
    if (popup.current) popup.current.focus()
    else setIsDialogOpen(true)
  }, [])

  /** The focus that comes back from a tools window just closed is no reason to look for news. */
  const hasJustClosed = useCallback(() => {
    if (popup.current?.closed) noteClosing()
    return Date.now() < graceUntil.current
  }, [noteClosing])

  return {
    open,
    isDialogOpen,
    closeDialog: useCallback(() => setIsDialogOpen(false), []),
    hasJustClosed,
  }
}
