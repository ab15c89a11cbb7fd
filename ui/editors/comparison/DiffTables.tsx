import { type ReactNode, useMemo } from 'react'
import type {
  BodyFieldRow,
  BodyFieldRowBody,
  HeaderRow,
  ParameterRow,
  ParameterRowBody,
} from '../../../contract/api/rows.ts'
import { EmptyState } from '../../core/components/EmptyState.tsx'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { CellContent } from '../fieldTable/CellContent.tsx'
import { type ColumnContent, textWidth } from '../fieldTable/columnRoom.ts'
import { COLUMN_TRAITS } from '../fieldTable/fieldRoom.ts'
import type { FieldColumn } from '../fieldTable/fieldValues.ts'
import { indentStyle } from '../fieldTable/indent.ts'
import { ReadingTable, RequiredCell } from '../fieldTable/ReadingTable.tsx'
import type { DiffKind } from './alignment.ts'
import { DIFF_KIND_WORDS } from './DiffKindChip.tsx'
import { diffClassName } from './diffColours.ts'
import { DIFF_PLACES, type DiffPlace } from './diffPlaces.ts'
import { EnumDifference } from './EnumDifference.tsx'
import { DiffKindMark, DiffSection, OrderChange } from './marks.tsx'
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
    <>
      <OrderChange entries={entries} />
      <DiffTable
        {...{ entries, place }}
        label={translate('헤더')}
        name={{ column: 'name', title: translate('키'), textOf: (row) => row.keyName }}
        columns={[exampleColumn((row: HeaderRow) => row.valueExample)]}
      />
    </>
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
      <OrderChange entries={entries} />
      <DiffTable<ParameterRow>
        {...{ entries, place }}
        label={title}
        name={{ column: 'name', title: translate('키'), textOf: (row) => row.keyName }}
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
      <OrderChange entries={entries} />
      <DiffTable<PlacedField>
        {...{ entries, place }}
        label={title}
        name={{ column: 'name', title: translate('필드::one'), textOf: (row) => row.fieldName }}
        columns={valueColumns(place, (row) => row.type)}
        notes={[
          ...Object.values(notes),
          {
            title: translate('상위 필드'),
            textOf: (row) => row.parent?.path ?? '',
            isPlace: true,
          },
        ]}
      />
    </DiffSection>
  )
}

interface Column<Row> extends Titled {
  readonly column: FieldColumn
  /** Its values need the title also where there is no room for heads. */
  readonly isLabelled?: boolean
  /** Which values look as what is required does wherever it is read. */
  readonly isRequired?: (row: Row) => boolean
  readonly textOf: (row: Row) => string
}

interface Note<Row> extends Titled {
  readonly textOf: (row: Row) => string
  readonly isEnum?: boolean
  /** Where the row stands, which shows by itself while it does. */
  readonly isPlace?: boolean
}

type ValueRow = ParameterRow | BodyFieldRow

function valueColumns<Row extends ValueRow>(
  place: DiffPlace,
  typeOf: (row: Row) => string,
): Column<Row>[] {
  const required = translate(DIFF_PLACES[place].requiredText)
  const optional = translate(DIFF_PLACES[place].optionalText)
  return [
    { column: 'type', title: translate('타입'), textOf: typeOf },
    {
      column: 'required',
      title: translate('필수'),
      isLabelled: place === 'review',
      isRequired: (row) => row.required,
      textOf: (row) => (row.required ? required : optional),
    },
    exampleColumn((row) => row.exampleValue),
  ]
}

function exampleColumn<Row>(textOf: (row: Row) => string): Column<Row> {
  return { column: 'example', title: translate('예시 값'), isLabelled: true, textOf }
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
  /** Values without a column: a changed row shows those in which its two states differ, one that came or went all. */
  readonly notes?: readonly Note<Row>[]
}

/** In pixels: what marks a changed row. */
const SIGN = 10
const CHIP_AROUND = 25
const CHIP_LETTER = 6.6
/** In letters. Longer ones are lists, of which only what differs is shown. */
const LONGEST_NOTE = 90

