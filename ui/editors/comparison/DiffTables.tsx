import { type ReactNode, useMemo } from 'react'
import type {
  BodyFieldRow,
  BodyFieldRowBody,
  HeaderRow,
  ParameterRow,
  ParameterRowBody,
} from '../../../contract/api/rows.ts'
import { EmptyState } from '../../core/components/EmptyState.tsx'
import { joinClassNames } from '../../core/components/joinClassNames.ts'
import { Table } from '../../core/components/Table.tsx'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { DIFF_PLACES, type DiffPlace } from './diffPlaces.ts'
import { EnumDifference } from './EnumDifference.tsx'
import { DiffKindMark, DiffSection, diffClassName } from './marks.tsx'
import type { DiffRow } from './rowDiff.ts'
import {
  diffBodyFields,
  diffHeaders,
  diffParameters,
  type PlacedField,
  trimmedText,
} from './rowKinds.ts'
import './DiffTables.css'

export interface ComparedRows<Row> {
  readonly rows: readonly Row[]
  /** Left out, nothing is marked. */
  readonly previousRows?: readonly Row[]
  readonly place?: DiffPlace
}

interface Titled {
  readonly title: string
}

export function HeaderRowsDiff({
  rows,
  previousRows = rows,
  place = 'versions',
  emptyLabel,
}: ComparedRows<HeaderRow> & { readonly emptyLabel?: string }) {
  useAppLanguage()
  const entries = useMemo(() => diffHeaders(previousRows, rows), [previousRows, rows])
  if (entries.length === 0) {
    return (
      <EmptyState
        className="review-no-rows"
        title={emptyLabel ?? translate(DIFF_PLACES[place].noHeadersText)}
      />
    )
  }
  return (
    <DiffTable
      {...{ entries, place }}
      label={translate('헤더')}
      name={{ title: translate('키'), textOf: (row) => row.keyName }}
      columns={[exampleColumn('32%', (row: HeaderRow) => row.valueExample)]}
    />
  )
}

export function ParameterRowsDiff({
  title,
  rows,
  previousRows = rows,
  place = 'versions',
}: ComparedRows<ParameterRow> & Titled) {
  useAppLanguage()
  const entries = useMemo(() => diffParameters(previousRows, rows), [previousRows, rows])
  if (entries.length === 0) return null
  const notes: Notes<ParameterRowBody, ParameterRow> = valueNotes()
  return (
    <DiffSection title={title}>
      <DiffTable<ParameterRow>
        {...{ entries, place }}
        label={title}
        name={{ title: translate('키'), textOf: (row) => row.keyName }}
        columns={valueColumns(place, (row) => row.dataType)}
        notes={Object.values(notes)}
      />
    </DiffSection>
  )
}

export function BodyFieldRowsDiff({
  title,
  rows,
  previousRows = rows,
  place = 'versions',
}: ComparedRows<BodyFieldRow> & Titled) {
  useAppLanguage()
  const entries = useMemo(() => diffBodyFields(previousRows, rows), [previousRows, rows])
  if (entries.length === 0) return null
  const notes: Notes<BodyFieldRowBody, PlacedField> = {
    ...valueNotes(),
    length: { title: translate('길이'), textOf: (row) => row.length },
  }
  return (
    <DiffSection title={title}>
      <DiffTable<PlacedField>
        {...{ entries, place }}
        label={title}
        name={{ title: translate('필드::one'), textOf: (row) => row.fieldName }}
        columns={valueColumns(place, (row) => row.type)}
        notes={[
          ...Object.values(notes),
          { title: translate('상위 필드'), textOf: (row) => row.parent?.path ?? '' },
        ]}
      />
    </DiffSection>
  )
}

interface Column<Row> extends Titled {
  readonly width?: string
  /** Its values need the title also where a phone shows no heads. */
  readonly isLabelled?: boolean
  readonly textOf: (row: Row) => string
}

interface Note<Row> extends Titled {
  readonly textOf: (row: Row) => string
  readonly isEnum?: boolean
}

type ValueRow = ParameterRow | BodyFieldRow

