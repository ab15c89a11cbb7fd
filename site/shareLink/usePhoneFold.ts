import { type KeyboardEvent, useCallback, useEffect, useRef, useState } from 'react'
import type { PublishedDocument } from '../../contract/api/published.ts'
import { isComposing } from '../../ui/core/keyboard/isComposing.ts'
import type { TreeReading } from '../../ui/editors/published/useTreeReading.ts'
import type { TreeSearch } from '../../ui/editors/published/useTreeSearch.ts'

/**
 * Whether a phone shows search and tree: at first, and until a document is chosen. A wide window
 * always shows them and has no button, so there nothing here is seen and the focus stays.
 */
export function usePhoneFold({ document, view }: TreeReading, search: TreeSearch) {
  const [isOpen, setOpen] = useState(true)
  const ref = useRef<HTMLButtonElement>(null)
  const close = useCallback(() => {
    setOpen(false)
    ref.current?.focus()
  }, [])

  // A document is also chosen on the page of its category.
  useEffect(() => {
    if (document) close()
  }, [document, close])

  const select = view.onSelectDocument
  const onSelectDocument = useCallback(
    (chosen: PublishedDocument) => {
      select(chosen)
      close()
    },
    [select, close],
  )

  return {
    isOpen,
    button: { ref, 'aria-expanded': isOpen, onClick: () => setOpen(!isOpen) },
    onSelectDocument,
    onKeyDown: (event: KeyboardEvent) => {
      if (event.key !== 'Escape' || isComposing(event)) return
      if (search.text) search.setText('')
      else close()
    },
  }
}
