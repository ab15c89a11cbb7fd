import { TextAreaField } from '../../core/components/TextField.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { nothingLeft } from '../../core/nothingLeft.ts'
import type { DocumentEditorProps, TextForm } from '../editing.ts'
import { DocumentPane } from '../pane/DocumentPane.tsx'
import { DocumentEditorHeader } from '../strip/DocumentEditorHeader.tsx'
import { TextBlockEditor } from './TextBlockEditor.tsx'
import { TextBodyErrorBoundary } from './TextBodyErrorBoundary.tsx'

/** The editor of a guide: title, summary and blocks. */
export function TextDocumentEditView({ form, formKey, change, strip }: DocumentEditorProps) {
  const t = useTranslator()
  const { description, content, ...others }: TextForm = form
  nothingLeft(others)
  const changeContent = (content: string) => change((form) => ({ ...form, content }))
  return (
    <DocumentPane
      width="text"
      strip={<DocumentEditorHeader form={form} change={change} strip={strip} />}
    >
      <TextBodyErrorBoundary content={content} onClearContent={() => changeContent('')}>
        <TextBlockEditor
          body={content}
          formKey={formKey}
          onChange={changeContent}
          previewTitle={form.title}
          previewDescription={description}
          header={
            <TextAreaField
              label={t('문서 요약')}
              placeholder={t('문서가 무엇을 설명하는지 짧게 소개하세요.')}
              rows={2}
              value={description}
              onChange={(description) => change((form) => ({ ...form, description }))}
            />
          }
        />
      </TextBodyErrorBoundary>
    </DocumentPane>
  )
}
