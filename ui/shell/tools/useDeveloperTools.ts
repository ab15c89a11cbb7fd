import { useCallback, useEffect, useRef, useState } from 'react'
import { DEVELOPER_TOOLS_CLOSED_AT_STORAGE_KEY } from '../../../contract/routes/paths.ts'
import { openToolsWindow } from '../../tools/formatters/tools/toolsWindow.ts'

const GRACE_MS = 1000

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
    const opened = await openToolsWindow('json')
    if (opened) popup.current = opened.popup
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
