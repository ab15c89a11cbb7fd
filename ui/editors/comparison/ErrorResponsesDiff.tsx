import { type ReactNode, useMemo } from 'react'
import type { ErrorResponse } from '../../../contract/api/rows.ts'
import { Badge } from '../../core/components/Badge.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { nothingLeft } from '../../core/nothingLeft.ts'
import { BodyFieldRowsDiff, type ComparedRows } from './DiffTables.tsx'
import { diffClassName } from './diffColours.ts'
import type { DiffPlace } from './diffPlaces.ts'
import { DiffKindMark, DiffSection, hasChanged, OrderChange } from './marks.tsx'
import { RawTextDiff } from './RawTextDiff.tsx'
import { type DiffRow, haveDifferences } from './rowDiff.ts'
import { diffBodyFields, diffErrorResponses } from './rowKinds.ts'
import './ErrorResponsesDiff.css'

export function ErrorResponsesDiff({
  rows,
  previousRows = rows,
  place,
}: ComparedRows<ErrorResponse>) {
  const t = useTranslator()
  const entries = useMemo(() => diffErrorResponses(previousRows, rows), [previousRows, rows])
  if (entries.length === 0) return null
  return (
    <>
      <DiffSection title={t('오류 응답::many')}>
        <OrderChange entries={entries} />
        <ul className="review-errors">
          {entries.map(({ id, kind, row }) => (
            <li key={id} className={diffClassName(kind)}>
              <ErrorCard response={row} mark={<DiffKindMark {...{ kind, place }} />} />
            </li>
          ))}
        </ul>
      </DiffSection>
      {entries.map((entry) => {
        const bodies = bodiesOf(entry)
        const name = String(entry.row.statusCode ?? t('코드 없음'))
        return bodies && <ChangedBody key={entry.id} {...{ name, place }} {...bodies} />
      })}
    </>
  )
}

interface ErrorCardProps {
  /** Bodies are compared below. */
  readonly response: Omit<ErrorResponse, 'id' | 'sortOrder' | 'bodyRaw'>
  readonly mark: ReactNode
}

function ErrorCard({ response, mark }: ErrorCardProps) {
  const t = useTranslator()
  const { statusCode, title, description, fields, ...others } = response
  nothingLeft(others)
  return (
    <>
      <header>
        <Badge>{statusCode ?? t('코드 없음')}</Badge>
        <strong>{title || t('오류 응답')}</strong>
        {mark}
      </header>
      {description && <p>{description}</p>}
      <small>{t('필드 {0}개', { 0: fields.length })}</small>
    </>
  )
}

type Body = Pick<ErrorResponse, 'fields' | 'bodyRaw'>

const NO_BODY: Body = { fields: [], bodyRaw: '' }

/** The cards don't show the body. That of a changed response comes once, with its later state. */
function bodiesOf({ kind, row, counterpart }: DiffRow<ErrorResponse>) {
  if (kind === 'added') return { current: row, previous: counterpart ?? NO_BODY }
  return kind === 'removed' && !counterpart ? { current: NO_BODY, previous: row } : null
}

interface ChangedBodyProps {
  readonly name: string
  readonly current: Body
  readonly previous: Body
  readonly place: DiffPlace | undefined
}

function ChangedBody({ name, current, previous, place }: ChangedBodyProps) {
  const t = useTranslator()
  const haveFieldsChanged = useMemo(
    () => haveDifferences(diffBodyFields(previous.fields, current.fields)),
    [previous, current],
  )
  const texts = { value: current.bodyRaw, previousValue: previous.bodyRaw }
  return (
    <>
      {haveFieldsChanged && (
        <BodyFieldRowsDiff
          title={`${name} · ${t('응답 본문 필드')}`}
          rows={current.fields}
          previousRows={previous.fields}
          place={place}
        />
      )}
      {hasChanged(texts) && <RawTextDiff title={`${name} · ${t('응답 본문 원문')}`} {...texts} />}
    </>
  )
}
