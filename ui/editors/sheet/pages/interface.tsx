import { useState } from 'react'
import { getCurrentAppLanguage } from '../../../core/language/languageStore.ts'
import { aDocumentForm } from '../../../model/testing/forms.ts'
import { InterfaceDocumentEditor } from '../../interface/InterfaceDocumentEditor.tsx'
import { InterfaceReading } from '../../interface/InterfaceReading.tsx'
import { DocumentPane } from '../../pane/DocumentPane.tsx'
import { SheetEditor } from '../SheetEditor.tsx'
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
  return (
    <>
      <SheetEditor editor={InterfaceDocumentEditor} {...{ form, change }} />
      <output hidden>{JSON.stringify(form)}</output>
    </>
  )
}