function valueColumns<Row extends ValueRow>(
  place: DiffPlace,
  typeOf: (row: Row) => string,
): Column<Row>[] {
  const required = translate(DIFF_PLACES[place].requiredText)
  const optional = translate(DIFF_PLACES[place].optionalText)
  return [
    { title: translate('타입'), width: '88px', textOf: typeOf },
    {
      title: translate('필수'),
      width: '76px',
      textOf: (row) => (row.required ? required : optional),
    },
    exampleColumn('20%', (row) => row.exampleValue),
  ]
}

function exampleColumn<Row>(width: string, textOf: (row: Row) => string): Column<Row> {
  return { title: translate('예시 값'), width, isLabelled: true, textOf }
}

/** What has a column, or needs none. */
type Placed =
  | 'keyName'
  | 'fieldName'
  | 'depth'
  | 'dataType'
  | 'type'
  | 'required'
  | 'exampleValue'
  | 'description'
  | 'sortOrder'

/** One for each other member. */
type Notes<Body, Row> = Readonly<Record<Exclude<keyof Body, Placed>, Note<Row>>>

function valueNotes(): Record<'defaultValue' | 'enumValues', Note<ValueRow>> {
  return {
    defaultValue: { title: translate('기본값'), textOf: (row) => row.defaultValue },
    enumValues: { title: 'enum', textOf: (row) => row.enumValues, isEnum: true },
  }
}

interface DiffTableProps<Row> {
  readonly label: string
  readonly entries: readonly DiffRow<Row>[]
  readonly place: DiffPlace
  readonly name: Column<Row>
  /** Between the name and the description. */
  readonly columns: readonly Column<Row>[]
  /** Values without a column: a changed row shows those in which its two states differ. */
  readonly notes?: readonly Note<Row>[]
}

const INDENT_PX = 18
const MOST_INDENTS = 12

function DiffTable<Row extends { readonly description: string; readonly depth?: number }>({
  label,
  entries,
  place,
  name,
  columns,
  notes = [],
}: DiffTableProps<Row>) {
  useAppLanguage()
  const heads = [{ title: name.title, width: '28%' }, ...columns, { title: translate('설명') }]
  return (
    <Table
      label={label}
      columns={heads.map((head) => ({ ...head, key: head.title }))}
      className={joinClassNames(
        'review-table ui-stacked-rows',
        `is-${place}`,
        columns.length > 1 && 'is-wide',
      )}
    >
      {entries.map(({ id, kind, row, counterpart }) => {
        const differences = counterpart ? differingNotes(notes, row, counterpart) : []
        return (
          <tr key={id} className={diffClassName(kind)}>
            <td>
              <div
                style={{ paddingInlineStart: Math.min(row.depth ?? 0, MOST_INDENTS) * INDENT_PX }}
              >
                <code>{shown(name.textOf(row))}</code>
                <DiffKindMark {...{ kind, place }} />
              </div>
            </td>
            {columns.map(({ title, isLabelled, textOf }) => (
              <ValueCell key={title} label={isLabelled ? title : undefined} text={textOf(row)} />
            ))}
            <ValueCell text={row.description}>{differences}</ValueCell>
          </tr>
        )
      })}
    </Table>
  )
}

interface ValueCellProps {
  readonly label?: string | undefined
  readonly text: string
  readonly children?: readonly ReactNode[]
}

function ValueCell({ label, text, children = [] }: ValueCellProps) {
  const isEmpty = !trimmedText(text) && children.length === 0
  return (
    <td data-label={label} className={isEmpty ? 'is-empty' : undefined}>
      {shown(text)}
      {children}
    </td>
  )
}

function differingNotes<Row>(notes: readonly Note<Row>[], row: Row, other: Row): ReactNode[] {
  return notes
    .filter(({ textOf }) => shown(textOf(row)) !== shown(textOf(other)))
    .map(({ title, textOf, isEnum }) => (
      <p key={title} className="review-table-note">
        {title}{' '}
        {isEnum ? (
          <EnumDifference text={textOf(row)} otherText={textOf(other)} />
        ) : (
          <code>{shown(textOf(row))}</code>
        )}
      </p>
    ))
}

function shown(text: string): string {
  return trimmedText(text) || '-'
}
