import { NameText, UrlText } from '../../core/components/BreakingText.tsx'
import { EnumChips } from './EnumChips.tsx'
import type { FieldColumn } from './fieldValues.ts'
import './CellContent.css'

interface CellContentProps {
  readonly column: FieldColumn
  readonly text: string
}

/** A value of a field as it is read. */
export function CellContent({ column, text }: CellContentProps) {
  switch (column) {
    case 'name':
    case 'example':
    case 'defaultValue':
      return (
        <code>
          <NameText name={text} />
        </code>
      )
    case 'type':
      return <span className="docs-field-type">{text}</span>
    case 'enumValues':
      return <EnumChips value={text} />
    case 'desc':
      return <UrlText text={text} />
    case 'length':
    case 'required':
      return text
  }
}
