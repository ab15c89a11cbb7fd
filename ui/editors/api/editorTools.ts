import { useLayoutEffect, useMemo, useRef } from 'react'
import type { BodyTarget } from '../../model/formBodies.ts'
import type { DocumentForm } from '../../model/payload.ts'
import type { Change, DocumentEditorProps, EditedWorkspace } from '../editing.ts'
import type { PageStatus } from '../pageStatus.ts'

/** What every section of the editor works with. Typing never changes it, so sections can be memoised. */
export interface EditorTools {
  readonly change: Change<DocumentForm>
  readonly workspace: EditedWorkspace
  readonly status: PageStatus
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
      status: {
        setSaveMessage: (message) => latestStrip.current.onMessage(message),
        setSidebarMessage: (message) => latestStrip.current.onNavigationMessage?.(message),
      },
      openPaste,
    }),
    [change, id, xmlEnabled, openPaste],
  )
}
