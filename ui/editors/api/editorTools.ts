import { useLayoutEffect, useMemo, useRef } from 'react'
import type { Message } from '../../core/message.ts'
import type { BodyTarget } from '../../model/formBodies.ts'
import type { DocumentForm } from '../../model/payload.ts'
import type { Change, DocumentEditorProps, EditedWorkspace } from '../editing.ts'

/** What every section of the editor works with. Typing never changes it, so sections can be memoised. */
export interface EditorTools {
  readonly change: Change<DocumentForm>
  readonly workspace: EditedWorkspace
  readonly onMessage: (message: Message) => void
  /** Opens the paste dialog for the format that the body has. */
  readonly openPaste: (target: BodyTarget) => void
}

export function useEditorTools(
  { change, workspace: { id, xmlEnabled }, strip }: DocumentEditorProps,
  openPaste: EditorTools['openPaste'],
): EditorTools {
  // The page makes the strip anew at every key.
  const latestStrip = useRef(strip)
  useLayoutEffect(() => {
    latestStrip.current = strip
  })
  return useMemo(
    () => ({
      change,
      workspace: { id, xmlEnabled },
      onMessage: (message) => latestStrip.current.onMessage(message),
      openPaste,
    }),
    [change, id, xmlEnabled, openPaste],
  )
}
