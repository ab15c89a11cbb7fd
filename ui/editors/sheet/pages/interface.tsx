import { useState } from 'react'
import { getCurrentAppLanguage } from '../../../core/language/languageStore.ts'
import { aDocumentForm } from '../../../model/testing/forms.ts'
import { InterfaceDocumentDiff } from '../../comparison/InterfaceDocumentDiff.tsx'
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
    const body = { content: form.content, description: form.description }
    return (
      <DocumentPane strip={null}>
        {view === 'compare' ? (
          <InterfaceDocumentDiff {...body} previousContent={earlier} />
        ) : (
          <InterfaceReading {...body} />
        )}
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
