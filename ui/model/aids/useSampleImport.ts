import { useState } from 'react'
import { errorText } from '../../core/errorText.ts'
import { failed, type Message, NO_MESSAGE } from '../../core/message.ts'
import type { ErrorResponseEditRow } from '../rows.ts'
import { type PageStatus, reportDone } from './pageStatus.ts'
import type { SampleImportDialogProps } from './SampleImportDialog.tsx'

/** The body that a pasted sample replaces. */
export type SampleImportTarget =
  | { readonly type: 'request' | 'response' }
  | { readonly type: 'errorResponse'; readonly cardId: string }

/** One way to write bodies, and how a sample of it gets into the document. */
interface SampleFormat {
  readonly labelOf: (target: SampleImportTarget) => string
  /** What the body holds now, as a sample to begin with. */
  readonly currentText: (target: SampleImportTarget) => string
  /** Replaces the body and tells what it did; fails with a message for the user. */
  readonly replaceBody: (
    target: SampleImportTarget,
    text: string,
  ) => { readonly documentText: string; readonly navigationText: string }
  readonly failedText: () => string
}

interface SampleImport {
  /** What the format's dialog shows; null while it is closed. */
  readonly dialog: SampleImportDialogProps | null
  readonly open: (target: SampleImportTarget) => void
}

interface OpenDialog {
  readonly target: SampleImportTarget
  readonly draft: string
  readonly message: Message
}

export function useSampleImport(page: PageStatus, format: SampleFormat): SampleImport {
  const [state, setState] = useState<OpenDialog | null>(null)

  const importDraft = ({ target, draft }: OpenDialog) => {
    try {
      const { documentText, navigationText } = format.replaceBody(target, draft.trim())
      setState(null)
      reportDone(page, documentText, navigationText)
    } catch (failure) {
      setState({ target, draft, message: failed(errorText(failure, format.failedText())) })
    }
  }

  return {
    dialog: state && {
      targetLabel: format.labelOf(state.target),
      isResponse: state.target.type !== 'request',
      draft: state.draft,
      message: state.message,
      onDraftChange: (draft) => setState({ ...state, draft }),
      onClose: () => setState(null),
      onImport: () => importDraft(state),
    },
    open: (target) => setState({ target, draft: format.currentText(target), message: NO_MESSAGE }),
  }
}

export function findErrorCard(
  cards: readonly ErrorResponseEditRow[],
  target: SampleImportTarget,
): ErrorResponseEditRow | undefined {
  return target.type === 'errorResponse' ? cards.find(({ id }) => id === target.cardId) : undefined
}

export function changeErrorCard(
  cards: readonly ErrorResponseEditRow[],
  cardId: string,
  change: Partial<ErrorResponseEditRow>,
): ErrorResponseEditRow[] {
  return cards.map((card) => (card.id === cardId ? { ...card, ...change } : card))
}
