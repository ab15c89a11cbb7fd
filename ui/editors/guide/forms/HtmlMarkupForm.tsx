import { useDeferredValue } from 'react'
import { TextAreaField } from '../../../core/components/TextField.tsx'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { GuideHtmlView } from '../../reading/guide/GuideHtmlView.tsx'
import { pictureNoticeFor, usePasteNotice } from '../../richText/pasteNotice.ts'
import { type BlockFormProps, fieldsOf } from './fields.ts'

export function HtmlMarkupForm({ block, onChange }: BlockFormProps<'htmlMarkup'>) {
  const t = useTranslator()
  const field = fieldsOf(block, onChange)
  const shownHtml = useDeferredValue(block.html)
  const [pasteNotice, notePaste] = usePasteNotice()
  const pictureNotice = pictureNoticeFor(shownHtml) || pasteNotice
  return (
    <div className="guide-form">
      <TextAreaField
        className="is-wide is-code"
        label={t('HTML 소스')}
        placeholder={t('<h2>제목</h2>\n<p>설명</p>\n<ul><li>항목</li></ul>')}
        rows={12}
        spellCheck={false}
        hint={pictureNotice && t(pictureNotice)}
        onPaste={({ clipboardData }) => notePaste(clipboardData)}
        {...field('html')}
      />
      <figure className="guide-markup-result is-wide">
        <figcaption className="app-field-label">{t('해석 미리보기')}</figcaption>
        {shownHtml.trim() ? (
          <GuideHtmlView content={shownHtml} allowTables />
        ) : (
          <p className="guide-block-blank">{t('HTML 마크업을 붙여넣으면 여기에 표시됩니다.')}</p>
        )}
      </figure>
    </div>
  )
}
