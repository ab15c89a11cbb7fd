/*
 * Keeps one piece of HTML as state and shows it three ways: in the rich text editor, rendered as a
 * guide, and as raw text in a textarea. Both the editor and the textarea write to that state. The
 * editor takes it as `initialValue`, and the button gives the editor a new key, so that React
 * mounts a fresh one that opens with the HTML as it is by then.
 */
import { useState } from 'react'
import { Button } from '../../../core/components/Button.tsx'
import { Checkbox } from '../../../core/components/Checkbox.tsx'
import { AppLanguageSwitch } from '../../../core/language/AppLanguageSwitch.tsx'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { GuideHtmlView } from '../../reading/guide/GuideHtmlView.tsx'
import { RichTextEditor } from '../../richText/RichTextEditor.tsx'
import { SAMPLE_RICH_TEXT } from '../sampleGuideMarkup.ts'
import { sheetSetting } from '../sheetSetting.ts'
import './guidePages.css'

/** The editor, what it reports, and how that reads. `text` is what it opens, `tables=no` a category's. */
export default function RichTextPage() {
  const t = useTranslator()
  const allowTables = sheetSetting('tables') !== 'no'
  // `??` falls back to the sample when `text` is absent; a `text=` with nothing behind it opens an
  // empty editor.
  const [html, setHtml] = useState(sheetSetting('text') ?? SAMPLE_RICH_TEXT)
  const [record, setRecord] = useState(0)
  const [isDisabled, setDisabled] = useState(false)
  return (
    <div className="guide-sheet">
      <div className="guide-sheet-controls">
        <Button onClick={() => setRecord(record + 1)}>Open anew</Button>
        <Checkbox label="Read-only" checked={isDisabled} onChange={setDisabled} />
        <AppLanguageSwitch compact />
      </div>
      <RichTextEditor
        key={record}
        label={t('안내문 작성')}
        placeholder={t('안내문 작성')}
        initialValue={html}
        onChange={setHtml}
        allowTables={allowTables}
        disabled={isDisabled}
      />
      <GuideHtmlView content={html} allowTables={allowTables} />
      <textarea aria-label="HTML" value={html} onChange={({ target }) => setHtml(target.value)} />
    </div>
  )
}
