import { useState } from 'react'
import { useUnsaved } from '../../../core/dialogs/unsavedWork.ts'
import { errorText } from '../../../core/errorText.ts'
import { failed, type Message, muted, NO_MESSAGE } from '../../../core/message.ts'
import { type BodyTarget, bodyOf, changeBody, type FormBody } from '../../../model/formBodies.ts'
import type { DocumentForm } from '../../../model/payload.ts'
import type { SampleImportDialogProps } from './SampleImportDialog.tsx'

/** A paste that has begun: which body of which form it will replace. */
export interface SampleImport {
  readonly form: DocumentForm
  readonly change: (update: (form: DocumentForm) => DocumentForm) => void
  readonly target: BodyTarget
  readonly onMessage: (message: Message) => void
  readonly onClose: () => void
}

/** One way to write bodies, and how a sample of it is read. */
interface SampleFormat {
  readonly targetLabel: string
  /** What the body holds now, as a sample to begin with. */
  readonly textOf: (body: FormBody) => string
  /** Fails with a message for the user. */
  readonly read: (text: string) => {
    readonly body: Partial<FormBody>
    /** What the page says of it. */
    readonly doneText: string
  }
  readonly failedText: string
}

/** The state of a paste dialog, for as long as it is open. */
export function useSampleImport(
  { form, change, target, onMessage, onClose }: SampleImport,
  format: SampleFormat,
): SampleImportDialogProps {
  const [presentText] = useState(() => format.textOf(bodyOf(form, target)))
  const [draft, setDraft] = useState(presentText)
  const [message, setMessage] = useState(NO_MESSAGE)
  const isTyped = draft !== presentText
  useUnsaved(isTyped, 'workspace')

  function importDraft() {
    try {
      const { body, doneText } = format.read(draft.trim())
      change((current) => changeBody(current, target, () => body))
      onClose()
      onMessage(muted(doneText))
    } catch (failure) {
      setMessage(failed(errorText(failure, format.failedText)))
    }
  }

  return {
    targetLabel: format.targetLabel,
    isResponse: target.type !== 'request',
    draft,
    isTyped,
    message,
    onDraftChange: setDraft,
    onClose,
    onImport: importDraft,
  }
}
