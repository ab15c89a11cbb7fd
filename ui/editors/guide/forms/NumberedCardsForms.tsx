import { SelectField } from '../../../core/components/SelectField.tsx'
import { TextAreaField, TextField } from '../../../core/components/TextField.tsx'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { createInfoItem, createStepItem, type StepLayout, type TextBlockItem } from '../blocks.ts'
import { EntryList } from './EntryList.tsx'
import { type BlockFormProps, fieldsOf, optionsOf } from './fields.ts'
import { LinkUrlField } from './LinkUrlField.tsx'

const LAYOUT_LABELS: Readonly<Record<StepLayout, string>> = {
  vertical: '세로형',
  horizontal: '가로형',
}

export function InfoCardsForm({ block, onChange }: BlockFormProps<'infoCards'>) {
  const t = useTranslator()
  const field = fieldsOf(block, onChange)
  return (
    <div className="guide-form">
      <ItemList titleLabel={t('안내 제목')} create={createInfoItem} {...field('items')} />
    </div>
  )
}

export function StepsForm({ block, onChange }: BlockFormProps<'steps'>) {
  const t = useTranslator()
  const field = fieldsOf(block, onChange)
  return (
    <div className="guide-form">
      <SelectField
        label={t('표시 방식')}
        aria-label={t('단계형 프로세스 표시 방식')}
        options={optionsOf(LAYOUT_LABELS)}
        {...field('layout')}
      />
      <ItemList titleLabel={t('단계 제목')} create={createStepItem} {...field('steps')} />
    </div>
  )
}

interface ItemListProps {
  readonly titleLabel: string
  readonly create: () => TextBlockItem
  readonly value: readonly TextBlockItem[]
  readonly onChange: (items: readonly TextBlockItem[]) => void
}

function ItemList({ titleLabel, ...list }: ItemListProps) {
  const t = useTranslator()
  const named = (label: string) => ({ label, hideLabel: true, placeholder: label })
  return (
    <EntryList {...list} fewest={1}>
      {(item, onChange, index) => {
        const field = fieldsOf(item, onChange)
        return (
          <>
            <span className="guide-entry-number">{index + 1}</span>
            <TextField {...named(titleLabel)} {...field('title')} />
            <TextField {...named(t('태그'))} {...field('tag')} />
            <TextAreaField
              className="is-wide"
              rows={2}
              isSample={t(item.description) === list.create().description}
              {...named(t('설명'))}
              {...field('description')}
            />
            <TextField {...named(t('링크 이름 (선택)'))} {...field('linkLabel')} />
            <LinkUrlField label={t('링크 URL')} hideLabel link={item} {...field('linkUrl')} />
          </>
        )
      }}
    </EntryList>
  )
}
