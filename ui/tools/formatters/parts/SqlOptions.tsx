import { SegmentedControl } from '../../../core/components/SegmentedControl.tsx'
import { SelectField } from '../../../core/components/SelectField.tsx'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import type { SqlFormatOptions } from '../formatting/orders.ts'
import { SQL_DIALECT_FALLBACK_ORDER, sqlDialectLabel } from '../formatting/sqlDialects.ts'
import './parts.css'

interface SqlOptionsProps {
  readonly options: SqlFormatOptions
  readonly onChange: (options: SqlFormatOptions) => void
  /** Says which dialect is in use. */
  readonly basis?: string
}

export const DEFAULT_SQL_OPTIONS: SqlFormatOptions = {
  kind: 'sql',
  dialect: 'auto',
  keywordCase: 'upper',
  tabWidth: 2,
}

const DIALECTS = SQL_DIALECT_FALLBACK_ORDER.map((value) => ({
  value,
  label: sqlDialectLabel(value),
}))

export function SqlOptions({ options, onChange, basis }: SqlOptionsProps) {
  const t = useTranslator()
  return (
    <section className="app-tools-card">
      <h2>{t('포맷 옵션')}</h2>
      <SelectField
        size="sm"
        label={t('DB 종류')}
        hint={basis}
        options={[{ value: 'auto', label: t('자동 감지') }, ...DIALECTS]}
        value={options.dialect}
        onChange={(dialect) => onChange({ ...options, dialect })}
      />
      <SelectField
        size="sm"
        label="Keyword"
        options={[
          { value: 'upper', label: 'UPPERCASE' },
          { value: 'preserve', label: t('원본 유지') },
          { value: 'lower', label: 'lowercase' },
        ]}
        value={options.keywordCase}
        onChange={(keywordCase) => onChange({ ...options, keywordCase })}
      />
      <div className="app-field">
        <span className="app-field-head app-field-label">Indent</span>
        <SegmentedControl
          label="Indent"
          className="app-tools-indent"
          options={[
            { value: '2', label: '2 spaces' },
            { value: '4', label: '4 spaces' },
          ]}
          value={`${options.tabWidth}`}
          onChange={(width) => onChange({ ...options, tabWidth: width === '2' ? 2 : 4 })}
        />
      </div>
    </section>
  )
}
