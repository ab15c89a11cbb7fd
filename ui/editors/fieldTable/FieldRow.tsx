import { ChevronDown, ChevronRight, CornerDownRight } from 'lucide-react'
import { memo, type ReactElement } from 'react'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage, useTranslator } from '../../core/language/useAppLanguage.ts'
import { takesExample } from '../../model/records.ts'
import { EnumChips } from './EnumChips.tsx'
import { fieldColumnTitle } from './fieldColumns.ts'
import { type FieldColumn, type FieldValues, fieldValuesOf } from './fieldValues.ts'
import { indentStyle } from './indent.ts'
import type { PlacedRow } from './visibleRows.ts'

export interface FieldRowProps extends PlacedRow {
  readonly columns: readonly FieldColumn[]
  readonly isFolded: boolean
  readonly onToggle: (id: string) => void
}

export const FieldRow = memo(function FieldRow(props: FieldRowProps) {
  useAppLanguage()
  const values = fieldValuesOf(props.row)
  return (
    <tr style={indentStyle(props.depth)}>
      <td data-column="name">
        <span className="docs-field-name">
          <BranchMark {...props} name={values.name} />
          <code>{values.name.trim() || '-'}</code>
        </span>
      </td>
      {props.columns.slice(1).map((column) => {
        const content = cellContent(column, values, props.hasChildren)
        return (
          <td
            key={column}
            data-column={column}
            data-label={content ? fieldColumnTitle(column) : undefined}
            className={content ? undefined : 'is-empty'}
          >
            {content || '-'}
          </td>
        )
      })}
    </tr>
  )
})

type BranchMarkProps = Omit<FieldRowProps, 'row' | 'columns'> & { readonly name: string }

/** Before the name: the button that folds a branch, or the mark of a child. */
export function BranchMark({ id, name, depth, hasChildren, isFolded, onToggle }: BranchMarkProps) {
  const t = useTranslator()
  if (!hasChildren) return depth > 0 && <CornerDownRight className="spec-field-branch" />
  return (
    <button
      type="button"
      className="spec-field-fold"
      aria-label={t(isFolded ? '{0} 펼치기' : '{0} 접기', { 0: name || t('필드::inSentence') })}
      aria-expanded={!isFolded}
      onClick={() => onToggle(id)}
    >
      {isFolded ? <ChevronRight /> : <ChevronDown />}
    </button>
  )
}

/** Empty where the cell has nothing to say. */
type CellContent = ReactElement | string | false

function cellContent(column: FieldColumn, values: FieldValues, hasChildren: boolean): CellContent {
  switch (column) {
    case 'name':
    case 'defaultValue':
      return asCode(values[column])
    case 'desc':
    case 'length':
      return values[column].trim()
    case 'type':
      return <span className="docs-field-type">{values.type}</span>
    case 'required':
      return values.required && translate('예')
    case 'example':
      return takesExample(values.type, hasChildren) && asCode(values.example)
    case 'enumValues':
      return values.enumValues.trim() && <EnumChips value={values.enumValues} />
  }
}

function asCode(text: string): CellContent {
  return text.trim() && <code>{text.trim()}</code>
}
