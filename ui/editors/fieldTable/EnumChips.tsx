import { useState } from 'react'
import { splitEnumValues } from '../../../contract/api/enumValues.ts'
import { NameText } from '../../core/components/BreakingText.tsx'
import { useIsPrinting } from '../../core/display/useIsPrinting.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import './EnumChips.css'

/** Some APIs allow thousands, which would push everything else out of sight. */
const MOST_AT_FIRST = 20

interface EnumChipsProps {
  /** Values with commas between them. */
  readonly value?: string | null
  readonly emptyLabel?: string
}

export function EnumChips({ value, emptyLabel = '-' }: EnumChipsProps) {
  const values = splitEnumValues(value)
  if (values.length === 0) return <span className="docs-enum-empty">{emptyLabel}</span>
  return (
    <span className="docs-enum">
      {values.length > MOST_AT_FIRST ? <ManyChips values={values} /> : values.map(chipOf)}
    </span>
  )
}

function ManyChips({ values }: { readonly values: readonly string[] }) {
  const t = useTranslator()
  const isPrinting = useIsPrinting()
  const [showsAll, setShowsAll] = useState(false)
  if (isPrinting) return values.map(chipOf)
  return (
    <>
      {values.slice(0, showsAll ? undefined : MOST_AT_FIRST).map(chipOf)}
      <button
        type="button"
        className="ui-link"
        aria-expanded={showsAll}
        onClick={() => setShowsAll(!showsAll)}
      >
        {showsAll ? t('접기') : t('외 {0}개', { 0: values.length - MOST_AT_FIRST })}
      </button>
    </>
  )
}

function chipOf(allowed: string) {
  return (
    <span key={allowed} title={allowed}>
      <NameText name={allowed} />
    </span>
  )
}