function DiffTable<Row extends { readonly description: string; readonly depth?: number }>({
  label,
  entries,
  place,
  name,
  columns,
  notes = [],
}: DiffTableProps<Row>) {
  useAppLanguage()
  const contentOf = ({ column, title, textOf }: Column<Row>): ColumnContent => ({
    heading: title,
    texts: entries.flatMap(({ row, kind }) => {
      const text = trimmedText(textOf(row))
      if (!text) return []
      if (column !== 'name') return [{ text }]
      return [{ text, depth: row.depth ?? 0, beside: markWidth(kind, place) }]
    }),
    ...COLUMN_TRAITS[column],
  })
  const description = contentOf({
    column: 'desc',
    title: translate('설명'),
    textOf: (row) => row.description,
  })
  const noteTexts = entries.flatMap((entry) =>
    notesOf(entry, notes).map(({ title, textOf }) => ({
      text: `${title} ${textOf(entry.row)}`.slice(0, LONGEST_NOTE),
    })),
  )
  return (
    <ReadingTable
      label={label}
      columns={[
        ...[name, ...columns].map(contentOf),
        { ...description, texts: [...description.texts, ...noteTexts] },
      ]}
      className={`review-table is-${place}`}
    >
      {entries.map(({ id, kind, row, counterpart }) => (
        <tr key={id} style={indentStyle(row.depth ?? 0)} className={diffClassName(kind)}>
          <td data-column="name">
            <div>
              <CellContent column="name" text={shown(name.textOf(row))} />
              <DiffKindMark {...{ kind, place }} />
            </div>
          </td>
          {columns.map(({ column, title, isLabelled, isRequired, textOf }) =>
            isLabelled && isRequired?.(row) ? (
              <RequiredCell key={column} />
            ) : (
              <ValueCell
                key={column}
                column={column}
                label={isLabelled ? title : undefined}
                className={isRequired?.(row) ? 'docs-required' : undefined}
                text={textOf(row)}
              />
            ),
          )}
          <ValueCell column="desc" text={row.description}>
            {notesOf({ kind, row, counterpart }, notes).map((note) => (
              <NoteLine key={note.title} {...{ note, row, counterpart }} />
            ))}
          </ValueCell>
        </tr>
      ))}
    </ReadingTable>
  )
}

function markWidth(kind: DiffKind, place: DiffPlace): number {
  if (!DIFF_PLACES[place].hasChips) return SIGN
  if (kind === 'unchanged') return 0
  return CHIP_AROUND + textWidth(translate(DIFF_KIND_WORDS[kind]), CHIP_LETTER)
}

interface ValueCellProps {
  readonly column: FieldColumn
  readonly label?: string | undefined
  readonly className?: string | undefined
  readonly text: string
  readonly children?: readonly ReactNode[] | undefined
}

function ValueCell({ column, label, className, text, children = [] }: ValueCellProps) {
  const value = trimmedText(text)
  const isEmpty = !value && children.length === 0
  return (
    <td data-column={column} data-label={label} className={isEmpty ? 'is-empty' : className}>
      {value ? <CellContent column={column} text={value} /> : '-'}
      {children}
    </td>
  )
}

type Entry<Row> = Pick<DiffRow<Row>, 'kind' | 'row' | 'counterpart'>

function notesOf<Row>({ kind, row, counterpart }: Entry<Row>, notes: readonly Note<Row>[]) {
  if (kind === 'unchanged') return []
  return notes.filter(({ textOf, isPlace }) => {
    if (counterpart) return shown(textOf(row)) !== shown(textOf(counterpart))
    // Rows that are gone stand together at the end.
    return trimmedText(textOf(row)) !== '' && (!isPlace || kind === 'removed')
  })
}

interface NoteLineProps<Row> {
  readonly note: Note<Row>
  readonly row: Row
  readonly counterpart: Row | undefined
}

function NoteLine<Row>({ note: { title, textOf, isEnum }, row, counterpart }: NoteLineProps<Row>) {
  return (
    <p className="review-table-note">
      {title}{' '}
      {isEnum ? (
        <EnumDifference text={textOf(row)} otherText={counterpart ? textOf(counterpart) : ''} />
      ) : (
        <code>{shown(textOf(row))}</code>
      )}
    </p>
  )
}

function shown(text: string): string {
  return trimmedText(text) || '-'
}
