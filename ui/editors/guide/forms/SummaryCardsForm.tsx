import { SelectField } from '../../../core/components/SelectField.tsx'
import { TextAreaField, TextField } from '../../../core/components/TextField.tsx'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { type CardIcon, createSummaryCard } from '../blocks.ts'
import { EntryList } from './EntryList.tsx'
import { type BlockFormProps, fieldsOf, optionsOf } from './fields.ts'

const ICON_LABELS: Readonly<Record<CardIcon, string>> = {
  sparkles: '핵심',
  list: '목록',
  link: '링크',
  code: '코드',
  shield: '보안',
  server: '서버',
  file: '문서::one',
  check: '확인::icon',
}

export function SummaryCardsForm({ block, onChange }: BlockFormProps<'summaryCards'>) {
  const t = useTranslator()
  const icons = optionsOf(ICON_LABELS)
  return (
    <div className="guide-form">
      <EntryList
        {...fieldsOf(block, onChange)('cards')}
        create={createSummaryCard}
        fewest={2}
        most={5}
      >
        {(card, onCardChange) => {
          const field = fieldsOf(card, onCardChange)
          return (
            <>
              <SelectField
                label={t('아이콘')}
                aria-label={t('카드 아이콘')}
                options={icons}
                {...field('icon')}
              />
              <TextField label={t('제목')} {...field('title')} />
              <TextAreaField
                className="is-wide"
                label={t('설명')}
                rows={3}
                isSample={t(card.description) === createSummaryCard().description}
                {...field('description')}
              />
            </>
          )
        }}
      </EntryList>
    </div>
  )
}
