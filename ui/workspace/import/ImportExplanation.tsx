import { ChevronRight } from 'lucide-react'
import { useState } from 'react'
import type { ImportDialogTexts } from './dialogTexts.ts'

/** What the dialog said before there was a preview, folded into one line that opens again. */
export function ImportExplanation({ texts }: { readonly texts: ImportDialogTexts }) {
  const [isOpen, setIsOpen] = useState(false)
  return (
    <button
      type="button"
      className="docs-import-explanation"
      aria-expanded={isOpen}
      onClick={() => setIsOpen(!isOpen)}
    >
      <ChevronRight className="ui-disclosure-icon" data-open={isOpen} />
      <span className={isOpen ? undefined : 'ui-truncate'}>
        {texts.rule} {texts.description} {texts.sourceHint}
      </span>
    </button>
  )
}
