import { useState } from 'react'
import { DialogPortal } from '../../core/dialogs/DialogPortal.tsx'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { nothingLeft } from '../../core/nothingLeft.ts'
import type { DocumentEditorProps, TextForm } from '../editing.ts'
import { DocumentPane } from '../pane/DocumentPane.tsx'
import { DocumentEditorHeader } from '../strip/DocumentEditorHeader.tsx'
import { EDITING_CONTROLS } from './editingControls.tsx'
import { InterfaceDeletionDialog } from './InterfaceDeletionDialog.tsx'
import { InterfaceWorkspace } from './InterfaceWorkspace.tsx'
import type { InterfaceEditing } from './interfaceEditing.ts'
import { useInterfaceContent } from './useInterfaceContent.ts'
import { type PendingInterfaceDeletion, useInterfaceRows } from './useInterfaceRows.ts'

export function InterfaceDocumentEditor({ form, change, strip }: DocumentEditorProps) {
  useAppLanguage()
  const { description, content: text, ...others }: TextForm = form
  nothingLeft(others)
  const [content, changeContent] = useInterfaceContent(text, change)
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
    <DocumentPane strip={<DocumentEditorHeader form={form} change={change} strip={strip} />}>
      <InterfaceWorkspace value={content} description={description} editing={editing} />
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
