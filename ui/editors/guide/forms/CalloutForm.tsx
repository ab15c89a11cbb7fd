import { SelectField } from '../../../core/components/SelectField.tsx'
import { TextAreaField, TextField } from '../../../core/components/TextField.tsx'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { CALLOUT_SAMPLE, type CalloutTone } from '../blocks.ts'
import { type BlockFormProps, fieldsOf, optionsOf } from './fields.ts'
import { LinkUrlField } from './LinkUrlField.tsx'

const TONE_LABELS: Readonly<Record<CalloutTone, string>> = {
  info: '기본 안내',
  warning: '주의',
  development: '개발 환경',
  production: '운영 환경',
}

export function CalloutForm({ block, onChange }: BlockFormProps<'callout'>) {
  const t = useTranslator()
  const field = fieldsOf(block, onChange)
  return (
    <div className="guide-form">
      <SelectField label={t('유형')} options={optionsOf(TONE_LABELS)} {...field('tone')} />
      <TextField label={t('제목')} {...field('title')} />
      <TextField label={t('상태 태그')} {...field('status')} />
      <TextField label={t('링크 이름')} placeholder={t('선택')} {...field('linkLabel')} />
      <TextAreaField
        label={t('핵심 설명')}
        rows={2}
        isSample={t(block.description) === t(CALLOUT_SAMPLE)}
        {...field('description')}
      />
      <TextAreaField label={t('보조 안내')} placeholder={t('선택')} rows={2} {...field('detail')} />
      <LinkUrlField className="is-wide" label={t('링크 URL')} link={block} {...field('linkUrl')} />
    </div>
  )
}
