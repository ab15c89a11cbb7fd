import { type ComponentType, type ReactNode, useState } from 'react'
import { Button } from '../../core/components/Button.tsx'
import { AppLanguageSwitch } from '../../core/language/AppLanguageSwitch.tsx'
import { NO_MESSAGE } from '../../core/message.ts'
import type { CategoryInForce, DocumentEditorProps } from '../editing.ts'
import { sheetSetting } from './sheetSetting.ts'

const CATEGORY: CategoryInForce = {
  baseUrl: 'https://api.partner.example/v1',
  headers: [{ id: '1', key: 'Authorization', value: 'Bearer {accessToken}', description: '' }],
}

interface SheetEditorProps extends Pick<DocumentEditorProps, 'form' | 'change' | 'versionMemo'> {
  readonly editor: ComponentType<DocumentEditorProps>
  readonly saveButton?: ReactNode
}

/** What the documents page puts around an editor. `xml=no` is a workspace without XML. */
export function SheetEditor({ editor: Editor, saveButton, ...props }: SheetEditorProps) {
  const [formKey, setFormKey] = useState(0)
  const [message, setMessage] = useState(NO_MESSAGE)
  const [saved] = useState(props.form)
  const actions = (
    <>
      <AppLanguageSwitch compact />
      <Button onClick={() => setFormKey(formKey + 1)}>Open anew</Button>
      {saveButton}
    </>
  )
  return (
    <Editor
      key={formKey}
      {...props}
      formKey={formKey}
      saved={saved}
      workspace={{ id: 1, xmlEnabled: sheetSetting('xml') !== 'no' }}
      category={CATEGORY}
      strip={{
        workspaceName: 'Partner API',
        message,
        actions,
        onMessage: setMessage,
        onBack: () => {},
      }}
    />
  )
}
