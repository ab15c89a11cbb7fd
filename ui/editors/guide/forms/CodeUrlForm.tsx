import { TextAreaField, TextField } from '../../../core/components/TextField.tsx'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { type BlockFormProps, fieldsOf } from './fields.ts'
import { LinkUrlField } from './LinkUrlField.tsx'

export function CodeUrlForm({ block, onChange }: BlockFormProps<'codeUrl'>) {
  const t = useTranslator()
  const field = fieldsOf(block, onChange)
  return (
    <div className="guide-form">
      <TextField label={t('제목')} {...field('title')} />
      <TextField label={t('설명')} {...field('description')} />
      <TextAreaField
        className="is-wide is-code"
        label={t('코드 또는 URL 예시')}
        placeholder="curl https://api.example.com/v1/orders"
        rows={5}
        spellCheck={false}
        {...field('code')}
      />
      <TextField label={t('참고 링크 이름')} placeholder={t('선택')} {...field('linkLabel')} />
      <LinkUrlField label={t('참고 링크 URL')} link={block} {...field('linkUrl')} />
    </div>
  )
}
