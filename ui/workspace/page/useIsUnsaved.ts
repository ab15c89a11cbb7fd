import { useEffect, useState } from 'react'
import { isOpened, type Open } from './pageState.ts'
import { isUnsaved } from './unsaved.ts'

const TYPING_PAUSE_MS = 300

/**
 * For buttons and marks. The first edit counts at once; that edits were taken back is noticed at
 * the next pause, so that no key press waits for a comparison of the whole document.
 */
export function useIsUnsaved(open: Open): boolean {
  /** The stored form from which the edits are known to differ. */
  const [editedFrom, setEditedFrom] = useState<object | null>(null)
  const saved = isOpened(open) && open.form !== open.saved ? open.saved : null
  const hasEdits = saved !== null && (saved === editedFrom || isUnsaved(open))
  if (editedFrom !== (hasEdits ? saved : null)) setEditedFrom(hasEdits ? saved : null)

  useEffect(() => {
    if (!hasEdits) return
    const timer = setTimeout(() => {
      if (!isUnsaved(open)) setEditedFrom(null)
    }, TYPING_PAUSE_MS)
    return () => clearTimeout(timer)
  }, [open, hasEdits])
  return hasEdits
}
