import { useCallback, useState } from 'react'
import { isBranchOpen, type PublishedTreeView } from './publishedTreeView.ts'

/** Whether a branch is open. Only a press moves it; what a search opens is open at once. */
export function useBranchDisclosure(key: string, { openMap, onToggle }: PublishedTreeView) {
  const isOpen = isBranchOpen(openMap, key)
  const [pressedTo, setPressedTo] = useState<boolean | null>(null)
  if (pressedTo !== null && pressedTo !== isOpen) setPressedTo(null)
  const toggle = useCallback(() => {
    setPressedTo(!isOpen)
    onToggle(key)
  }, [isOpen, key, onToggle])
  return { isOpen, isInstant: pressedTo === null, toggle }
}
