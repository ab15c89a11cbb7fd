import { splitEnumValues } from '../../../contract/api/enumValues.ts'
import './EnumChips.css'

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
      {values.map((allowed) => (
        <span key={allowed} title={allowed}>
          {allowed}
        </span>
      ))}
    </span>
  )
}
