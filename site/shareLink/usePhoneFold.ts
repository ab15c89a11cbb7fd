import { type KeyboardEvent, useEffect, useRef, useState } from 'react'
import { isComposing } from '../../ui/core/keyboard/isComposing.ts'
import type { TreeChoice, TreeReading } from '../../ui/editors/published/useTreeReading.ts'
import type { TreeSearch } from '../../ui/editors/published/useTreeSearch.ts'

interface Press {
  readonly on: TreeChoice | null
  readonly isOpen: boolean
}

/**
 * Whether a phone shows search and tree: while it shows no document, and as the button was pressed until the next
 * choice. A wide window always shows them and has no button, so there nothing here is seen and the focus stays.
 */
export function usePhoneFold({ choice, document, isTreeAwaited }: TreeReading, search: TreeSearch) {
  const [press, setPress] = useState<Press | null>(null)
  const hasDocument = isTreeAwaited ? choice?.kind === 'document' : document !== null
  const isOpen = press && press.on === choice ? press.isOpen : !hasDocument
  const ref = useRef<HTMLButtonElement>(null)

  // What was pressed goes with the tree or with the page before. After a reload nothing was.
  // biome-ignore lint/correctness/useExhaustiveDependencies: the same document may be chosen again
  useEffect(() => {
    if (!document || window.document.activeElement === window.document.body) return
    // The page before stays where it is until the next one has been read.
    ref.current?.focus({ preventScroll: true })
  }, [choice, document])

  return {
    isOpen,
    button: {
      ref,
      'aria-expanded': isOpen,
      onClick: () => setPress({ on: choice, isOpen: !isOpen }),
    },
    onKeyDown: (event: KeyboardEvent) => {
      if (event.key !== 'Escape' || isComposing(event)) return
      if (search.text) return search.setText('')
      setPress({ on: choice, isOpen: false })
      ref.current?.focus()
    },
  }
}
