import { useCallback, useRef, useState } from 'react'
import { DialogPortal } from '../../core/dialogs/DialogPortal.tsx'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import {
  type InterfaceSpecContent,
  parseInterfaceContent,
  serializeInterfaceContent,
} from '../../model/interface/content.ts'
import { withSamplesInStep } from '../../model/interface/sample.ts'
import type { Change, DocumentEditorProps } from '../editing.ts'
import { DocumentPane } from '../pane/DocumentPane.tsx'
import { DocumentEditorHeader } from '../strip/DocumentEditorHeader.tsx'
import { EDITING_CONTROLS } from './editingControls.tsx'
import { InterfaceDeletionDialog } from './InterfaceDeletionDialog.tsx'
import { InterfaceWorkspace } from './InterfaceWorkspace.tsx'
import type { InterfaceEditing } from './interfaceEditing.ts'
import { type PendingInterfaceDeletion, useInterfaceRows } from './useInterfaceRows.ts'

export function InterfaceDocumentEditor({ form, change, strip }: DocumentEditorProps) {
  useAppLanguage()
  const [content, changeContent] = useInterfaceContent(form.content, change)
  const [deletion, setDeletion] = useState<PendingInterfaceDeletion | null>(null)
  const editing: InterfaceEditing = {
    controls: EDITING_CONTROLS,
    change: changeContent,
    changeDescription: (description) => change((old) => ({ ...old, description })),
    headers: useInterfaceRows('requestHeaders', changeContent, setDeletion),
    request: useInterfaceRows('requestMappings', changeContent, setDeletion),
    response: useInterfaceRows('responseMappings', changeContent, setDeletion),
  }
  return (
    <DocumentPane
      strip={
        <DocumentEditorHeader
          strip={strip}
          documentType="INTERFACE"
          title={form.title}
          onTitleChange={(title) => change((old) => ({ ...old, title }))}
        />
      }
    >
      <InterfaceWorkspace value={content} description={form.description} editing={editing} />
      {deletion && (
        <DialogPortal>
          <InterfaceDeletionDialog
            {...{ content, deletion }}
            onClose={() => setDeletion(null)}
            onDelete={() => {
              setDeletion(null)
              deletion.carryOut(content)
            }}
          />
        </DialogPortal>
      )}
    </DocumentPane>
  )
}

/**
 * The text is read once and then only written: reading fills in defaults, which would come back
 * into a field that was just emptied.
 */
function useInterfaceContent(text: string, changeForm: DocumentEditorProps['change']) {
  const [content, setContent] = useState(() => parseInterfaceContent(text))
  const latest = useRef(content)
  const changeContent = useCallback<Change<InterfaceSpecContent>>(
    (update) => {
      const next = withSamplesInStep(latest.current, update(latest.current))
      latest.current = next
      setContent(next)
      changeForm((form) => ({ ...form, content: serializeInterfaceContent(next) }))
    },
    [changeForm],
  )
  return [content, changeContent] as const
}
