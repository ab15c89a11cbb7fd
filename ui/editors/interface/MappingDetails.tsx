// The second line of a mapping.
import { use, useState } from 'react'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { DEFAULT_RULE, type InterfaceField } from '../../model/interface/content.ts'
import { isContainerInterfaceField } from '../../model/interface/mappingRows.ts'
import { LabelledText } from './LabelledText.tsx'
import { ControlsContext } from './readingControls.tsx'
import './MappingDetails.css'

/** One of the two fields of a mapping. */
export interface SideProps {
  readonly field: InterfaceField
  readonly sideLabel: string
  readonly onChange: (changes: Partial<InterfaceField>) => void
}

export function FieldDetails({ field, sideLabel, onChange }: SideProps) {
  const t = useTranslator()
  const { Flag } = use(ControlsContext)
  const isContainer = isContainerInterfaceField(field)
  return (
    <fieldset className="spec-field-details" aria-label={sideLabel}>
      <LabelledText
        className="spec-detail"
        label={t('길이')}
        placeholder="-"
        value={field.length}
        onChange={(length) => onChange({ length })}
      />
      <Flag
        label={t('필수')}
        unsetText={t('선택')}
        value={field.required}
        onChange={(required) => onChange({ required })}
      />
      <Flag
        label="PK"
        value={field.primaryKey}
        onChange={(primaryKey) => onChange({ primaryKey })}
      />
      <LabelledText
        className="spec-detail"
        isMultiline
        isCode={!isContainer}
        readOnly={isContainer}
        label={t('예시')}
        placeholder={t(isContainer ? '하위 필드' : '예시 값')}
        value={isContainer ? '' : field.example}
        onChange={(example) => onChange({ example })}
      />
    </fieldset>
  )
}

interface RuleFieldProps {
  readonly rule: string
  readonly onChange: (rule: string) => void
}

/** The default rule is stored in Korean and shown in the user's language; what is typed stays as it is. */
export function RuleField({ rule, onChange }: RuleFieldProps) {
  const t = useTranslator()
  const [typed, setTyped] = useState<string | null>(null)
  const defaultText = t(DEFAULT_RULE)
  return (
    <LabelledText
      className="spec-detail"
      isMultiline
      label={t('변환 규칙')}
      placeholder={defaultText}
      value={typed ?? (rule === DEFAULT_RULE ? defaultText : rule)}
      onChange={(text) => {
        setTyped(text)
        onChange(text === defaultText ? DEFAULT_RULE : text)
      }}
    />
  )
}
