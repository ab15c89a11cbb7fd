import { TextField } from '../../../core/components/TextField.tsx'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { type BlockFormProps, fieldsOf } from './fields.ts'

export function SectionForm({ block, onChange }: BlockFormProps<'section'>) {
  const t = useTranslator()
  const field = fieldsOf(block, onChange)
  return (
    <div className="guide-form">
      <TextField label={t('섹션 제목')} {...field('title')} />
      <TextField label={t('설명')} {...field('description')} />
    </div>
  )
}
