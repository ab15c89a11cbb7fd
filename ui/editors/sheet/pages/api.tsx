import { useMemo, useState } from 'react'
import { Button } from '../../../core/components/Button.tsx'
import { getCurrentAppLanguage } from '../../../core/language/languageStore.ts'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { buildDocumentBody, type DocumentForm } from '../../../model/payload.ts'
import { aDocumentForm } from '../../../model/testing/forms.ts'
import { ApiDocumentEditor } from '../../api/ApiDocumentEditor.tsx'
import { SheetEditor } from '../SheetEditor.tsx'
import { manyFieldRows, sampleApiForm } from '../sampleApiForm.ts'
import { sheetSetting } from '../sheetSetting.ts'

/**
 * The API editor; a save puts its body into the hidden `output`. `document=new` opens an empty one,
 * and `rows` says how many fields the request has.
 */
export default function ApiPage() {
  const t = useTranslator()
  const [form, change] = useState(openedForm)
  const [memo, setMemo] = useState('')
  const body = useMemo(() => JSON.stringify(buildDocumentBody(form)), [form])
  const [saved, setSaved] = useState(body)

  const saveButton = (
    <Button kind="primary" disabled={body === saved} onClick={() => setSaved(body)}>
      {t('저장')}
    </Button>
  )
  return (
    <>
      <SheetEditor
        editor={ApiDocumentEditor}
        {...{ form, change, saveButton }}
        versionMemo={{ text: memo, onChange: setMemo }}
      />
      <output hidden>{saved}</output>
    </>
  )
}

function openedForm(): DocumentForm {
  if (sheetSetting('document') === 'new') return aDocumentForm()
  const form = sampleApiForm(getCurrentAppLanguage())
  const rowCount = Number(sheetSetting('rows'))
  return rowCount > 0 ? { ...form, requestBodyFields: manyFieldRows(rowCount) } : form
}
