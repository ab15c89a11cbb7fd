import { useMemo, useState } from 'react'
import { Button } from '../../../core/components/Button.tsx'
import { AppLanguageSwitch } from '../../../core/language/AppLanguageSwitch.tsx'
import { getCurrentAppLanguage } from '../../../core/language/languageStore.ts'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { NO_MESSAGE } from '../../../core/message.ts'
import { buildDocumentBody, type DocumentForm } from '../../../model/payload.ts'
import { aDocumentForm } from '../../../model/testing/forms.ts'
import { ApiDocumentEditor } from '../../api/ApiDocumentEditor.tsx'
import type { CategoryInForce } from '../../editing.ts'
import { manyFieldRows, sampleApiForm } from '../sampleApiForm.ts'
import { sheetSetting } from '../sheetSetting.ts'

const CATEGORY: CategoryInForce = {
  baseUrl: 'https://api.partner.example/v1',
  headers: [{ id: '1', key: 'Authorization', value: 'Bearer {accessToken}', description: '' }],
}

/**
 * The API editor; a save puts its body into the hidden `output`. `document=new` opens an empty one,
 * `rows` says how many fields the request has, and `xml=no` is a workspace without XML.
 */
export default function ApiPage() {
  const t = useTranslator()
  const [form, change] = useState(openedForm)
  const [formKey, setFormKey] = useState(0)
  const [message, setMessage] = useState(NO_MESSAGE)
  const [memo, setMemo] = useState('')
  const body = useMemo(() => JSON.stringify(buildDocumentBody(form)), [form])
  const [saved, setSaved] = useState(body)

  const actions = (
    <>
      <AppLanguageSwitch compact />
      <Button onClick={() => setFormKey(formKey + 1)}>Open anew</Button>
      <Button kind="primary" disabled={body === saved} onClick={() => setSaved(body)}>
        {t('저장')}
      </Button>
    </>
  )
  return (
    <>
      <ApiDocumentEditor
        key={formKey}
        form={form}
        change={change}
        workspace={{ id: 1, xmlEnabled: sheetSetting('xml') !== 'no' }}
        category={CATEGORY}
        versionMemo={{ text: memo, onChange: setMemo }}
        strip={{
          workspaceName: 'Partner API',
          message,
          actions,
          onMessage: setMessage,
          onBack: () => {},
        }}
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
