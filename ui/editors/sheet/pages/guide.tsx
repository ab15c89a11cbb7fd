import { useMemo, useState } from 'react'
import { Button } from '../../../core/components/Button.tsx'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { buildDocumentBody, type DocumentForm } from '../../../model/payload.ts'
import { aDocumentForm } from '../../../model/testing/forms.ts'
import { TextDocumentEditView } from '../../guide/TextDocumentEditView.tsx'
import { SheetEditor } from '../SheetEditor.tsx'
import { longRichText, manyBlocks, SAMPLE_BLOCKS } from '../sampleGuideMarkup.ts'
import { sheetSetting } from '../sheetSetting.ts'

/**
 * The editor of a guide; a save puts its content into the hidden `output`. It opens `text`, or a
 * guide of as many `blocks`, or one rich text of as many `letters`.
 */
export default function GuidePage() {
  const t = useTranslator()
  const [form, change] = useState(openedForm)
  const body = useMemo(() => buildDocumentBody(form), [form])
  const [saved, setSaved] = useState(body)
  const isSaved = (['title', 'description', 'content'] as const).every(
    (name) => body[name] === saved[name],
  )

  const saveButton = (
    <Button kind="primary" disabled={isSaved} onClick={() => setSaved(body)}>
      {t('저장')}
    </Button>
  )
  return (
    <>
      <SheetEditor editor={TextDocumentEditView} {...{ form, change, saveButton }} />
      <output hidden>{saved.content}</output>
    </>
  )
}

function openedForm(): DocumentForm {
  const sizedContent =
    manyBlocks(Number(sheetSetting('blocks'))) || longRichText(Number(sheetSetting('letters')))
  return aDocumentForm({
    documentType: 'TEXT',
    title: 'Your first order',
    description: 'For developers who connect a sales channel for the first time.',
    content: sheetSetting('text') ?? (sizedContent || SAMPLE_BLOCKS),
  })
}
