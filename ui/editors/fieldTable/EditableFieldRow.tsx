import { Copy, Plus } from 'lucide-react'
import { memo, type ReactElement, type SyntheticEvent } from 'react'
import type { FieldType } from '../../../contract/api/rows.ts'
import { IconButton } from '../../core/components/IconButton.tsx'
import { joinClassNames } from '../../core/components/joinClassNames.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { withinSentence } from '../../core/language/withinSentence.ts'
import { isContainerFieldType, takesExample } from '../../model/records.ts'
import { CellCheckbox, CellInput, CellSelect, DragHandle, RemoveRowButton } from './cells.tsx'
import { BranchMark, type FieldRowProps } from './FieldRow.tsx'
import { type FieldColumn, type FieldValues, fieldValuesOf } from './fieldValues.ts'
import { indentStyle } from './indent.ts'
import type { RowMove } from './rowDrag.ts'
import { ROW_HEIGHT } from './rowsInView.ts'
import { cellAt } from './tableKeys.ts'

/** What can be done with the rows of a table; a row has a button only for what is given. */
export interface FieldRowActions {
  readonly edit: (id: string, patch: Partial<FieldValues>) => void
  /** `column`: where the new row gets the focus. */
  readonly addAfter: (id: string, column: string) => void
  /** Done once the row is gone, or is to stay. */
  readonly remove: (id: string) => void | Promise<void>
  readonly duplicate?: (id: string) => void
  readonly move?: (move: RowMove) => void
  readonly select?: (id: string) => void
}

interface EditableFieldRowProps extends FieldRowProps {
  readonly types: readonly FieldType[]
  readonly actions: FieldRowActions
  /** Its name is where the Tab key enters the table. */
  readonly isCurrent: boolean
  readonly isSelected: boolean
  readonly dropClass: string | undefined
}

export const EditableFieldRow = memo(function EditableFieldRow(props: EditableFieldRowProps) {
  const { id, place, columns, actions } = props
  const t = useTranslator()
  const values = fieldValuesOf(props.row)
  const named = { 0: values.name || withinSentence(t('필드::one')) }

  const cell = <Column extends FieldColumn>(column: Column) => ({
    ...cellAt(id, column),
    tabIndex: props.isCurrent && column === 'name' ? 0 : -1,
    value: values[column],
    onChange: (value: FieldValues[Column]) => actions.edit(id, { [column]: value }),
  })

  const cells: Readonly<Record<FieldColumn, ReactElement>> = {
    name: <CellInput {...cell('name')} isCode label={t('필드 이름')} placeholder="field_name" />,
    desc: <CellInput {...cell('desc')} label={t('{0} 설명', named)} placeholder={t('필드 설명')} />,
    type: <CellSelect {...cell('type')} label={t('{0} 타입', named)} options={props.types} />,
    required: <CellCheckbox {...cell('required')} label={t('필수')} />,
    length: <CellInput {...cell('length')} label={t('길이')} placeholder="-" />,
    example: (
      <CellInput
        {...cell('example')}
        isCode
        label={t('{0} 예시', named)}
        placeholder={t('예시 값')}
        {...(!takesExample(values.type, props.hasChildren) && {
          disabled: true,
          value: '',
          placeholder: t('하위 필드'),
        })}
      />
    ),
    defaultValue: (
      <CellInput {...cell('defaultValue')} isCode label={t('기본값')} placeholder="-" />
    ),
    enumValues: (
      <CellInput {...cell('enumValues')} isCode label={t('허용 값 (enum)')} placeholder="A, B, C" />
    ),
  }

  function select({ target }: SyntheticEvent) {
    if (target instanceof Element && !target.closest('.spec-field-actions')) actions.select?.(id)
  }

  return (
    <tr
      data-row-id={id}
      aria-rowindex={place + 2}
      className={joinClassNames(props.isSelected && 'is-selected', props.dropClass)}
      style={{ ...indentStyle(props.depth), top: place * ROW_HEIGHT, height: ROW_HEIGHT }}
      onFocus={select}
      onClick={select}
    >
      <td data-column="name">
        {actions.move && (
          <DragHandle label={t('{0} 순서 이동', named)} title={t('잡아서 순서 이동')} />
        )}
        <span className="spec-field-indent">
          <BranchMark {...props} name={values.name} tabIndex={-1} />
        </span>
        {cells.name}
      </td>
      {columns.slice(1).map((column) => (
        <td key={column}>{cells[column]}</td>
      ))}
      <td className="spec-field-actions">
        {actions.duplicate && (
          <IconButton
            icon={Copy}
            size="xs"
            tabIndex={-1}
            label={t('파라미터 복제')}
            title={t('복제')}
            onClick={() => actions.duplicate?.(id)}
          />
        )}
        <IconButton
          icon={Plus}
          size="xs"
          tabIndex={-1}
          label={t('필드 추가')}
          title={isContainerFieldType(values.type) ? t('자식 필드 추가') : t('다음 필드 추가')}
          onClick={() => actions.addAfter(id, 'name')}
        />
        <RemoveRowButton
          tabIndex={-1}
          label={t('{0} 삭제', named)}
          title={t('필드 삭제')}
          onRemove={() => actions.remove(id)}
        />
      </td>
    </tr>
  )
})
