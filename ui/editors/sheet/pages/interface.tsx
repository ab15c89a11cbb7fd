import { useState } from 'react'
import { Button } from '../../../core/components/Button.tsx'
import { AppLanguageSwitch } from '../../../core/language/AppLanguageSwitch.tsx'
import { getCurrentAppLanguage } from '../../../core/language/languageStore.ts'
import { NO_MESSAGE } from '../../../core/message.ts'
import { aDocumentForm } from '../../../model/testing/forms.ts'
import { InterfaceDocumentEditor } from '../../interface/InterfaceDocumentEditor.tsx'
import { InterfaceReading } from '../../interface/InterfaceReading.tsx'
import { DocumentPane } from '../../pane/DocumentPane.tsx'
import { sampleInterface } from '../sampleInterface.ts'
import { sheetSetting } from '../sheetSetting.ts'

/** An interface specification: `view` is `edit`, `read` or `compare`; `content` replaces the sample. */
export default function InterfacePage() {
  const view = sheetSetting('view') ?? 'edit'
  const [form, change] = useState(() =>
    aDocumentForm({
      documentType: 'INTERFACE',
      title: '',
      content: sheetSetting('content') ?? sampleInterface(getCurrentAppLanguage(), 'current'),
    }),
  )
  const [formKey, setFormKey] = useState(0)
  if (view !== 'edit') {
    const earlier = sampleInterface(getCurrentAppLanguage(), 'earlier')
    return (
      <DocumentPane strip={null}>
        <InterfaceReading
          content={form.content}
          previousContent={view === 'compare' ? earlier : undefined}
          description={form.description}
        />
      </DocumentPane>
    )
  }
  const actions = (
    <>
      <AppLanguageSwitch compact />
      <Button onClick={() => setFormKey(formKey + 1)}>Open anew</Button>
    </>
  )
  return (
    <>
      <InterfaceDocumentEditor
        key={formKey}
        form={form}
        change={change}
        workspace={{ id: 1, xmlEnabled: true }}
        category={{ baseUrl: null, headers: [] }}
        strip={{
          workspaceName: 'Partner API',
          message: NO_MESSAGE,
          actions,
          onMessage: () => {},
          onBack: () => {},
        }}
      />
      <output hidden>{JSON.stringify(form)}</output>
    </>
  )
}
