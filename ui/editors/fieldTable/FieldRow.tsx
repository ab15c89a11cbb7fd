import { ChevronDown, ChevronRight, CornerDownRight } from 'lucide-react'
import { memo } from 'react'
import { NameText } from '../../core/components/BreakingText.tsx'
import { useAppLanguage, useTranslator } from '../../core/language/useAppLanguage.ts'
import { withinSentence } from '../../core/language/withinSentence.ts'
import { CellContent } from './CellContent.tsx'
import { cellText, fieldColumnTitle } from './fieldColumns.ts'
import { type FieldColumn, fieldValuesOf } from './fieldValues.ts'
import { indentStyle } from './indent.ts'
import { RequiredCell } from './ReadingTable.tsx'
import type { PlacedRow } from './visibleRows.ts'

export interface FieldRowProps extends PlacedRow {
  /** Among the rows shown, of which not all are drawn. */
  readonly place: number
  readonly columns: readonly FieldColumn[]
  readonly isFolded: boolean
  readonly onToggle: (id: string) => void
}

export const FieldRow = memo(function FieldRow(props: FieldRowProps) {
  useAppLanguage()
  const values = fieldValuesOf(props.row)
  const hasMark = props.hasChildren || props.depth > 0
  return (
    <tr
      aria-rowindex={props.place + 2}
      style={indentStyle(props.depth)}
      className={hasMark ? 'has-mark' : undefined}
    >
      <td data-column="name">
        <span className="docs-field-name">
          <BranchMark {...props} name={values.name} />
          <code>
            <NameText name={values.name.trim() || '-'} />
          </code>
        </span>
      </td>
      {props.columns.slice(1).map((column) => {
        const text = cellText(column, values, props.hasChildren)
        if (column === 'required' && text) return <RequiredCell key={column} />
        return (
          <td
            key={column}
            data-column={column}
            data-label={text ? fieldColumnTitle(column) : undefined}
            className={text ? undefined : 'is-empty'}
          >
            {text ? <CellContent column={column} text={text} /> : '-'}
          </td>
        )
      })}
    </tr>
  )
})

interface BranchMarkProps extends Omit<FieldRowProps, 'row' | 'columns' | 'place'> {
  readonly name: string
  readonly tabIndex?: number
}

/** Before the name: the button that folds a branch, or the mark of a child. */
export function BranchMark({
  id,
  name,
  depth,
  hasChildren,
  isFolded,
  onToggle,
  tabIndex,
}: BranchMarkProps) {
  const t = useTranslator()
  if (!hasChildren) return depth > 0 && <CornerDownRight className="spec-field-branch" />
  return (
    <button
      type="button"
      className="spec-field-fold"
      tabIndex={tabIndex}
      aria-label={t(isFolded ? '{0} 펼치기' : '{0} 접기', {
        0: name || withinSentence(t('필드::one')),
      })}
      aria-expanded={!isFolded}
      onClick={() => onToggle(id)}
    >
      {isFolded ? <ChevronRight /> : <ChevronDown />}
    </button>
  )
}
